import { watch } from 'vue'
import { type CardAndStoreStatus, queryMyStore } from '@/api/basics'
import { callRecordList } from '@/api/consult'
import { hasPermission } from '@/platform/permissions'
import { getNativePlugin } from '@/platform/plugins'
import { isIos } from '@/platform/system'
import { openMyShop } from '@/services/shops/myShop'
import { useStore } from '@/store'
import { confirm } from '@/utils/pages/confirm'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { pageUrl, rememberCurrentPage, currentPage } from '@/utils/pages/page'
import { myShopUrl } from '@/services/shops/routeToShop'
import { ignoreFailure, reportFault } from '@/utils/calls/reportFault'
import { useBusy } from '@/utils/state/useBusy'

const open = (url: string) => uni.navigateTo({ url })

/**
 * The functions that the buttons of the home tab call. Some of the pages that they open depend on whether the user has a business card or a
 * shop.
 */
export function useHomeActions(status: () => Partial<CardAndStoreStatus>) {
  const store = useStore()
  const { run } = useBusy()

  /** The action for which the user was asked to log in. It runs once his card and shop have been loaded. */
  let pendingAction: (() => void) | undefined
  function runAfterLogin(action: () => void) {
    if (store.isLogin) return action()
    pendingAction = action
    showLoginModalSync().catch(failure => {
      reportFault(failure)
      pendingAction = undefined
    })
  }
  watch(status, () => {
    if (!pendingAction || !store.isLogin || currentPage().route !== 'pages_first_one/AllHomeIndex/AllHomeIndex') return
    const action = pendingAction
    pendingAction = undefined
    action()
  })

  function openCard(share = false) {
    open(
      status().hasBusinessCard
        ? pageUrl('/pages_card/myCard/cardDetail/index', share ? { sharePopupVisible: true } : {})
        : pageUrl('/pages_invoice/releasePage/postingDetails'),
    )
  }

  const openShop = () =>
    runAfterLogin(() =>
      run(async () => {
        if (status().hasStore) return openMyShop(true)
        const isHere = rememberCurrentPage()
        const answer = await queryMyStore(undefined, { hideLoginModal: true }).catch(failure => {
          reportFault(failure)
          store.setMyStoreInfo(null)
          throw failure.code === 401 ? failure : new Error('网络错误!')
        })
        store.setMyStoreInfo(answer.code === 200 ? answer.data : null)
        if (answer.code !== 200) throw answer
        if (isHere()) open(myShopUrl(false, answer.data))
      }),
    )

  /**
   * Opens the user's consultation service. It first needs the permission for notifications, because a professional must notice when
   * customers call him.
   */
  async function openMyConsultation(share = false) {
    if (!isIos() && !(await hasPermission('notification'))) {
      const question = { title: '提示', message: '使用APP需要开通知权限，是否前往开通', confirmTxt: '去开通' }
      if (await confirm(question)) getNativePlugin('PermissionModule').notificationSettings()
      return
    }
    const query = share && store.isLogin ? { sharePoup: true } : {}
    runAfterLogin(() => open(pageUrl('/pages_first_one/myConsultationPage/myConsultationPage', query)))
  }

  /** Opens the list of phone calls for a user who has called a professional before, otherwise the list of professionals. */
  const openConsultations = () =>
    runAfterLogin(() =>
      run(async () => {
        const isHere = rememberCurrentPage()
        const answer = await callRecordList({ page: 1, limit: 10, type: 0 }).catch(failure => {
          if (failure.code === 401) throw failure
          return ignoreFailure(failure)
        })
        if (answer && answer.code !== 200) throw answer
        if (!isHere()) return
        open(
          answer?.data?.data?.length
            ? pageUrl('/pages_first_one/ConsultationRecordsPage/ConsultationRecordsPage')
            : pageUrl('/pages_first_one/paidConsultationPage/paidConsultationPage'),
        )
      }),
    )

  return { open, openCard, openShop, openMyConsultation, openConsultations }
}
