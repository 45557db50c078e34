import { env } from '@/env'

/** A section of the text about what a partner must do and what he earns. */
export interface TermsSection {
  heading: string
  points: string[]
}

const city: TermsSection[] = [
  {
    heading: '1.合伙人需要满足如下条件',
    points: [
      '第一，认同Yondrel“Yondrel，省事更省心”价值观。',
      '第二，需要有1名以上专职工作人员，并取得业务培训合格证。',
      '第三，需要达到推广新粉、邀请专业人士开发一键成文产品与专业服务服务产品、代理一键成文产品专业服务服务产品等业绩要求。',
    ],
  },
  {
    heading: '2.合伙人核心优势。',
    points: [
      '第一，推广新粉消费积分。V1-V5级合伙人分别获得销售收益总额1.5%、1.6%、1.7%、1.8%、2%的积分。',
      '第二，邀请专业人士开发一键成文产品、专业服务服务产品积分。V1-V5级合伙人分别获得销售收益总额2.5%、2.6%、2.7%、2.8%、3%的积分。',
      '第三，合伙人专项培训、海报设计、会议场景等支持。',
    ],
  },
]
const channel: TermsSection = {
  heading: '3.城市合伙人渠道归口管理',
  points: [`Yondrel平台的城市合伙人管理，委托授权给${env.PARTNER_FIRM}负责。`],
}
const consultant: TermsSection[] = [
  {
    heading: '销售顾问申请条件：',
    points: ['第一，同意将个人业绩归属到所属城市合伙人。', '第二，同意归口至所属城市合伙人进行统一管理。'],
  },
  {
    heading: '2.销售顾问核心优势：',
    points: [
      '第一，推广业绩可按比例转换为佣金提成。',
      '第二，可引入第三方与平台共同研发专业服务产品。',
      '第三，可与所属的城市合伙人协商获得更高的佣金比例。',
    ],
  },
  {
    heading: '3.推广佣金如何计算：',
    points: [
      '第一，爆品类佣金：推广新粉，根据新粉在平台购买VIP会员、积分、AI申论90分、萌宝预测、品源课程等的消费总额，获得消费总额一定比例的佣金（默认为50%）。',
      '第二，消费类佣金：邀请专业人士入驻平台，根据专业人士出售一键成文产品的收益总额，获得收益总额一定比例的佣金（默认为1.5%）。',
      '第三，执业类佣金：将第三方产品引入平台，提成比例由第三方确定。',
      '注：城市合伙人可以对销售顾问的佣金比例进行动态的调整;',
      '#推荐链上有城市合伙人默认归属到该城市合伙人团队，没有则归属到总代。',
    ],
  },
]

/**
 * Returns the text about the duties and the income of a city partner or a sales consultant. `code` is the role that the user already has.
 */
export const getPartnerTerms = (isCity: boolean, code: string) =>
  isCity ? [...city, ...(code === 'D002' && env.PARTNER_FIRM ? [channel] : [])] : consultant
