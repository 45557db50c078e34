import { computed, ref, shallowRef, watch } from 'vue'
import {
  ASK_QUESTION_CLICK_TYPE,
  AnswerType,
  type AssistantDialogueEntry,
  type QuickCommand,
  instruct,
  record,
  send,
} from '@/api/messages/assistant'
import { type DialoguePlugin, ANSWERED_BY_HUMAN, ANSWERED_BY_ROBOT } from '@/api/messages/message'
import { keepDraft } from '@/services/pages/keepDraft'
import { onLogin, usePageUserId } from '@/services/session/signals'
import { isRefusal, useDialogue, type DialogueRow } from '@/areas/messages/services/useDialogue'
import { accepted, inBackground } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { sleep } from '@/utils/state/timing'
import { tellUser } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'
import { sameId } from '@/utils/text/id'
import { toPromptCard, type PromptCard } from './promptCard'

type Question = Parameters<typeof send>[0]
export interface AssistantRecord extends AssistantDialogueEntry {
  /** Whether this row stands for an answer that hasn't arrived yet. The row then shows that the assistant is thinking. */
  waiting?: boolean
  card?: PromptCard
  /** The question as it was sent to the assistant, so that it can be sent again. */
  question?: Question
  /** The time when the question was sent, in ms. Undefined when sending it has failed. */
  askedAt?: number
}
export type AssistantRow = DialogueRow<AssistantRecord>
type Dialogue = ReturnType<typeof useDialogue<AssistantRecord>>

const CLEAR = 'CLEAR_DIALOGUE'
const isSameMessage = (a: AssistantRecord, b: AssistantRecord) => a.action == b.action && a.message === b.message

/** A question without an answer counts as failed after this time in ms. */
const LONGEST_WAIT = 300_000
const mayBeAnswered = ({ record: { askedAt = 0 } }: AssistantRow) => Date.now() < askedAt + LONGEST_WAIT
const showThinking = ({ put }: Dialogue) => put({ action: ANSWERED_BY_ROBOT, message: '', waiting: true }, 'note')

/** Waits for the answer to a question that was sent before the app was restarted. */
async function findAnswer(questionRow: AssistantRow, dialogue: Dialogue) {
  const thinking = showThinking(dialogue)
  questionRow.state = 'sending'
  const isAnswer = ({ record }: AssistantRow) => record.id != null && record.action == ANSWERED_BY_ROBOT
  const rowsFromQuestion = () => dialogue.rows.value.slice(dialogue.rows.value.indexOf(questionRow))
  // the platform may store the question earlier than its answer
  while ((questionRow.state === 'sending' || !rowsFromQuestion().some(isAnswer)) && mayBeAnswered(questionRow)) {
    await sleep(3000)
    await dialogue.refresh(inBackground)
  }
  if (questionRow.state === 'sending') questionRow.state = 'failed'
  dialogue.remove(thinking)
}

function startDialogue() {
  const dialogue = useDialogue<AssistantRecord>({
    place: storedUser().userId ? 'assistant' : undefined,
    load: (page, flags) => record({ page, limit: 20 }, flags),
    send: async () => {}, // `sendQuestion` sends the questions instead, because several of them can wait for their answers at once
    same: isSameMessage,
  })
  dialogue.older()
  dialogue.rows.value.filter(mayBeAnswered).forEach(row => findAnswer(row, dialogue))
  return dialogue
}

/** The dialogue that was opened last. */
let opened: { userId: unknown; dialogue: ReturnType<typeof startDialogue> } | undefined
/** Returns the dialogue of the user's last visit if its questions still wait for an answer. Otherwise, loads the dialogue anew. */
function openDialogue() {
  const { userId } = storedUser()
  const isWaiting = opened?.userId === userId && opened?.dialogue.rows.value.some(({ record }) => record.waiting)
  if (!opened || !isWaiting) opened = { userId, dialogue: startDialogue() }
  return opened.dialogue
}

/**
 * The user's dialogue with the writing assistant. A chosen skill applies to all questions until the user removes the skill. A quick command
 * applies only to the next question.
 */
export function useAssistant() {
  const dialogue = shallowRef(openDialogue())
  const commands = useRecord(() => instruct(undefined, inBackground))
  commands.reload()
  onLogin(() => dialogue.value.resume())
  watch(usePageUserId(), () => {
    const unanswered = dialogue.value.rows.value.filter(({ record, state }) => record.question && state !== 'sent')
    dialogue.value = openDialogue()
    // shows the questions that the user asked just before he signed in, so that he can send them again
    unanswered.forEach(({ record }) => dialogue.value.put(record, 'failed'))
  })

  const text = ref('')
  keepDraft(
    'assistant',
    // a single "/" isn't stored as a draft, because it only opens the list of quick commands
    () => (text.value === '/' ? undefined : text.value || undefined),
    (kept = '') => {
      text.value = kept
    },
  )
  const skill = ref<DialoguePlugin>()
  const command = ref<QuickCommand>()

  /**
   * Sends a question. Until the answer arrives, a row in its place shows that the assistant is thinking.
   * @param questionRow The row of the question, which is marked as failed if no answer arrives.
   */
  async function sendQuestion(question: Question, questionRow?: AssistantRow) {
    const { rows, remove } = dialogue.value
    const thinking = showThinking(dialogue.value)
    if (questionRow) questionRow.record.askedAt = Date.now()
    try {
      const answer = await send(question)
      if (answer.code !== 200 || !answer.data) throw answer
      if (questionRow) questionRow.state = 'sent'
      const { id } = answer.data
      if (id != null && rows.value.some(({ record }) => sameId(record.id, id))) return remove(thinking)
      Object.assign(thinking, { record: answer.data, state: 'sent' })
    } catch (failure) {
      remove(thinking)
      if (questionRow) {
        Object.assign(questionRow, { state: 'failed', refused: isRefusal(failure) })
        questionRow.record.askedAt = undefined
      }
      tellUser(failure)
    }
  }

  /** Sends the question that the user has typed. If he has typed nothing, it sends the sample question that he has tapped. */
  function ask(tapped = '') {
    const query = text.value || tapped
    if (!query.trim() || query === '/') return
    const question = skill.value
      ? { catUuid: Date.now(), catId: skill.value.id, query }
      : { key: command.value?.code ?? '', query }
    command.value = undefined
    text.value = ''
    sendQuestion(question, dialogue.value.put({ action: ANSWERED_BY_HUMAN, message: query, question }))
  }

  return {
    rows: computed(() => dialogue.value.rows.value),
    state: computed(() => dialogue.value.state.value),
    failure: computed(() => dialogue.value.failure.value),
    older: () => dialogue.value.older(),
    commands: computed(() => commands.record.value ?? []),
    text,
    skill,
    command,
    ask,
    /** Sends a failed question again, unless the assistant has answered it and only the answer was lost. */
    async retry(row: AssistantRow) {
      const { question } = row.record
      if (!question || row.state !== 'failed') return
      row.state = 'sending'
      const isUpToDate = await dialogue.value.refresh()
      if ((row.state as string) === 'sent') return
      if (isUpToDate) return sendQuestion(question, dialogue.value.renew(row))
      row.state = 'failed'
      tellUser(dialogue.value.failure.value)
    },
    /**
     * Sends an answer back to the assistant, with the command that the user has chosen below the answer. `key` is the code of this command.
     */
    followUp({ type, content = '', url }: AssistantRecord, key = '') {
      const query = type == AnswerType.picture ? '' : content || text.value
      return sendQuestion({ key, query, type, url: url || content, cueWord: '' })
    },
    takeSkill(chosen: DialoguePlugin) {
      skill.value = chosen
      command.value = undefined
      text.value = ''
      const card = toPromptCard(chosen)
      if (card) dialogue.value.put({ action: ANSWERED_BY_ROBOT, message: 'md', headImg: chosen.icon, card }, 'note')
    },
    takeCommand(chosen: QuickCommand) {
      skill.value = undefined
      command.value = chosen
      text.value = ''
      if (chosen.clickType == ASK_QUESTION_CLICK_TYPE)
        dialogue.value.put({ action: ANSWERED_BY_ROBOT, message: chosen.enquire, data: '[]' }, 'note')
      else ask(chosen.name)
    },
    async clear() {
      await accepted(send({ key: CLEAR, query: '' }))
      dialogue.value.rows.value = [] // otherwise, the new dialogue would begin with the questions that could not be sent
      dialogue.value = openDialogue()
    },
  }
}
