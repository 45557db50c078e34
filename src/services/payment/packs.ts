import { AiQuotaType } from '@/api/writing/packUses'
import { isIos } from '@/platform/system'
import type { Routes } from '@/routes'
import { useStore } from '@/store'

interface UsesPack {
  type: AiQuotaType
  name: string
  /** The points that one use of the AI costs. */
  price: number
  buyTo: keyof Routes
}

/** The packs that the user can buy. Each pack contains a number of uses of an AI service. He can also exchange points for single uses. */
export const USAGE_PACKS = {
  essay: {
    type: AiQuotaType.essays,
    name: 'AI申论90分提级包',
    price: 50,
    buyTo: '/pages_adhibition/buyEssayDetail/buyEssayDetail',
  },
  briefcase: {
    type: AiQuotaType.documents,
    name: 'AI公文包',
    price: 99,
    buyTo: '/pages_adhibition/buyBriefcase/buyBriefcase',
  },
} as const satisfies Record<string, UsesPack>
export type UsagePackName = keyof typeof USAGE_PACKS

/** Whether the app may sell this pack: on iPhones, the platform can forbid the essay pack. */
export const isUsagePackForSale = (pack: UsagePackName) => {
  const entry = useStore().auditSwitch.find(({ text }) => text === 'IOS')
  return pack !== 'essay' || !isIos() || !entry || Number(entry.values ?? entry.value) === 1
}
