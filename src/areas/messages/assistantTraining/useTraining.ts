import { computed } from 'vue'
import { type TrainingDialogueEntry, pageListHistory, trainSend } from '@/api/messages/assistant'
import { onLogin } from '@/services/session/signals'
import { useDialogue, type DialogueRow } from '@/areas/messages/services/useDialogue'
import { accepted } from '@/utils/calls/request'

export interface TrainingRecord extends TrainingDialogueEntry {
  /**
   * The platform's id of a question or an answer. A question and its answer can have the same one, therefore `id` has a prefix that
   * distinguishes them.
   */
  answerId?: string | number
}
export type TrainingRow = DialogueRow<TrainingRecord>

const toRecord = (entry: TrainingDialogueEntry): TrainingRecord => ({
  ...entry,
  answerId: entry.id,
  id: entry.id == null ? undefined : `${entry.sendType ? 'answer' : 'question'}-${entry.id}`,
})

/** The dialogue in which the user trains his own assistant. He can ask the next question only after the answer. */
export function useTraining(robotNumber?: string) {
  const dialogue = useDialogue<TrainingRecord>({
    async load(page) {
      const answer = await pageListHistory({ robotNumber, page, limit: 500 })
      const rows = answer.data?.data ?? []
      return { ...answer, data: { data: rows.map(toRecord), total: answer.data?.total ?? 0 } }
    },
    async send({ messageQ = '' }) {
      const reply = await accepted(trainSend({ messageQ }))
      if (reply) dialogue.take(toRecord({ ...reply, sendType: true }))
    },
    same: (sent, received) => !received.sendType && !sent.sendType && sent.messageQ === received.messageQ,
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
