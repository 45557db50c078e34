import { agreementPageUrl } from '@/services/pages/webViewer'

/** The agreements that the user accepts when he opens a shop. */
export const providerAgreements = [
  { name: '服务商入驻协议', url: agreementPageUrl('/settleInService', '服务商入驻协议') },
  { name: '服务商信息发布或出售管理细则', url: agreementPageUrl('/particularsRule', '服务商信息发布或出售管理细则') },
]
export const openAgreement = (url: string) => uni.navigateTo({ url })
