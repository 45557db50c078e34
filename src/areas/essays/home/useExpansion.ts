import { lastResult } from '@/store/handovers'
import { computed, ref } from 'vue'
import { finalExpansionResult, getExpansionResultByExpandId, terminationExpansionResult } from '@/api/essays/expansion'
import { CheckedContent, verifyPremium, verifyPremiumResult } from '@/api/writing/document'
import { useStore } from '@/store'
import { openPage, pageUrl, stillHere } from '@/utils/pages/page'
import { pollJob } from '@/utils/calls/pollJob'
import { checked } from '@/utils/text/proofreading'
import { silent } from '@/utils/calls/request'
import { parseJson } from '@/utils/text/text'
import { storedUser } from '@/utils/calls/token'
import { tell } from '@/utils/state/toast'
import { useEssayCredits } from '@/areas/essays/services/useEssayCredits'
import type { MarkedDocument } from '@/areas/essays/services/markedText'
import type { Id } from '@/utils/text/id'

interface Attempt {
  userId: unknown
  expandId?: Id
  stop?: () => void
}
const { spend } = useEssayCredits()
/** The attempt that runs. It goes on when one leaves the page, and shows again when one comes back. */
const attempt = ref<Attempt>()
const progress = ref(0)
const grow = (step: number) => {
  progress.value += 1 + Math.floor(Math.random() * step)
}

/** Has an answer checked and then expanded; ends with the login that began it. */
async function expand(text: string, areacode: Id) {
  if (attempt.value) return
  const mine: Attempt = { userId: storedUser().userId }
  const isOver = () => storedUser().userId !== mine.userId
  const isHere = stillHere()
  attempt.value = mine
  progress.value = 0
  try {
    const check = await verifyPremium({ content: text, type: CheckedContent.text })
    if (isOver()) return
    const recordId = check.data?.id
    if (!recordId) throw check.code === 200 ? new Error('核校失败') : check
    const checking = pollJob({
      every: 1000,
      async ask() {
        const answer = await verifyPremiumResult({ id: recordId }, silent)
        if (![200, 2001, 2002].includes(answer.code!)) throw answer // any other code says no more than a lost answer
        return answer
      },
      judge({ code }) {
        if (code === 200) return 'done'
        return code === 2002 ? 'failed' : 'running'
      },
      onRunning: () => progress.value < 70 && grow(8),
    })
    const found = await checking.end
    if (found.endState === 'failed') tell('核校失败')
    if (found.endState !== 'done') return

    const order = await spend(
      '高分拓展',
      () => finalExpansionResult({ areacode, originalContent: text, verificationContent: text, vcRecordId: recordId }),
      '历史记录',
    )
    if (!order || isOver()) return
    if (order.code !== 200 || !order.data) throw order.code === 200 ? new Error('拓展失败') : order
    const expandId = order.data
    const expanding = pollJob({
      every: 1000,
      patience: Infinity,
      ask: () => getExpansionResultByExpandId({ expandId }, silent),
      judge({ code }) {
        if (code === 200) return 'done'
        return code === 2004 ? 'running' : 'failed'
      },
      onRunning() {
        if (progress.value < 70) grow(8)
        if (progress.value >= 70 && progress.value < 90) grow(3)
      },
    })
    attempt.value = { ...mine, expandId, stop: expanding.stop }
    const { endState: how, answer } = await expanding.end
    if (how === 'failed') tell('拓展失败')
    if (how !== 'done') return
    progress.value = 100
    const shenList = parseJson<MarkedDocument | null>(answer!.data, null)
    if (!shenList) return tell('暂无高分拓展结果')
    tell(isHere() ? '拓展成功' : '高分拓展已完成，可在历史记录中查看')
    lastResult.put({
      original: text,
      checkText: text,
      checkList: checked(found.answer!.data),
      shenList,
      recordId,
      expandId,
    })
    attempt.value = undefined
    if (isHere()) await openPage(pageUrl('/pages_adhibition/highScoreHistoryDetail/highScoreHistoryDetail'))
  } finally {
    attempt.value = undefined
  }
}
async function stop() {
  const { expandId, stop: end } = attempt.value ?? {}
  if (!expandId) return
  const answer = await terminationExpansionResult({ expandId })
  if (answer.code !== 200) throw answer
  end!()
  tell('已终止')
}

export const useExpansion = () => ({
  /** The running attempt, unless another user has begun it. */
  running: computed(() => (attempt.value?.userId === useStore().userInfo.userId ? attempt.value : undefined)),
  progress,
  expand,
  stop,
})
