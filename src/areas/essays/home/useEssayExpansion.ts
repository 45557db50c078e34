import { lastExpandedEssay } from '@/store/handovers'
import { computed, ref } from 'vue'
import { finalExpansionResult, getExpansionResultByExpandId, terminationExpansionResult } from '@/api/essays/expansion'
import { CheckedContentType, verifyPremium, verifyPremiumResult } from '@/api/writing/document'
import { useStore } from '@/store'
import { openPage, pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { pollJob } from '@/utils/calls/pollJob'
import { toCheckedSentences } from '@/utils/text/proofreading'
import { accepted, inBackground } from '@/utils/calls/request'
import { parseJson } from '@/utils/text/text'
import { storedUser } from '@/utils/calls/token'
import { tellUser } from '@/utils/state/toast'
import { useEssayCredits } from '@/areas/essays/services/useEssayCredits'
import type { AnnotatedDocument } from '@/areas/essays/services/markedText'
import type { Id } from '@/utils/text/id'

interface Attempt {
  userId: unknown
  expandId?: Id
  stop?: () => void
}
const { spend } = useEssayCredits()
/**
 * The essay that the platform is expanding now. The platform goes on when the user leaves the page. When he comes back, the page shows the
 * progress again.
 */
const attempt = ref<Attempt>()
const progress = ref(0)
const raiseProgress = (step: number) => {
  progress.value += 1 + Math.floor(Math.random() * step)
}

/**
 * Sends an essay to the platform, which first proofreads it and then expands it. The app stops waiting for the result when the user signs
 * out or another user signs in.
 */
async function expand(text: string, areacode: Id) {
  if (attempt.value) return
  const newAttempt: Attempt = { userId: storedUser().userId }
  const hasUserChanged = () => storedUser().userId !== newAttempt.userId
  const isHere = rememberCurrentPage()
  attempt.value = newAttempt
  progress.value = 0
  try {
    const check = await verifyPremium({ content: text, type: CheckedContentType.text })
    if (hasUserChanged()) return
    const recordId = check.data?.id
    if (!recordId) throw check.code === 200 ? new Error('核校失败') : check
    const checking = pollJob({
      every: 1000,
      async ask() {
        const answer = await verifyPremiumResult({ id: recordId }, inBackground)
        if (![200, 2001, 2002].includes(answer.code!)) throw answer // any other code counts as a lost answer, so the app requests the state of the proofreading again
        return answer
      },
      judge({ code }) {
        if (code === 200) return 'done'
        return code === 2002 ? 'failed' : 'running'
      },
      onRunning: () => progress.value < 70 && raiseProgress(8),
    })
    const found = await checking.end
    if (found.endState === 'failed') tellUser('核校失败')
    if (found.endState !== 'done') return

    const order = await spend(
      '高分拓展',
      () => finalExpansionResult({ areacode, originalContent: text, verificationContent: text, vcRecordId: recordId }),
      '历史记录',
    )
    if (!order || hasUserChanged()) return
    if (order.code !== 200 || !order.data) throw order.code === 200 ? new Error('拓展失败') : order
    const expandId = order.data
    const expanding = pollJob({
      every: 1000,
      patience: Infinity,
      ask: () => getExpansionResultByExpandId({ expandId }, inBackground),
      judge({ code }) {
        if (code === 200) return 'done'
        return code === 2004 ? 'running' : 'failed'
      },
      onRunning() {
        if (progress.value < 70) raiseProgress(8)
        if (progress.value >= 70 && progress.value < 90) raiseProgress(3)
      },
    })
    attempt.value = { ...newAttempt, expandId, stop: expanding.stop }
    const { endState, answer } = await expanding.end
    if (endState === 'failed') tellUser('拓展失败')
    if (endState !== 'done') return
    progress.value = 100
    const shenList = parseJson<AnnotatedDocument | null>(answer!.data, null)
    if (!shenList) return tellUser('暂无高分拓展结果')
    tellUser(isHere() ? '拓展成功' : '高分拓展已完成，可在历史记录中查看')
    lastExpandedEssay.put({
      original: text,
      checkText: text,
      checkList: toCheckedSentences(found.answer!.data),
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
  await accepted(terminationExpansionResult({ expandId }))
  end!()
  tellUser('已终止')
}

export const useEssayExpansion = () => ({
  /** The essay that the platform is expanding now; undefined when another user has sent it. */
  running: computed(() => (attempt.value?.userId === useStore().userInfo.userId ? attempt.value : undefined)),
  progress,
  expand,
  stop,
})
