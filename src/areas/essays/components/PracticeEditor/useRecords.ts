import { ref, shallowRef } from 'vue'
import { WrittenBy, answersList, saveDa, shareAnswers } from '@/api/essays/essay'
import { useStore } from '@/store'
import { silent } from '@/utils/calls/request'
import { getToken } from '@/utils/calls/token'
import { sendOnce } from '@/utils/state/sendOnce'
import { sameId, type Id } from '@/utils/text/id'
import { takeSaved } from './ownAnswers'
import { isAi } from './savedAnswer'
import type { Author, PracticeQuestion, PracticeSet } from './usePracticeSet'

/** The answers to a set that the platform keeps for the user. */
export function useRecords(set: PracticeSet) {
  const state = ref<'loading' | 'ready' | 'failed'>('ready')
  const failure = shallowRef<unknown>()
  let turn = 0
  /** Puts the latest answers to their questions. Until they are known, none is offered for sale. */
  async function reload() {
    const mine = ++turn
    const login = getToken()
    if (!login || !set.questions.value.length) {
      state.value = 'ready'
      return
    }
    state.value = 'loading'
    const answer = await answersList({ page: 1, limit: 50, qid: set.id.value }, silent).catch(
      (lost: unknown) => void (failure.value = lost),
    )
    if (mine !== turn) return
    if (answer) failure.value = answer
    const isKnown = answer?.code === 200 && login === getToken()
    if (isKnown) {
      const rows = (answer.data?.data ?? []).filter(({ answers }) => answers)
      rows.sort((one, other) => String(other.createTime).localeCompare(String(one.createTime)))
      for (const question of set.questions.value) {
        const latest = (byPlatform: boolean) => {
          const row = rows.find(row => isAi(row) === byPlatform && sameId(row.questionId, question.qid))
          return row && { aid: row.id, content: row.answers!, share: !!Number(row.share) }
        }
        const [own, platform] = [latest(false), latest(true)]
        if (own) takeSaved(question.own, own)
        if (platform && !question.platform.content) question.platform = platform
      }
    }
    state.value = isKnown ? 'ready' : 'failed'
  }

  const savedAs = (aid: Id) =>
    set.questions.value
      .flatMap(({ own, platform }) => [own, platform])
      .filter(answer => answer.aid && sameId(answer.aid, aid))

  return {
    state,
    failure,
    reload,
    /** Saves one of a question's answers and gives its id. */
    async save(question: PracticeQuestion, author: Author) {
      const { aid, content: answers } = question[author]
      if (!answers.trim()) throw new Error('答案不能为空')
      const answersType = author === 'platform' ? WrittenBy.platform : WrittenBy.user
      const answer = { aid, answers, answersType, qid: question.qid }
      const sent = await (aid
        ? saveDa(answer)
        : sendOnce('答案', () => saveDa(answer), '答案记录', `${question.qid}/${author}`))
      if (sent.code !== 200) throw sent
      question[author].aid = sent.data
      if (author === 'own') question.own.saved = answers
      question.isAnswered = true
      useStore().setUpdateText({ practice: { id: set.id.value } })
      return sent.data
    },
    /** Gives true when the user has to be told what sharing means. */
    async share(aid: Id) {
      const answer = await shareAnswers({ id: aid })
      if (answer.code !== 200 && answer.code !== 415) throw answer
      for (const saved of savedAs(aid)) saved.share = true
      return answer.code === 415
    },
    /** The user has deleted an answer: saved again, it is a new one. */
    forget(aid: Id) {
      for (const saved of savedAs(aid)) Object.assign(saved, { aid: '', share: false })
    },
  }
}
