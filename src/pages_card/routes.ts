import { page } from '@/utils/page'

type Flag = string | number | boolean
/** `readonly`, `preview` and `sharePopupVisible` are on when they hold anything. `scene`: from the QR code, a query in itself. */
interface CardQuery {
  /** A card that has just been made; the page shows its owner's. */
  id?: string | number
  userId?: string | number
  tab?: string
  readonly?: Flag
  preview?: Flag
  sharePopupVisible?: Flag
  scene?: string
}

interface ShareQuery {
  id?: string | number
  cardId?: string | number
  welcomeText?: string
  isPublicScoped?: boolean
  isWeChatPrivate?: boolean
  isPosterPrivate?: boolean
  isHomePagePrivate?: boolean
  tab?: 2
}

export default {
  'accessLogCenter/accessLogCenter': page<{ userCardName?: string; userCardAvatar?: string }>('访问数据', {
    userCardName: '沈青禾',
  }),
  avatarSetting: page(),
  backgroundSetting: page('选择名片背景'),
  'cardFolder/cardFolder': page('我的名片夹'),
  'creditScore/creditScore': page<{ rank?: string | number }>('信用分', { rank: 120 }),
  /** `fromCardPoster`: the picture is for the card's poster. */
  homePageBackground: page<{ cardId: string | number; fromCardPoster?: boolean }>('背景中心', { cardId: 9002 }),
  'labelSetting/labelSetting': page('行业标签'),
  'myCard/cardDetail/index': page<CardQuery>('个人名片', { userId: 1003 }),
  'myCard/cardDetail/webview': page<{ src?: string }>(
    '',
    { src: '/files/universe/index.html?id=1&from=card' },
    { navigationStyle: 'default' },
  ),
  /** `userId`: of a member whose card the shop's owner edits. */
  'myCard/editCard/index': page<{ userId?: string | number; newCard?: boolean }>('编辑名片'),
  'posterSetting/posterSetting': page('生成海报'),
  /** Without a `cardId` the editor below keeps the settings. `tab` 2: who reads what. */
  'shareSetting/shareSetting': page<ShareQuery>('分享设置', { id: 1, cardId: 9002, isPublicScoped: true }),
  /** `target` 0: the user's own requests, 1: those that wait for him. */
  'swapCard/swapCard': page<{ target?: 0 | 1 }>('交换名片', { target: 1 }),
  /** Without a `cardId` the editor below takes the choice. */
  themeStyleSetting: page<{ id?: string | number; cardId?: string | number }>('主页风格', { id: 2, cardId: 9002 }),
}
