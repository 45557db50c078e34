import { createPinia, defineStore, getActivePinia } from 'pinia'
import type { UserRecord } from '@/api/account/user'
import type { AuditSwitchEntry, CardAndStoreStatus, UnreadTotals } from '@/api/basics'
import type { RegionDistrict } from '@/api/home/home'
import type { MyStoreInfo } from '@/api/shop/shop'
import type { LibraryCategory } from '@/api/writing/document'
import type { AiAnswerJob } from '@/areas/essays/services/useEssayJob'
import type { MessageSocketFrame } from '@/services/messages/messageSocket'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import type { Change, Changes } from './changes'
import { setters } from './setters'

export interface BuyDialogText {
  title: string
  content: string
  vipText: string
  isRecharge: boolean
  isVip: boolean
  isPay: boolean
  payText: string
}
/** For the dialog of a refusal that has no text of its own. */
export const NO_USES_LEFT: BuyDialogText = {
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
  /** The call socket has been opened for the present login. */
  isFirstBind: false,

  auditSwitch: [] as AuditSwitchEntry[],
  IOSSubmit: true,

  socketInfo: {} as { receiveData?: MessageSocketFrame; messageData?: MessageSocketFrame },
  actionSetsocket: '' as '' | { actionSetsocket: MessageSocketFrame },
  /** The message banner may show. */
  messageShwo: true,
  Msgnum: 0 as 0 | UnreadTotals,
  dropMessage: 0,
  /** The latest message of the chat that is open. */
  textNew: '' as '' | { text: string; time: number | string; uuId: string },
  messageNum: 0,

  CardAndStore: {} as Partial<CardAndStoreStatus>,
  myStoreInfo: null as MyStoreInfo | null,

  /** The address of the page that a screen has just allowed to begin by itself, see `mayBegin`. */
  begun: '',

  bugDialog: false,
  buyDialogText: NO_USES_LEFT,

  /** Empty for the whole country. */
  positioningCity: {} as Partial<RegionDistrict>,
  /** Provinces with their cities and districts; the pages whose pickers need them fill it. */
  addressList: [] as RegionNode[],

  queryAiAnswer: null as AiAnswerJob | null,
  highScoreObj: null as object | null,
  /** The category of the information library that the user has picked. */
  isSelect: '' as '' | LibraryCategory,
  tabActive: null as number | null,

  // what pages hear of by onChanged
  isExchange: null as Changes['isExchange'] | null,
  upDataTask: null as Changes['upDataTask'] | null,
  upStoreOrder: null as Changes['upStoreOrder'] | null,
  updateText: null as Change | null,
})

// four setters keep their field's lower-case first letter
const { setTextNew, setMessageShwo, setSocketInfo, setIsSelect, ...rest } = setters(state)

const define = defineStore('app', {
  state,
  getters: {
    /** False for a member account, and until the shop is known. */
    isShopOwner: state => Number(state.myStoreInfo?.shopkeeper) === 1,
    /** Buyers may name a promoter. */
    withPromoterCode: state => state.auditSwitch.some(({ text, value }) => text === 'IOS' && Number(value) === 1),
    /** Province names with the names of their cities, for the pickers of partner and message pages. */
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
    /** Opens the message centre, or asks for a login first. */
    centerMessage: state => () => {
      if (state.isLogin) uni.navigateTo({ url: '/pages_AIAid/centerMessage/centerMessage' })
      else showLoginModalSync().catch(() => {})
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

export const pinia = getActivePinia() ?? createPinia() // a page without a web view has a copy of this file

/** The state that several pages share. Works in components and in plain modules. */
export const useStore = () => define(pinia)
