import type { PackSpecification } from '@/api/shopping/platformOrder'
import { sumYuan } from '@/utils/text/money'

/** The postage for the membership card, in yuan. */
export const MEMBERSHIP_CARD_POSTAGE = 10

/** The membership plans as the page shows them until the platform has answered. The platform's product code of a plan contains `code`. */
const plans = [
  { code: 'vip.month1', title: '活动推广价', date: '1个月', price: 25 },
  { code: 'vip.quarter1', title: '活动推广价', date: '3个月', price: 68 },
  { code: 'vip.year1', title: '性价比最高', date: '1年', price: 199 },
]
/** A membership plan. A plan without an `id` is not on sale. */
export type MembershipPlan = (typeof plans)[number] & Partial<PackSpecification>

export const toMembershipPlans = (specifications?: PackSpecification[] | null): MembershipPlan[] =>
  plans.map(plan => {
    const sold = specifications?.filter(({ productCode }) => productCode?.includes(plan.code)).pop()
    return { ...plan, ...sold }
  })

export const calculateMembershipPrice = ({ price }: { price: number }, mailed: boolean) =>
  sumYuan([price, mailed ? MEMBERSHIP_CARD_POSTAGE : 0])

/**
 * Whether a picture shows the membership card of a plan. The file names of a plan's icon and of its card share three letters: "jin.png" and
 * "ljin.png".
 */
export const isPictureOfPlanCard = (picture: string, { iconImg }: MembershipPlan) => {
  const key = iconImg?.split('/').pop()!.slice(0, 3)
  return !!key && picture.split('/').pop()!.slice(1, 4) === key
}
