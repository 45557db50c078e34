import type { BusinessCard } from '@/api/card'

/**
 * The layout of the front of a business card. `names` and `contacts` say at which side the texts stand; their icons stand closer to the
 * edge.
 */
export interface CardLayout {
  /** The avatar fills the left part of the business card. */
  portrait?: boolean
  /** The width of the avatar divided by its height. */
  ratio: number
  names: 'left' | 'right'
  contacts: 'left' | 'right'
  /** The business card has a thin line around it, and the avatar is a square instead of a circle. */
  framed?: boolean
  /** The classes that place the button for the QR code. */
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
/**
 * Returns the phone number, e-mail address and postal address of a business card's owner. If `isMasked` returns true for one of them, only
 * its beginning is shown.
 */
export const getContactLines = (card: Partial<BusinessCard>, isMasked: (field: Contact) => unknown) =>
  CONTACTS.map(([field, icon, shown, hidden]) => {
    const text = card[field] ?? ''
    return { field, icon, text: text && isMasked(field) ? text.slice(0, shown) + '*'.repeat(hidden) : text }
  })

/**
 * For a business card in a chat: returns a function that tells whether the phone number, e-mail address or postal address is partly hidden.
 * The owner has a setting for each of them, which only counts if strangers can find his card.
 */
export const createMaskedFieldCheck = (card: Partial<BusinessCard>) => (field: Contact) =>
  card.isPublicScoped &&
  { mobile: card.isPhonePrivate, email: card.isEmailPrivate, detailAddress: card.isAddressPrivate }[field]

const NIGHT = 'linear-gradient(120deg, #39447b 0%, #5d6ea7 52%, #36447c 100%)'
/** Returns the colour of the texts on a business card, and the background behind its picture. */
export function getCardColours(isDark: boolean) {
  return { color: isDark ? '#fff' : '#333', background: isDark ? NIGHT : '#fff' }
}
