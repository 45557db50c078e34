import { computed, reactive, ref } from 'vue'
import { codeLogin } from '@/api/account/login'
import { addStoreAccountV2, checkAccount } from '@/api/shop/shop'
import type { DepartmentOption, StorePosition } from '@/api/team'
import { useSmsCode } from '@/components/fields/useSmsCode'
import { isIos } from '@/platform/system'
import { fieldProblem, useFormCheck } from '@/utils/pages/useFormCheck'
import { isEmail, isMobileNumber } from '@/utils/text/text'
import { sendOnce } from '@/utils/state/sendOnce'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'

/**
 * Adds a member to the shop. First a code sent to his mobile number proves that the number is his, then his account is opened. `onAdded` is
 * called when the account is open.
 */
export function useNewMember(onAdded: () => void) {
  const accountData = reactive({ name: '', phone: '', authCode: '', email: '' })
  const position = ref<StorePosition>()
  const storeGroup = ref<Pick<DepartmentOption, 'id' | 'groupName'>>()
  /** The message that says why the person with the typed mobile number can't be added to the shop. */
  const reminder = ref('')
  /** The person with the typed mobile number. Undefined until a code sent to this number has proved that the number is his. */
  const liberalData = ref<{ userId: string | number }>()
  const sms = useSmsCode(5)
  const { busy, run } = useBusy()
  const isProven = computed(() => !!liberalData.value)

  /**
   * Empties the form for the next member. The department stays, because several people of the same department are often added in a row.
   */
  function reset() {
    Object.assign(accountData, { name: '', phone: '', authCode: '', email: '' })
    position.value = undefined
    reminder.value = ''
    liberalData.value = undefined
    sms.stop()
    sms.codeId.value = ''
  }

  /**
   * Returns the person with the mobile number `account`. If he can't be added to the shop, the function shows the reason under the field
   * and returns undefined.
   */
  async function check(account: string) {
    reminder.value = ''
    const { code, data, message } = await checkAccount({ account })
    if (code !== 200 && code !== 1005) {
      reminder.value = typeof data === 'string' ? data : message
      return
    }
    accountData.name = data?.userName ?? ''
    return data ?? { userId: '' }
  }
  const sendCode = () =>
    run(async () => {
      const { phone } = accountData
      if (!isMobileNumber(phone)) return toast('请输入正确的手机号!')
      if (!(await check(phone))) return
      await sms.request(phone)
      if (sms.seconds.value) toast(`验证码已发送至${phone}`)
    })

  async function prove() {
    const { phone, authCode } = accountData
    // Signs in as the new member, only to see whether the code from his phone is right. The login in the answer is never stored.
    const { access_token: isRight, error_description } = await codeLogin({
      grant_type: 'sms_code',
      scope: 'all',
      mobile: phone,
      code: authCode,
      id: sms.codeId.value,
      platform: isIos() ? 'Yondrelum_ios_accout' : 'Yondrelum_android_accout',
      inviteCode: '',
    })
    if (!isRight) return toast(error_description || '验证码错误')
    liberalData.value = await check(phone)
    if (isProven.value) accountData.phone = phone // the user may have typed another mobile number while the code was checked
  }
  /** Opens the new member's account. Each new account uses up one of the shop's team account cards. */
  async function create() {
    const { name, email } = accountData
    const member = {
      positionId: position.value?.id ?? -1,
      positionName: position.value?.positionName ?? '',
      userId: liberalData.value!.userId,
      userName: name.trim(),
      storeGroupId: storeGroup.value?.id ?? -1,
      email,
    }
    const answer = await sendOnce('成员账号', () => addStoreAccountV2(member), '成员列表', member.userId)
    if (answer.code !== 200) throw answer
    toast('添加成功')
    reset()
    onAdded()
  }
  const isComplete = useFormCheck(() => {
    const { name, email, phone, authCode } = accountData
    if (isProven.value) {
      if (!name.trim()) return fieldProblem('name', '请输入姓名')
      if (email && !isEmail(email)) return fieldProblem('email', '请输入正确的邮箱地址')
      return
    }
    if (!phone) return fieldProblem('phone', '请输入需要开通的手机号')
    if (!sms.codeId.value) return fieldProblem('authCode', '请获取验证码!')
    if (!authCode) return fieldProblem('authCode', '请输入验证码!')
  }, 'sheet')
  const next = () =>
    run(async () => {
      if ((!isProven.value && reminder.value) || !isComplete()) return
      await (isProven.value ? create() : prove())
    })
  return { accountData, position, storeGroup, reminder, isProven, sms, busy, reset, sendCode, next }
}
