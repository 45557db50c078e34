import { page } from '@/utils/pages/page'

/** Parameters of type `Flag` are on when they have any value. */
interface CardQuery {
  /** The id of a card that has just been created. The page ignores it and shows the card of the user himself. */
  id?: string | number
  userId?: string | number
  tab?: string
  readonly?: Flag
  preview?: Flag
  sharePopupVisible?: Flag
  scene?: string
  /** The invitation code of the user who has sent the card. */
  inviteCode?: string
}
type Flag = string | number | boolean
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
/** The parameters of a shared card. `data` is the card as JSON text. */
export interface SharedCardQuery {
  isShare?: string | number | boolean
  data?: string
  userType?: string | number
  scene?: string
}

/** The address of each page of this area, and the file that shows it. */
export default {
  'pages_card/accessLogCenter/accessLogCenter': page<{ userCardName?: string; userCardAvatar?: string }>(
    'visitors/visitors.vue',
    '访问数据',
    {
      login: true,
      ofUser: 'userCardName',
      sample: {
        userCardName: '沈青禾',
      },
    },
  ),
  'pages_card/avatarSetting': page('cardAvatar.vue', '', { style: { navigationBarTextStyle: 'white' } }),
  'pages_card/backgroundSetting': page('cardBackground.vue', '选择名片背景'),
  'pages_card/cardFolder/cardFolder': page('cardFolder/cardFolder.vue', '我的名片夹', { login: true }),
  'pages_card/creditScore/creditScore': page<{ rank?: string | number }>('creditScore/creditScore.vue', '信用分', {
    login: true,
    ofUser: 'rank',
    sample: { rank: 120 },
  }),
  /** With `fromCardPoster`, the picture is used for the card's poster. */
  'pages_card/homePageBackground': page<{ cardId: string | number; fromCardPoster?: boolean }>(
    'homeBackground.vue',
    '背景中心',
    { sample: { cardId: 9002 } },
  ),
  'pages_card/labelSetting/labelSetting': page('industryLabels.vue', '行业标签'),
  'pages_card/myCard/cardDetail/index': page<CardQuery>('cardPage/cardPage.vue', '个人名片', {
    sample: { userId: 1003 },
  }),
  'pages_card/myCard/cardDetail/webview': page<{ src?: string; title?: string }>('webShowroom.vue', '', {
    sample: { src: '/files/universe/index.html?id=1&from=card' },
    style: { navigationStyle: 'default' },
  }),
  /** `userId` is the owner of the card, when the owner of a shop edits the card of a member. */
  'pages_card/myCard/editCard/index': page<{ userId?: string | number; newCard?: boolean }>(
    'editCard/editCard.vue',
    '编辑名片',
    { login: '登录后即可编辑名片', ofUser: 'userId' },
  ),
  'pages_card/posterSetting/posterSetting': page('cardPoster/cardPoster.vue', '生成海报', { login: true }),
  /** Without a `cardId` there is no card yet, and the editor stores the settings later. `tab` 2 opens the privacy settings. */
  'pages_card/shareSetting/shareSetting': page<ShareQuery>('shareSettings/shareSettings.vue', '分享设置', {
    login: true,
    ofUser: true,
    sample: { id: 1, cardId: 9002, isPublicScoped: true },
  }),
  /** `target`: 0 shows the user's own requests, 1 the requests that he has to answer. */
  'pages_card/swapCard/swapCard': page<{ target?: 0 | 1 }>('exchangeRequests/exchangeRequests.vue', '交换名片', {
    login: true,
    sample: { target: 1 },
  }),
  /**
   * `id` is the current style. With `cardId`, the page stores the chosen style. Without `cardId`, it passes the style to the card editor,
   * which stores it together with the card.
   */
  'pages_card/themeStyleSetting': page<{ id?: string | number; cardId?: string | number }>(
    'homeStyle.vue',
    '主页风格',
    { ofUser: 'cardId', sample: { id: 2, cardId: 9002 } },
  ),
  'pages_common/cropperImage/cropperImage': page('cropPicture.vue', '裁剪图片', {
    style: { navigationBarTextStyle: 'white' },
  }),
  'pages_three_level/businessCardPage/businessCardPage': page<SharedCardQuery>('cardLink.vue', '个人名片', {
    sample: { isShare: 1, data: '{"id":0}' },
  }),
  'pages_three_level/electronCard/electronCard': page<SharedCardQuery>('electronicCardLink.vue', '个人名片', {
    sample: { isShare: 1, data: '{"id":0}' },
  }),
}
