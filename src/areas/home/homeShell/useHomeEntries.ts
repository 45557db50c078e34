import { watch } from 'vue'
import { type CardAndStoreStatus, queryMyStore } from '@/api/basics'
import { callRecordList } from '@/api/consult'
import { isAllowed, isIos, plugin } from '@/platform/native'
import { openShopState } from '@/services/shops/myShop'
import { useStore } from '@/store'
import { confirm } from '@/utils/pages/confirm'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { pageUrl, stillHere, topPage } from '@/utils/pages/page'
import { routeToShop } from '@/services/shops/routeToShop'
import { useBusy } from '@/utils/state/useBusy'

const open = (url: string) => uni.navigateTo({ url })

/** What the tiles and entries of the home tab open for this user. */
export function useHomeEntries(status: () => Partial<CardAndStoreStatus>) {
  const store = useStore()
  const { run } = useBusy()

  /** What the user wanted when he was asked to log in: it goes on once his card and shop are known. */
  let wanted: (() => void) | undefined
  function signedIn(action: () => void) {
    if (store.isLogin) return action()
    wanted = action
    showLoginModalSync().catch(() => {
      wanted = undefined
    })
  }
  watch(status, () => {
    if (!wanted || !store.isLogin || topPage().route !== 'pages_first_one/AllHomeIndex/AllHomeIndex') return
    const action = wanted
    wanted = undefined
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
    signedIn(() =>
      run(async () => {
        if (status().hasStore) return openShopState(true)
        const isHere = stillHere()
        const answer = await queryMyStore(undefined, { hideLoginModal: true }).catch(failure => {
          store.setMyStoreInfo(null)
          throw failure.code === 401 ? failure : new Error('网络错误!')
        })
        store.setMyStoreInfo(answer.code === 200 ? answer.data : null)
        if (answer.code !== 200) throw answer
        if (isHere()) open(routeToShop(false, answer.data))
      }),
    )

  /** Customers will call: a professional has to hear of it. */
  async function openMyConsultation(share = false) {
    if (!isIos() && !(await isAllowed('notification'))) {
      const question = { title: '提示', message: '使用APP需要开通知权限，是否前往开通', confirmTxt: '去开通' }
      if (await confirm(question)) plugin('PermissionModule').notificationSettings()
      return
    }
    const query = share && store.isLogin ? { sharePoup: true } : {}
    signedIn(() => open(pageUrl('/pages_first_one/myConsultationPage/myConsultationPage', query)))
  }

  /** Who has called before sees the calls, anybody else the professionals. */
  const openConsultations = () =>
    signedIn(() =>
      run(async () => {
        const isHere = stillHere()
        const answer = await callRecordList({ page: 1, limit: 10, type: 0 }).catch(failure => {
          if (failure.code === 401) throw failure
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
