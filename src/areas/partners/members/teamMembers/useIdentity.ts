import { computed, ref, watch } from 'vue'
import {
  type ClassPremiumInfo,
  type CommissionGradeRow,
  type MemberIdentityInfo,
  type SalesGrade,
  type SetIdentityRequest,
  type StatusLevelInfo,
  addRealnameForOther,
  getClassPremium,
  getFansInfo,
  getSalesGradeType,
  setUserldentity,
} from '@/api/partners/members'
import type { DistrictChoice } from '@/api/partners/programme'
import type { CitySlot } from '@/areas/partners/components/CitySlots/citySlot'
import { findNameProblem } from '@/areas/partners/services/realName'
import { isEmail, isMobileNumber } from '@/utils/text/text'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser, toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { CITY_PARTNER_CODES, CONSULTANT_CODES } from '@/areas/partners/services/identityCodes'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { findCommissionRateProblem } from './identityRules'
import { useCityPartnerCode } from './useParentCode'

/** The roles of consultants, with their codes. The role of a consultant can't be changed. */
const CONSULTANT_ROLES: Record<number, string> = { 3: 'D003', 9: 'G004' }

/**
 * Makes a member a city partner, or the consultant of a city partner.
 * @param info The member.
 * @param me The signed-in user.
 */
export function useRoleChange(info: MemberIdentityInfo, me: StatusLevelInfo, close: () => void) {
  const userId = info.id
  const verified = ref(!!Number(info.authenticationStatus))
  /**
   * The person who enters the name of a member whose real name has not been checked: the member himself, or the signed-in user for him.
   */
  const standingTip = ref<'himself' | 'forHim'>('himself')
  const name = ref('')
  const idNumber = ref('')

  const fixed = CONSULTANT_ROLES[Number(info.standing)]
  const standingCode = ref(fixed ?? '')
  const isCity = computed(() => CITY_PARTNER_CODES.includes(standingCode.value))
  const isConsultant = computed(() => CONSULTANT_CODES.includes(standingCode.value))

  // --- the fields for a city partner ---
  const addrList = ref<CitySlot[]>([{}])
  const mail = ref(info.mail ?? '')
  const mobile = ref(info.mobile ?? '')

  // --- the fields for a consultant ---
  const isUserCityPartner = CITY_PARTNER_CODES.includes(me.standingCode ?? '')
  const systemDefault = ref(true)
  const levelList = ref<SalesGrade[]>([])
  const grade = ref<SalesGrade>()
  const parent = useCityPartnerCode(fixed ? (info.puserCode ?? '') : '', () => {
    systemDefault.value = true
    grade.value = undefined
  })
  const userCode = () => (isUserCityPartner ? (me.userCode ?? '') : parent.text.value.trim())

  const premium = ref<ClassPremiumInfo>()
  const teamGradeList = ref<CommissionGradeRow[]>([])
  const currentTeamGradeList = computed(() => premium.value?.currentTeamGradeList ?? [])
  const startRates = trackLatestRequest()
  async function loadRates() {
    const isLatest = startRates()
    teamGradeList.value = [] // removes the commission rates of the grade that was selected before
    if (!grade.value || !(isUserCityPartner || parent.isRight())) return
    const answer = await getClassPremium({
      grade: grade.value.sort,
      code: me.standingCode ?? '',
      userCode: userCode(),
      userId,
    }).catch((failure: unknown) => failure as { code: number; data?: null })
    if (!isLatest()) return
    if (answer.code !== 200) {
      grade.value = undefined // removes the selected grade, so that the user can select it again to repeat the request
      return tellUser(answer)
    }
    if (!answer.data) return
    premium.value = answer.data
    const rows = answer.data.userGradeList ?? answer.data.teamGradeList ?? []
    teamGradeList.value = rows.map(row => ({ ...row }))
  }
  watch([grade, parent.isRight], loadRates)
  watch(systemDefault, isDefault => {
    if (!isDefault && info.grade) grade.value ??= levelList.value[Number(info.grade) - 1]
  })
  getSalesGradeType().then(answer => {
    if (answer.code === 200) levelList.value = answer.data ?? []
    else tellUser(answer)
  }, tellUser)

  function changeScale(index: number) {
    const cap = currentTeamGradeList.value[index]?.commissionAmount
    const row = teamGradeList.value[index]
    if (!row || cap === undefined || !(Number(row.commissionAmount) > Number(cap))) return
    toast(`最大值为${cap}%`)
    row.commissionAmount = cap
  }

  // --- sending the form ---
  function cityBody() {
    const problem =
      (!addrList.value[0]?.text && '请选择至少一个地区') ||
      (mail.value && !isEmail(mail.value) && '请输入正确的电子邮箱') ||
      (!mobile.value && '请输入手机号码') ||
      (!isMobileNumber(mobile.value) && '请输入正确的手机号码')
    if (problem) return void toast(problem)
    const district = addrList.value.filter((slot): slot is DistrictChoice => !!slot.text)
    return { district, emailAddress: mail.value, mobilePhoneNumber: mobile.value }
  }
  async function consultantBody() {
    if (![...CITY_PARTNER_CODES, ...CONSULTANT_CODES].includes(me.standingCode ?? '')) {
      if (!parent.text.value.trim()) return void toast('请填写城市合伙人编码')
      await parent.settle()
      if (!parent.isRight()) return void toast('请确认城市合伙人编码正确')
    }
    if (systemDefault.value) return { userCode: userCode(), list: [] }
    const problem = findCommissionRateProblem(teamGradeList.value, currentTeamGradeList.value)
    if (problem) return void toast(problem)
    const gradeCode = grade.value!.values
    return {
      userCode: userCode(),
      list: teamGradeList.value.map(({ commissionAmount, saleBusinessType }) => ({
        commissionAmount,
        gradeCode,
        saleBusinessType,
        saleConsultantUserId: userId,
      })),
    }
  }
  async function addRealnameFun() {
    const problem = findNameProblem(name.value, idNumber.value)
    if (problem) return void toast(problem.text)
    const answer = await withLoadingCover(() =>
      addRealnameForOther({ cardName: name.value, idNumber: idNumber.value, realnameType: 1, userId }),
    ).catch(async (failure: unknown) => {
      // The answer may be lost although the platform has verified the name. So the member's record is loaded to find out.
      const member = await getFansInfo({ userId }).catch(ignoreFailure)
      verified.value = !!Number(member?.data?.authenticationStatus)
      throw failure
    })
    if (answer.code !== 200) throw answer
    verified.value = true
  }

  const { busy, run } = useBusy()
  const verifyEdit = () =>
    run(async () => {
      if (!verified.value && standingTip.value === 'himself') return close()
      if (!standingCode.value) return void toast('请选择身份')
      const body = isCity.value ? cityBody() : await consultantBody()
      if (!body) return
      if (!verified.value) await addRealnameFun()
      if (!verified.value) return
      const answer = await withLoadingCover(() =>
        setUserldentity({ ...body, saleConsultantUserId: userId } as SetIdentityRequest),
      )
      if (answer.code !== 200) throw answer
      toast('操作成功')
      close()
    })

  return {
    verified,
    standingTip,
    name,
    idNumber,
    fixed,
    standingCode,
    isCity,
    isConsultant,
    addrList,
    mail,
    mobile,
    isUserCityPartner,
    systemDefault,
    levelList,
    grade,
    parent,
    premium,
    teamGradeList,
    currentTeamGradeList,
    changeScale,
    busy,
    verifyEdit,
  }
}
