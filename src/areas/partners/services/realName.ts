import type { RealNameForm } from '@/api/partners/programme'
import { fieldProblem } from '@/utils/pages/useFormCheck'
import { isIdNumber } from '@/utils/text/idNumber'
import { isEmail, isMobileNumber, isPersonName } from '@/utils/text/text'

export const createEmptyRealNameForm = (): RealNameForm => ({
  realNameType: 1,
  userName: '',
  idCardNumber: '',
  mobileNumber: '',
  emailAddress: '',
})

/** Returns the first mistake in a name or an ID number; undefined if both are right. */
export function findNameProblem(name: string, idNumber: string) {
  if (!name) return fieldProblem('personName', '请输入姓名')
  if (!isPersonName(name)) return fieldProblem('personName', '请输入正确的姓名')
  if (!idNumber) return fieldProblem('idNumber', '请输入身份证号码')
  if (!isIdNumber(idNumber)) return fieldProblem('idNumber', '请输入正确的身份证号码')
}

/**
 * Returns the first mistake in the form; undefined if there is none. For a `verified` user, name and ID number aren't checked, because the
 * form doesn't ask for them.
 */
export function findRealNameFormProblem(form: RealNameForm, verified = false) {
  const { userName, idCardNumber, mobileNumber, emailAddress } = form
  const mistakeInName = verified ? undefined : findNameProblem(userName, idCardNumber)
  if (mistakeInName) return mistakeInName
  if (!mobileNumber) return fieldProblem('mobile', '请输入手机号')
  if (!isMobileNumber(mobileNumber)) return fieldProblem('mobile', '请输入正确的手机号码')
  if (!emailAddress) return fieldProblem('mail', '请输入邮箱')
  if (!isEmail(emailAddress)) return fieldProblem('mail', '请输入正确的邮箱地址')
}
