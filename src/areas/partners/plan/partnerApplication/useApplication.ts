import { onShow } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { yxUserInfo } from '@/api/account/user'
import { partnershipApplication } from '@/api/partners/commissions'
import type { DistrictChoice } from '@/api/partners/programme'
import type { CitySlot } from '@/areas/partners/components/CitySlots/citySlot'
import { useFormFields } from '@/services/pages/useFormFields'
import { useStore } from '@/store'
import { confirm } from '@/utils/pages/confirm'
import { openPage, pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { fieldProblem, useFormCheck } from '@/utils/pages/useFormCheck'
import { accepted, inBackground } from '@/utils/calls/request'
import { isMobileNumber, isStrictEmail } from '@/utils/text/text'
import { storedUser } from '@/utils/calls/token'
import { sendOnce } from '@/utils/state/sendOnce'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { CITY_PARTNER_CODES } from '@/areas/partners/services/identityCodes'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { writeStorage } from '@/platform/phoneStorage'

/** Sends an application as city partner or as sales consultant. If the user is already a city partner, he applies for more cities. */
export function usePartnerApplication(code: string) {
  const isCityPartner = CITY_PARTNER_CODES.includes(code)
  const identity = ref<'city' | 'consultant' | undefined>(isCityPartner ? 'city' : undefined)
  const title = computed(() => {
    if (isCityPartner) return '新增城市'
    return identity.value ? { city: '申请成为城市合伙人', consultant: '申请成为销售顾问' }[identity.value] : '申请'
  })

  const { form, fill, accept } = useFormFields({
    begin: { mobile: '', mail: '', slots: [{}] as CitySlot[] },
    draft: 'partnerApplication',
  })
  const fillMobile = () => fill({ mobile: storedUser().mobile ?? '' })
  fillMobile()
  onShow(fillMobile)

  /** Only a user who is already a promoter may apply. Other users are sent to the page where they can become promoters. */
  async function checkActivation() {
    const isHere = rememberCurrentPage()
    const { userId } = storedUser()
    const answer = await yxUserInfo(undefined, inBackground).catch(ignoreFailure)
    if (answer?.code !== 200 || !answer.data || userId !== storedUser().userId) return
    writeStorage('userinfo', JSON.stringify(answer.data))
    useStore().setDropMessage(answer.data.messageNum ?? 0)
    fillMobile()
    if (answer.data.partner) return
    toast('您尚未激活，将前往激活', { mask: true })
    setTimeout(() => {
      if (isHere()) openPage(pageUrl('/pages_draw/extend/extend'))
    }, 1500)
  }
  checkActivation()

  const { busy, run } = useBusy()
  const isCity = computed(() => identity.value === 'city')
  const district = computed(() => form.value.slots.filter((slot): slot is DistrictChoice => !!slot.text))
  const isComplete = useFormCheck(() => {
    const { mobile, mail } = form.value
    if (!isMobileNumber(mobile)) return fieldProblem('mobile', '请输入正确的手机号!')
    if (mail && !isStrictEmail(mail)) return fieldProblem('mail', '请输入正确电子邮箱!')
    if (isCity.value && !district.value.length) return fieldProblem('cities', '最少添加1个地区!')
  })
  const submit = () =>
    run(async () => {
      if (!isComplete()) return
      const { mobile: mobilePhoneNumber, mail: emailAddress } = form.value
      const isHere = rememberCurrentPage()
      const request = { emailAddress, mobilePhoneNumber, ...(isCity.value && { district: district.value }) }
      await accepted(sendOnce('合伙人申请', () => withLoadingCover(() => partnershipApplication(request)), '我的申请'))
      accept()
      if (!isHere()) return
      await confirm({ title: '提示', message: '提交申请成功,等待后台审核', showCancel: false })
      uni.redirectTo({
        url: pageUrl(isCity.value ? '/pages_draw/onMyApply/onMyApply' : '/pages_draw/partnerProject/partnerProject'),
      })
    })
  return { identity, title, form, busy, submit }
}
