import { createPinia, defineStore, getActivePinia } from 'pinia'
import type { UserRecord } from '@/api/account/user'
import type { AuditSwitchEntry, CardAndStoreStatus, UnreadTotals } from '@/api/basics'
import type { RegionDistrict } from '@/api/home/home'
import type { MyStoreInfo } from '@/api/shop/shop'
import type { LibraryCategory } from '@/api/writing/document'
import type { MessageSocketFrame } from '@/services/messages/messageSocket'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { createSetters } from './setters'

export interface BuyDialogText {
  title: string
  content: string
  vipText: string
  isRecharge: boolean
  isVip: boolean
  isPay: boolean
  payText: string
}
/**
 * The text of the dialog that offers a membership when the user has used a paid tool as often as he may. It is shown when the platform has
 * sent no text of its own.
 */
export const DEFAULT_BUY_DIALOG_TEXT: BuyDialogText = {
  title: '开通会员',
  content: '当前次数已经用完,开通VIP可获取更多次数',
  vipText: '30次/日',
  isRecharge: true,
  isVip: false,
  isPay: false,
  payText: '积分不足',
}

interface RegionNode {
  text: string
  value?: string
  children?: RegionNode[]
}

const state = () => ({
  isLogin: false,
  userInfo: {} as Partial<UserRecord>,
  /** Whether the socket for calls was opened since the last login. */
  isFirstBind: false,

  auditSwitch: [] as AuditSwitchEntry[],
  IOSSubmit: true,

  socketInfo: {} as { receiveData?: MessageSocketFrame; messageData?: MessageSocketFrame },
  actionSetsocket: '' as '' | { actionSetsocket: MessageSocketFrame },
  /** Whether the message banner may appear. */
  messageShwo: true,
  Msgnum: 0 as 0 | UnreadTotals,
  dropMessage: 0,
  /** The last message of the open chat, for the list of conversations. */
  textNew: '' as '' | { text: string; time: number | string; uuId: string },
  messageNum: 0,

  CardAndStore: {} as Partial<CardAndStoreStatus>,
  myStoreInfo: null as MyStoreInfo | null,

  /** The address of a page that may start a call or a recording as soon as it opens, without a tap of the user. */
  begun: '',

  bugDialog: false,
  buyDialogText: DEFAULT_BUY_DIALOG_TEXT,

  /** The city that the user has selected; empty for the whole country. */
  positioningCity: {} as Partial<RegionDistrict>,
  /** The provinces with their cities and districts, for pickers. No page fills this list at present. */
  addressList: [] as RegionNode[],

  queryAiAnswer: null as object | null,
  highScoreObj: null as object | null,
  /** The category that the user has selected in the information library. */
  isSelect: '' as '' | LibraryCategory,
  tabActive: null as number | null,
})

// The app needs these four setters under other names, with a small letter after `set`. The store gets those names below.
const { setTextNew, setMessageShwo, setSocketInfo, setIsSelect, ...rest } = createSetters(state)

const define = defineStore('app', {
  state,
  getters: {
    /** Whether the user owns the shop. False for its members, and until the shop is loaded. */
    isShopOwner: state => Number(state.myStoreInfo?.shopkeeper) === 1,
    /** Whether buyers can enter the code of a promoter. */
    withPromoterCode: state => state.auditSwitch.some(({ text, value }) => text === 'IOS' && Number(value) === 1),
    /** Returns the names of all provinces with the names of their cities, for pickers. */
    getAddressList:
      state =>
      (keep?: boolean, base: Record<string, string[]> = {}, withUnlimited?: boolean) => {
        const lists: Record<string, string[]> = keep ? base : { 全部: ['全部'] }
        for (const { text, children = [] } of state.addressList)
          lists[text] = [
            ...(withUnlimited ? ['不限'] : []),
            ...(text.endsWith('市') ? ['直辖市'] : children.map(city => city.text)),
          ]
        return lists
      },
    /** Opens the message centre. A visitor is asked to log in instead. */
    centerMessage: state => () => {
      if (state.isLogin) uni.navigateTo({ url: '/pages_AIAid/centerMessage/centerMessage' })
      else showLoginModalSync().catch(ignoreFailure)
    },
  },
  actions: {
    ...rest,
    settextNew: setTextNew,
    setmessageShwo: setMessageShwo,
    setsocketInfo: setSocketInfo,
    setisSelect: setIsSelect,
  },
})

// a page that phones draw without a web view has its own copy of this file, but must use the same stores
export const pinia = getActivePinia() ?? createPinia()

/** The state that several pages share. Works in components and in plain modules. */
export const useStore = () => define(pinia)
