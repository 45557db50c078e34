// The members of each shop.
import type { StoreAccount } from '@/api/shop/shop'
import type { Id } from '@/utils/text/id'
import { portraitOf } from '../accounts'
import { ago } from '../clock'
import type { Person } from '../shopping/catalogue'
import { lawShopMembers } from '../shopping/professionals'
import { createSandboxData } from '../sandboxData'

/** A member of a shop. `since` is the time when he joined the shop. */
export type Member = StoreAccount & { groupId?: Id; since: string }
export const createStaffMember = (
  { userId, name, position }: Pick<Person, 'userId' | 'name' | 'position'>,
  index: number,
): Member => ({
  userId,
  nickName: name,
  mobile: `1371000${userId}`,
  headImg: portraitOf(userId),
  positionName: position || undefined,
  orderNum: 0,
  shopkeeper: 0,
  status: index === 2 ? 23 : 1,
  endTime: ago(-30 - index * 9).slice(0, 10),
  since: ago(200 - index * 5).slice(0, 16),
})
/** The keys are the ids of the shops. `members` leaves out the owner. `cards` is how many more members the shop can add. */
export const staff = createSandboxData<{
  members: Record<string, Member[]>
  cards: Record<string, number>
}>(() => ({ members: { 301: lawShopMembers().map(createStaffMember) }, cards: { 301: 2 } }))
