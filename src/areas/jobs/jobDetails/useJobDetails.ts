import { chatPeer } from '@/store/handovers'
import { computed, ref } from 'vue'
import { JobStateForOwner } from '@/areas/jobs/jobMarket/jobKinds'
import { behaviorFun1 } from '@/api/basics'
import { type BusinessCard, getCardInfo } from '@/api/card'
import { type JobDetail, detail } from '@/api/jobs'
import { UserType } from '@/api/messages/message'
import { type ShareTarget, ShareTargetType, offSale, onSale } from '@/api/shop/product'
import { ReactionTargetKind, addCollect } from '@/api/works/works'
import { $addRecordFunction } from '@/services/session/behaviour'
import { useStore } from '@/store'
import { storeInvitation } from '@/utils/pages/invitation'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { confirm } from '@/utils/pages/confirm'
import { openPage, pageUrl } from '@/utils/pages/page'
import { accepted, inBackground } from '@/utils/calls/request'
import { ignoreChanges } from '@/utils/calls/subjects'
import { storedUser } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser, toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { useRecord } from '@/services/pages/useRecord'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { useToggle } from '@/utils/state/useToggle'
import { sameId, type Id } from '@/utils/text/id'

export interface JobQuery {
  productId?: Id
  /** The id of the shared link, when the user has opened the position from such a link. */
  sharedId?: Id
  /** The invitation code of the user who has shared the link. */
  code?: string
  /** The state of the position, when its owner opens it: one of `JobStateForOwner`. */
  navIndex?: Id
  scene?: string
}
/** The messages for positions that can't be shown, by the `code` in the platform's answer. */
const GONE_MESSAGES: Record<number, string | undefined> = { 4001: '该职位不存在', 4005: '该职位已关闭' }

/**
 * Loads a job position for its page, with the actions of this page. Visitors can share or save the position and contact its owner; the
 * owner can edit, close or reopen it.
 */
export function useJobDetails() {
  const store = useStore()
  const { run } = useBusy()
  const productId = ref<Id>('')
  const sharedId = ref<Id>('')
  /** The state of the position, when its owner has opened it: one of `JobStateForOwner`. For visitors it's 0. */
  const navIndex = ref(0)
  const gone = ref('')
  const card = ref<BusinessCard>()

  const loaded = useRecord<JobDetail | undefined>(async () => {
    const load = () => detail({ productId: productId.value, sharedId: sharedId.value })
    // Each request of a visitor counts as a visit, so his page must not load again by itself.
    const answer = await (navIndex.value ? load() : ignoreChanges(load))
    gone.value = GONE_MESSAGES[answer.code ?? 0] ?? ''
    // If the position is closed or missing, the page gets an empty record instead of an error. So the page still appears, and the owner of
    // a closed position finds the button 开放职位, which publishes the position again.
    if (gone.value) return { ...answer, code: 200, data: {} as JobDetail }
    if (answer.code !== 200) tellUser(answer)
    else if (answer.data) loadCard(answer.data)
    return answer
  })
  const job = computed(() => (gone.value ? undefined : loaded.record.value))

  const record = (actionName: string, actionKey: string) =>
    behaviorFun1({ actionName, actionKey, targetId: productId.value, subsidiaryId: sharedId.value })
  function open({ productId: id = '', sharedId: share = '', code, navIndex: state }: JobQuery) {
    const { userId } = storedUser()
    if (userId) $addRecordFunction({ actionName: '推荐工作详情', actionKey: 'Job-006', targetId: userId })
    productId.value = id
    sharedId.value = share
    navIndex.value = Number(state) || 0
    if (code) storeInvitation({ inviteCode: code, timestamp: Date.now() })
    record('工作详情浏览', 'ServiceDetail-012')
    return loaded.reload()
  }
  function loadCard({ userId }: JobDetail) {
    getCardInfo({ userId }, inBackground).then(
      ({ code, data }) => {
        if (code === 200) card.value = data
      },
      () => {},
    )
  }

  /** What the share sheet needs to know about the position. */
  const shared = computed<ShareTarget>(() => ({
    productId: productId.value,
    type: ShareTargetType.position,
    sharedId: sharedId.value,
  }))
  const link = computed(() => ({
    title: job.value?.productName,
    summary: job.value?.detailedDescription,
    imageUrl: job.value?.images?.[0]?.url?.replace(' ', '%20'),
    href: '/pages_invoice/preview/preview',
    query: { productId: productId.value, sharedId: sharedId.value },
  }))

  // --- what visitors can do with the position ---
  const toggle = useToggle()
  /** Returns whether the user is signed in; if not, it offers him to sign in. */
  const requireLogin = async () => store.isLogin || (await showLoginModalSync().catch(ignoreFailure), false)
  async function collect() {
    if (!(await requireLogin())) return
    const { bookmarked } = job.value!
    await toggle(
      productId.value,
      () =>
        addCollect({
          target: productId.value,
          type: ReactionTargetKind.job,
          status: bookmarked ? 1 : 0,
          subsidiaryId: sharedId.value,
        }),
      loaded.reload,
      [job.value!, { bookmarked: !bookmarked }],
    )
  }
  const openCard = () => openPage(pageUrl('/pages_card/myCard/cardDetail/index', { userId: job.value!.userId }))
  async function consult() {
    if (!(await requireLogin())) return
    record('服务详情咨询服务', 'ServiceDetailAgent-004')
    const { userId, executorName } = job.value!
    if (sameId(userId, storedUser().userId)) return openPage(pageUrl('/pages_AIAid/centerMessage/centerMessage'))
    chatPeer.put({
      headImg: card.value?.headImg ?? '',
      id: card.value?.id,
      userId: Number(userId),
      userName: executorName,
    })
    return openPage(pageUrl('/pages_AIAid/centerMessage/msgdialogue', { toUserType: UserType.person }))
  }

  // --- what the owner can do with the position ---
  const edit = () =>
    openPage(pageUrl('/pages_invoice/professional/publishWork/publishWork', { editId: productId.value, back: true }))
  const switchState = () =>
    run(async () => {
      const closed = navIndex.value === JobStateForOwner.closed
      if (!closed && !(await confirm('确定关闭该职位吗？'))) return
      const body = { productId: [productId.value], userId: storedUser().userId ?? '' }
      await accepted(withLoadingCover(() => (closed ? onSale : offSale)(body)))
      toast(closed ? '开放成功' : '关闭成功')
      navIndex.value = closed ? JobStateForOwner.open : JobStateForOwner.closed
    })

  return {
    productId,
    navIndex,
    gone,
    job,
    loaded,
    card,
    shared,
    link,
    open,
    collect,
    openCard,
    consult,
    edit,
    switchState,
  }
}
