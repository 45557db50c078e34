import { PartnerStanding } from '@/api/account/user'
import type { EquityConfig } from '@/api/partners/programme'
import type { PartnerRole } from './marketingCentrePageUrls'

type Rate = keyof EquityConfig & `acommission${number}`
export interface RoleRight {
  name: string
  text?: string
  rate: Rate
}

const direct = (rate: Rate): RoleRight => ({
  name: '直接推荐佣金',
  text: '邀请的新会员直接与您永久绑定；身份有效期内，由您独享其高额消费佣金。',
  rate,
})
const indirect = (rate: Rate): RoleRight => ({ name: '间接推荐佣金', rate })
const ownCode = (rate: Rate): RoleRight => ({
  name: '独占推广码佣金',
  text: '消费者下单时填写推广码的，推广码的主人优先，并独享佣金。',
  rate,
})
const teamLeaderRights: RoleRight[] = [
  direct('acommission2'),
  indirect('acommission1'),
  ownCode('acommission4'),
  { name: '组建推广达人团队，赚取团队收益', rate: 'acommission3' },
]

/**
 * The name and the rights of each role. The platform sends the commission rates of all roles in the same fields, but the same field can
 * mean another commission for another role.
 */
export const partnerRoles: Record<PartnerRole, { name: string; rights: RoleRight[] }> = {
  [PartnerStanding.internal]: { name: '内部合伙人', rights: teamLeaderRights },
  [PartnerStanding.city]: { name: '城市合伙人', rights: teamLeaderRights },
  [PartnerStanding.promoter]: {
    name: '推广达人',
    rights: [direct('acommission1'), indirect('acommission2'), ownCode('acommission3')],
  },
}

/** Returns the rate in per cent; an empty text when it is missing or 0. */
export const formatCommissionRate = (config: EquityConfig | undefined, rate: Rate) => {
  const value = Number(config?.[rate])
  return value ? `${config![rate]}%` : ''
}
