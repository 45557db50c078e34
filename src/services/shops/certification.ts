import { reactive } from 'vue'
import { AuthenticationStatus, EnterpriseStatus } from '@/api/account/user'
import { type MerchantCertification, myMerchantEnterprise } from '@/api/shop/shop'
import { confirm } from '@/utils/pages/confirm'
import { pageUrl } from '@/utils/pages/page'
import { silent } from '@/utils/calls/request'

export const certify = (who: 'person' | 'company') =>
  uni.navigateTo({
    url:
      who === 'person'
        ? pageUrl('/pages_first_one/realNameVerification/realNameVerification')
        : pageUrl('/pages_first_one/enterpriseCertification/enterpriseCertification'),
  })

const toCompany = {
  open: '开通企业类型的Drelby小店需要企业认证，请完成认证后再申请！',
  upgrade: '开通企业类型的Drelby小店需要企业认证，请完成后再申请！',
}

/** What the user is certified for. A shop needs a certified person; its editions 3 and 4 a certified company too. */
export function useCertification(purpose: keyof typeof toCompany) {
  const certification = reactive<MerchantCertification>({
    authenticationStatus: AuthenticationStatus.none,
    enterpriseAuthenticationStatus: EnterpriseStatus.none,
  })

  /** A failure leaves what is known. */
  async function load() {
    const answer = await myMerchantEnterprise(undefined, silent).catch(() => undefined)
    if (answer?.code === 200 && answer.data) Object.assign(certification, answer.data)
  }

  async function lead(who: 'person' | 'company', message: string) {
    if (await confirm({ title: '提示', message, confirmTxt: '去认证' })) certify(who)
    return false
  }
  /** Whether an edition can be bought; if not yet, it says why and leads to what is missing. */
  async function mayBuy(storeVersion: number) {
    const { authenticationStatus: person, enterpriseAuthenticationStatus: company } = certification
    if (person !== AuthenticationStatus.verified) return lead('person', '开通Drelby小店需要实名认证，请完成后再开通！')
    if (storeVersion < 3 || company === EnterpriseStatus.certified) return true
    if (company !== EnterpriseStatus.inReview) return lead('company', toCompany[purpose])
    const message = '您申请的企业认证正在审核中，审核结果将会以短信的方式通知您！'
    await confirm({ title: '提示', message, showCancel: false, confirmTxt: '知道了' })
    return false
  }
  return { certification, load, mayBuy }
}
