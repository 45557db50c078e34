import { ref, shallowRef } from 'vue'
import { EssayAnswerAuthor, answersList, saveDa, shareAnswers } from '@/api/essays/essay'
import { accepted, inBackground } from '@/utils/calls/request'
import { getToken } from '@/utils/calls/token'
import { sendOnce } from '@/utils/state/sendOnce'
import { sameId, type Id } from '@/utils/text/id'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { applyStoredAnswer } from './ownAnswers'
import { isAiAnswer } from './savedAnswer'
import type { AnswerAuthor, PracticeQuestion, PracticeSet } from './usePracticeSet'

/** Loads, saves and shares the answers that the platform stores for a question set. */
export function useStoredAnswers(set: PracticeSet) {
  const state = ref<'loading' | 'ready' | 'failed'>('ready')
  const failure = shallowRef<unknown>()
  const startRequest = trackLatestRequest()
  /**
   * Adds the latest stored answers to their questions. Until this has succeeded, the page doesn't offer to order an AI answer, because the
   * user may have one already.
   */
  async function reload() {
    const isLatest = startRequest()
    const login = getToken()
    if (!login || !set.questions.value.length) {
      state.value = 'ready'
      return
    }
    state.value = 'loading'
    const answer = await answersList({ page: 1, limit: 50, qid: set.id.value }, inBackground).catch(
      (lost: unknown) => void (failure.value = lost),
    )
    if (!isLatest()) return
    if (answer) failure.value = answer
    const isKnown = answer?.code === 200 && login === getToken()
    if (isKnown) {
      const rows = (answer.data?.data ?? []).filter(({ answers }) => answers)
      rows.sort((one, other) => String(other.createTime).localeCompare(String(one.createTime)))
      for (const question of set.questions.value) {
        const latest = (byPlatform: boolean) => {
          const row = rows.find(row => isAiAnswer(row) === byPlatform && sameId(row.questionId, question.qid))
          return row && { aid: row.id, content: row.answers!, share: !!Number(row.share) }
        }
        const [own, platform] = [latest(false), latest(true)]
        if (own) applyStoredAnswer(question.own, own)
        if (platform && !question.platform.content) question.platform = platform
      }
    }
    state.value = isKnown ? 'ready' : 'failed'
  }

  const answersWithId = (aid: Id) =>
    set.questions.value
      .flatMap(({ own, platform }) => [own, platform])
      .filter(answer => answer.aid && sameId(answer.aid, aid))

  return {
    state,
    failure,
    reload,
    /** Saves the user's or the AI's answer to a question. Returns the id of the saved answer. */
    async save(question: PracticeQuestion, author: AnswerAuthor) {
      const { aid, content: answers } = question[author]
      if (!answers.trim()) throw new Error('答案不能为空')
      const answersType = author === 'platform' ? EssayAnswerAuthor.platform : EssayAnswerAuthor.user
      const answer = { aid, answers, answersType, qid: question.qid }
      const storedId = await accepted(
        aid ? saveDa(answer) : sendOnce('答案', () => saveDa(answer), '答案记录', `${question.qid}/${author}`),
      )
      question[author].aid = storedId
      if (author === 'own') question.own.saved = answers
      question.isAnswered = true
      return storedId
    },
    /** Shares an answer. Returns true when the app must explain to the user that other people can read his answer now. */
    async share(aid: Id) {
      const answer = await shareAnswers({ id: aid })
      if (answer.code !== 200 && answer.code !== 415) throw answer
      for (const saved of answersWithId(aid)) saved.share = true
      return answer.code === 415
    },
    /**
     * To be called after an answer was deleted. The text of the answer stays on the page. If the user saves this text again, the platform
     * creates a new answer.
     */
    forget(aid: Id) {
      for (const saved of answersWithId(aid)) Object.assign(saved, { aid: '', share: false })
    },
  }
}
