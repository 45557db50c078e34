import type { RealNameForm } from '@/api/partnerProgramme'
import { isIdNumber } from '@/utils/text/idNumber'
import { isEmail, isMobile, isPersonName } from '@/utils/text/text'

export const emptyRealName = (): RealNameForm => ({
  realNameType: 1,
  userName: '',
  idCardNumber: '',
  mobileNumber: '',
  emailAddress: '',
})

/** What is wrong with somebody's name or ID number, or nothing. */
export function nameProblem(name: string, idNumber: string) {
  if (!name) return '请输入姓名'
  if (!isPersonName(name)) return '请输入正确的姓名'
  if (!idNumber) return '请输入身份证号码'
  return isIdNumber(idNumber) ? undefined : '请输入正确的身份证号码'
}

/** What the user has to mend first, or nothing. Name and number of who is `verified` are known. */
export function realNameProblem(form: RealNameForm, verified = false) {
  const { userName, idCardNumber, mobileNumber, emailAddress } = form
  const checks: [wrong: boolean, text: string][] = [
    [!mobileNumber, '请输入手机号'],
    [!isMobile(mobileNumber), '请输入正确的手机号码'],
    [!emailAddress, '请输入邮箱'],
    [!isEmail(emailAddress), '请输入正确的邮箱地址'],
  ]
  return (verified ? undefined : nameProblem(userName, idCardNumber)) ?? checks.find(([wrong]) => wrong)?.[1]
}
