import { reactive } from 'vue'
import { AuthenticationStatus, EnterpriseStatus } from '@/api/account/user'
import { type MerchantCertification, myMerchantEnterprise } from '@/api/shop/shop'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { confirm } from '@/utils/pages/confirm'
import { pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { accepted, inBackground } from '@/utils/calls/request'
import { tellUser } from '@/utils/state/toast'

export const openCertification = (who: 'person' | 'company') =>
  uni.navigateTo({
    url:
      who === 'person'
        ? pageUrl('/pages_first_one/realNameVerification/realNameVerification')
        : pageUrl('/pages_first_one/enterpriseCertification/enterpriseCertification'),
  })

const companyMessages = {
  open: '开通企业类型的Drelby小店需要企业认证，请完成认证后再申请！',
  upgrade: '开通企业类型的Drelby小店需要企业认证，请完成后再申请！',
}

/**
 * Loads whether the user has proved his identity, and whether his company is certified. To open a shop, he must have proved his identity.
 * The shop editions 3 and 4 also need a certified company.
 */
export function useCertification(purpose: keyof typeof companyMessages) {
  const certification = reactive<MerchantCertification>({
    authenticationStatus: AuthenticationStatus.none,
    enterpriseAuthenticationStatus: EnterpriseStatus.none,
  })

  const request = async (flags?: typeof inBackground) =>
    Object.assign(certification, await accepted(myMerchantEnterprise(undefined, flags)))
  /** Loads the certification. When that fails, the previous values stay. */
  const load = () => request(inBackground).catch(ignoreFailure)

  async function offerToCertify(who: 'person' | 'company', message: string) {
    if (await confirm({ title: '提示', message, confirmTxt: '去认证' })) openCertification(who)
    return false
  }
  /**
   * Whether the user may buy this edition of the shop, and is still on the page. If he may not, he reads why and can open the page for the
   * missing certification.
   */
  async function mayBuy(storeVersion: number) {
    const isCertified = () =>
      certification.authenticationStatus === AuthenticationStatus.verified &&
      (storeVersion < 3 || certification.enterpriseAuthenticationStatus === EnterpriseStatus.certified)
    const isHere = rememberCurrentPage()
    // asks the platform again before refusing, because the user may have been certified since, or loading may have failed
    if (!isCertified() && !(await request().catch(tellUser))) return false
    if (!isHere()) return false
    if (isCertified()) return true
    if (certification.authenticationStatus !== AuthenticationStatus.verified)
      return offerToCertify('person', '开通Drelby小店需要实名认证，请完成后再开通！')
    if (certification.enterpriseAuthenticationStatus !== EnterpriseStatus.inReview)
      return offerToCertify('company', companyMessages[purpose])
    const message = '您申请的企业认证正在审核中，审核结果将会以短信的方式通知您！'
    await confirm({ title: '提示', message, showCancel: false, confirmTxt: '知道了' })
    return false
  }
  return { certification, load, mayBuy }
}
