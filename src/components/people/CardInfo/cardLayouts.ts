import type { BusinessCard } from '@/api/card'

/** How a business card's face is laid out. Sides are those of the texts; their icons stand further out. */
export interface CardLayout {
  /** The avatar fills the left of the face. */
  portrait?: boolean
  /** Width to height of the avatar. */
  ratio: number
  names: 'left' | 'right'
  contacts: 'left' | 'right'
  /** A fine line around the face, and an avatar with corners. */
  framed?: boolean
  /** Where the way to the QR code stands. */
  code: string
}
const round = { ratio: 1, names: 'left', contacts: 'left', code: 'right-3 top-3' } as const
export const cardLayouts: Record<number, CardLayout> = {
  1: { portrait: true, ratio: 0.8, names: 'left', contacts: 'right', code: 'bottom-2 left-2 bg-black/30 text-white' },
  2: round,
  3: { ...round, framed: true },
  4: { ...round, names: 'right', code: 'bottom-3 right-3' },
  5: { ...round, contacts: 'right' },
}

type Contact = 'mobile' | 'email' | 'detailAddress'
const CONTACTS: [field: Contact, icon: string, shown: number, hidden: number][] = [
  ['mobile', 'i-lucide-phone', 4, 7],
  ['email', 'i-lucide-mail', 3, 7],
  ['detailAddress', 'i-lucide-map-pin', 6, 12],
]
/** How the owner of a card can be reached. Of masked lines only the start shows. */
export const contactsOf = (card: Partial<BusinessCard>, isMasked: (field: Contact) => unknown) =>
  CONTACTS.map(([field, icon, shown, hidden]) => {
    const text = card[field] ?? ''
    return { field, icon, text: text && isMasked(field) ? text.slice(0, shown) + '*'.repeat(hidden) : text }
  })

/** A card in a conversation masks each line by a flag of its own, and only when strangers can find the card. */
export const maskedInChat = (card: Partial<BusinessCard>) => (field: Contact) =>
  card.isPublicScoped &&
  { mobile: card.isPhonePrivate, email: card.isEmailPrivate, detailAddress: card.isAddressPrivate }[field]

const NIGHT = 'linear-gradient(120deg, #39447b 0%, #5d6ea7 52%, #36447c 100%)'
/** The ink of a face, and what lies below its picture. */
export function faceColours(isDark: boolean) {
  return { color: isDark ? '#fff' : '#333', background: isDark ? NIGHT : '#fff' }
}
