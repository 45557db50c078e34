import { EXCHANGED, type BusinessCard } from '@/api/card'

/** What a tap does: it asks for a login first, or nothing happens on a card that is only looked through. */
export type Tap = 'run' | 'login' | 'nothing'
export interface Control {
  key: ActionKey
  tap: Tap
}
export interface CardButton extends Control {
  text: string
  /** Where there is little room. */
  short?: string
  icon: string
}
export type ActionKey =
  // with the card
  | ('edit' | 'style' | 'exchange' | 'save' | 'chat' | 'shopChat' | 'visits' | 'send' | 'call' | 'consult')
  // on its face
  | ('picture' | 'avatar' | 'code' | 'score')
  // from one view to another
  | ('back' | 'eyes' | 'mine' | 'create' | 'folder' | 'settings')

export interface Viewing {
  signedIn: boolean
  /** The viewer's own card, in whatever mode. */
  own: boolean
  card: Partial<BusinessCard>
  /** The owner has a shop; sells consultations. */
  shop: boolean
  service: boolean
  mode: { readonly: boolean; preview: boolean }
  /** The viewer has a card too. */
  hasCard?: boolean
  /** The page below lists cards. */
  fromList?: boolean
}

function titleOf(name = '') {
  if (name.length === 7) return `${name}的名片`
  return `${name.length > 7 ? `${name.slice(0, 4)}...` : name}的个人名片`
}

const button =
  (tap: Tap) =>
  (key: ActionKey, text: string, icon: string, short?: string): CardButton => ({ key, text, short, icon, tap })

/** What a viewer sees of a card and may do with it; the styles only lay it out. */
export function cardView({ signedIn, own, card, shop, service, mode, hasCard, fromList }: Viewing) {
  const isMe = own && !mode.readonly
  const exchanged = card.exchangeStatus === EXCHANGED
  const isSecret = !!card.isHomePagePrivate && !exchanged
  const masked = !isMe && isSecret
  const callable = !isMe && (!isSecret || service)

  const behindLogin: Tap = signedIn ? 'run' : 'login'
  const live: Tap = signedIn && (mode.readonly || mode.preview) ? 'nothing' : behindLogin
  const action = button(live)
  const entry = button(behindLogin)

  const main: CardButton[] = isMe
    ? [action('edit', '编辑名片', 'i-lucide-square-pen'), action('style', '切换风格', 'i-lucide-palette')]
    : [
        action('exchange', exchanged ? '已互换' : '交换名片', 'i-lucide-arrow-left-right'),
        action('save', card.isAddFolder === 1 ? '已存入名片' : '存入名片夹', 'i-lucide-folder-plus'),
      ]
  const more: CardButton[] = [
    action('chat', isMe ? '我的咨询' : '咨询个人', 'i-lucide-message-circle-more', '咨询'),
    ...(!isMe && shop ? [action('shopChat', '小店客服', 'i-lucide-headset', '客服')] : []),
    ...(isMe ? [action('visits', '访问数据', 'i-lucide-chart-no-axes-column', '数据')] : []),
    ...(isMe || !(shop || callable) ? [action('send', '发给朋友', 'i-lucide-share-2', '分享')] : []),
    ...(callable
      ? [service ? action('consult', '付费咨询', 'i-lucide-phone-call') : action('call', '打电话', 'i-lucide-phone')]
      : []),
  ]

  function lookButton(): CardButton {
    if (mode.preview) return button('run')('back', '返回', 'i-lucide-undo-2')
    if (own) return button('run')('eyes', mode.readonly ? '访客视角' : '自己视角', 'i-lucide-eye')
    if (hasCard) return entry('mine', '返回我的名片', 'i-lucide-contact-round')
    return entry('create', '创建我的名片', 'i-lucide-contact-round')
  }
  const look = lookButton()
  const menu: CardButton[] = mode.preview
    ? [look]
    : [
        look,
        entry('folder', fromList ? '返回名片夹' : '我的名片夹', 'i-lucide-folder'),
        ...(isMe ? [entry('settings', '名片设置', 'i-lucide-settings')] : []),
        entry('send', '发名片', 'i-lucide-send'),
      ]

  return {
    title: isMe ? '我的个人名片' : titleOf(card.name),
    isMe,
    masked,
    main,
    more,
    menu,
    /** A number that cannot be read cannot be dialled: its line leads to the paid call. */
    phone: callable ? { key: masked ? 'consult' : 'call', tap: live } : undefined,
    avatar: { key: isMe && !mode.preview ? 'avatar' : 'picture', tap: behindLogin },
    /** It shows also through a visitor's eyes. */
    code: { key: 'code', tap: signedIn && mode.preview ? 'nothing' : behindLogin },
    score: isMe ? { key: 'score', tap: mode.preview ? 'nothing' : 'run' } : undefined,
    mayChange: isMe && !mode.preview,
  } satisfies Record<string, string | boolean | Control | CardButton[] | undefined>
}
export type CardView = ReturnType<typeof cardView>
