import { computed } from 'vue'
import { type TrainingDialogueEntry, pageListHistory, trainSend } from '@/api/messages/assistant'
import { onLogin } from '@/services/session/signals'
import { useDialogue, type DialogueRow } from '@/areas/messages/services/useDialogue'

export interface TrainingRecord extends TrainingDialogueEntry {
  /** The id on the platform, which a question can share with its answer; `id` tells the two apart. */
  answerId?: string | number
}
export type TrainingRow = DialogueRow<TrainingRecord>

const recordOf = (entry: TrainingDialogueEntry): TrainingRecord => ({
  ...entry,
  answerId: entry.id,
  id: entry.id == null ? undefined : `${entry.sendType ? 'answer' : 'question'}-${entry.id}`,
})

/** The owner's dialogue with his own assistant, one question at a time. */
export function useTraining(robotNumber?: string) {
  const dialogue = useDialogue<TrainingRecord>({
    async load(page) {
      const answer = await pageListHistory({ robotNumber, page, limit: 500 })
      const rows = answer.data?.data ?? []
      return { ...answer, data: { data: rows.map(recordOf), total: answer.data?.total ?? 0 } }
    },
    async send({ messageQ = '' }) {
      const answer = await trainSend({ messageQ })
      if (answer.code !== 200) throw answer
      if (answer.data) dialogue.take(recordOf({ ...answer.data, sendType: true }))
    },
    same: (mine, arrived) => !arrived.sendType && !mine.sendType && mine.messageQ === arrived.messageQ,
    limit: 500,
  })
  dialogue.older()
  onLogin(dialogue.resume)
  return {
    ...dialogue,
    busy: computed(() => dialogue.rows.value.some(({ state }) => state === 'sending')),
    ask: (messageQ: string) => dialogue.send({ messageQ, sendType: false }),
  }
}
