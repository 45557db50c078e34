import { CARDS_EXCHANGED_STATUS, type BusinessCard } from '@/api/card'

/** The effect of a tap on a button: it runs the action, asks the user to log in, or does nothing, because the card is only a preview. */
export type TapEffect = 'run' | 'login' | 'nothing'
export interface CardControl {
  key: CardActionKey
  tap: TapEffect
}
export interface CardButton extends CardControl {
  text: string
  /** A shorter label of the button, for places with little space. */
  short?: string
  icon: string
}
export type CardActionKey =
  // actions with the business card
  | ('edit' | 'style' | 'exchange' | 'save' | 'chat' | 'shopChat' | 'visits' | 'send' | 'call' | 'consult')
  // actions for a tap on a part of the business card, such as the avatar or the credit score
  | ('picture' | 'avatar' | 'code' | 'score')
  // buttons that show another view or open another page
  | ('back' | 'eyes' | 'mine' | 'create' | 'folder' | 'settings')

export interface CardViewOptions {
  signedIn: boolean
  /** Whether the user is looking at his own card, even if he sees it as visitors do. */
  own: boolean
  card: Partial<BusinessCard>
  /** Whether the owner of the card has a shop. */
  shop: boolean
  /** Whether the owner of the card sells consultations. */
  service: boolean
  mode: { readonly: boolean; preview: boolean }
  /** Whether the user who looks at the card has a card himself. */
  hasCard?: boolean
  /** Whether the previous page is a list of cards. */
  fromList?: boolean
}

function titleOf(name = '') {
  if (name.length === 7) return `${name}的名片`
  return `${name.length > 7 ? `${name.slice(0, 4)}...` : name}的个人名片`
}

const button =
  (tap: TapEffect) =>
  (key: CardActionKey, text: string, icon: string, short?: string): CardButton => ({ key, text, short, icon, tap })

/**
 * Decides what a user sees of a business card and which buttons he gets. The components for the styles of the card only arrange these
 * parts.
 */
export function createCardView({ signedIn, own, card, shop, service, mode, hasCard, fromList }: CardViewOptions) {
  const isMe = own && !mode.readonly
  const isExchanged = card.exchangeStatus === CARDS_EXCHANGED_STATUS
  const isSecret = !!card.isHomePagePrivate && !isExchanged
  const masked = !isMe && isSecret
  const canCall = !isMe && (!isSecret || service)

  const tapWithLogin: TapEffect = signedIn ? 'run' : 'login'
  const tapOnCard: TapEffect = signedIn && (mode.readonly || mode.preview) ? 'nothing' : tapWithLogin
  const cardButton = button(tapOnCard)
  const pageButton = button(tapWithLogin)

  const main: CardButton[] = isMe
    ? [cardButton('edit', '编辑名片', 'i-lucide-square-pen'), cardButton('style', '切换风格', 'i-lucide-palette')]
    : [
        cardButton('exchange', isExchanged ? '已互换' : '交换名片', 'i-lucide-arrow-left-right'),
        cardButton('save', card.isAddFolder === 1 ? '已存入名片' : '存入名片夹', 'i-lucide-folder-plus'),
      ]
  const more: CardButton[] = [
    cardButton('chat', isMe ? '我的咨询' : '咨询个人', 'i-lucide-message-circle-more', '咨询'),
    ...(!isMe && shop ? [cardButton('shopChat', '小店客服', 'i-lucide-headset', '客服')] : []),
    ...(isMe ? [cardButton('visits', '访问数据', 'i-lucide-chart-no-axes-column', '数据')] : []),
    ...(isMe || !(shop || canCall) ? [cardButton('send', '发给朋友', 'i-lucide-share-2', '分享')] : []),
    ...(canCall
      ? [
          service
            ? cardButton('consult', '付费咨询', 'i-lucide-phone-call')
            : cardButton('call', '打电话', 'i-lucide-phone'),
        ]
      : []),
  ]

  function createViewButton(): CardButton {
    if (mode.preview) return button('run')('back', '返回', 'i-lucide-undo-2')
    if (own) return button('run')('eyes', mode.readonly ? '访客视角' : '自己视角', 'i-lucide-eye')
    if (hasCard) return pageButton('mine', '返回我的名片', 'i-lucide-contact-round')
    return pageButton('create', '创建我的名片', 'i-lucide-contact-round')
  }
  const viewButton = createViewButton()
  const menu: CardButton[] = mode.preview
    ? [viewButton]
    : [
        viewButton,
        pageButton('folder', fromList ? '返回名片夹' : '我的名片夹', 'i-lucide-folder'),
        ...(isMe ? [pageButton('settings', '名片设置', 'i-lucide-settings')] : []),
        pageButton('send', '发名片', 'i-lucide-send'),
      ]

  return {
    title: isMe ? '我的个人名片' : titleOf(card.name),
    isMe,
    masked,
    main,
    more,
    menu,
    /** A masked phone number can't be dialled. A tap on it leads to the paid call instead. */
    phone: canCall ? { key: masked ? 'consult' : 'call', tap: tapOnCard } : undefined,
    avatar: { key: isMe && !mode.preview ? 'avatar' : 'picture', tap: tapWithLogin },
    /** The owner can also open the QR code while he sees his card as visitors do, but not in the preview of unsaved changes. */
    code: { key: 'code', tap: signedIn && mode.preview ? 'nothing' : tapWithLogin },
    score: isMe ? { key: 'score', tap: mode.preview ? 'nothing' : 'run' } : undefined,
    mayChange: isMe && !mode.preview,
  } satisfies Record<string, string | boolean | CardControl | CardButton[] | undefined>
}
export type CardView = ReturnType<typeof createCardView>
