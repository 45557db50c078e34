import { PartnerStanding } from '@/api/account/user'
import { pageUrl } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

const PARTNERS: number[] = [PartnerStanding.internal, PartnerStanding.city, PartnerStanding.promoter]
/** Whether a user is a partner. Only partners have a team. */
export const isPartner = ({ standing }: { standing?: unknown }) => PARTNERS.includes(Number(standing))

export const getPartnerRoleName = (standing?: PartnerStanding | Id | null) =>
  ({ [PartnerStanding.internal]: '内部合伙人', [PartnerStanding.city]: '城市合伙人' })[Number(standing)] ?? '推广达人'

/** How a partner has recruited a user: himself, or through one of his members. Some requests use 0 and 1 for this instead of 1 and 2. */
export const RecruitmentWay = { direct: 1, indirect: 2 } as const
export type RecruitmentWay = (typeof RecruitmentWay)[keyof typeof RecruitmentWay]
export const recruitmentWayOf = (source?: Id): RecruitmentWay =>
  Number(source) === RecruitmentWay.indirect ? RecruitmentWay.indirect : RecruitmentWay.direct

export const memberPageUrl = (userId: Id, userSource?: RecruitmentWay) =>
  pageUrl('/pages_marketing/userDetails/userDetails', { userId, ...(userSource && { userSource }) })
export const memberProfilePageUrl = (userId: Id) => pageUrl('/pages_marketing/identityData/identityDetails', { userId })
