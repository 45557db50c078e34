import type { CardLabelEntry } from '@/api/card'
import type { ConsultServiceForm } from '@/api/consult'
import { findMinutePriceProblem } from '@/components/fields/minutePrice'
import { fieldProblem } from '@/utils/pages/useFormCheck'
import { findIdNumberFault } from '@/utils/text/idNumber'
import { isMobileNumber } from '@/utils/text/text'

export interface ShopForm {
  storeName: string
  mobile: string
  introductionText: string
  currentLabelList: CardLabelEntry[]
  /**
   * The user's real name; `reccode` is the number of his identity card. The form has these two fields only until the platform has verified
   * his identity.
   */
  name: string
  reccode: string
}
export type ConsultForm = Omit<ConsultServiceForm, 'executorId' | 'businessStatus'>

function consultProblem({ detailedDescription, categoryId, businessDays, price }: ConsultForm) {
  if (!detailedDescription.trim()) return fieldProblem('description', '服务简介不能为空!')
  if (!categoryId) return fieldProblem('category', '请选择服务分类')
  if (!businessDays.length) return fieldProblem('times', '请至少添加一个工作时段!')
  return fieldProblem('price', findMinutePriceProblem(price))
}

/**
 * Returns the first problem that keeps the user from ordering the shop, or undefined. `consult` is undefined when he opens no consultation
 * service with the shop.
 */
export function findShopOpeningProblem(
  form: ShopForm,
  consult: ConsultForm | undefined,
  verified: boolean,
  agreed: boolean,
) {
  if (!form.storeName.trim()) return fieldProblem('name', '请输入Drelby小店名称')
  if (!form.mobile.trim()) return fieldProblem('mobile', '请输入联系电话')
  if (!isMobileNumber(form.mobile.trim())) return fieldProblem('mobile', '请输入正确的手机号!')
  if (!form.introductionText.trim()) return fieldProblem('introduction', '请输入您的简介')
  if (!form.currentLabelList.length) return fieldProblem('labels', '请选择行业标签')
  const consultFault = consult && consultProblem(consult)
  if (consultFault) return consultFault
  if (!agreed) return fieldProblem('agreement', '请阅读并签署《服务商入驻协议》《服务商信息发布或出售管理细则》')
  if (verified) return
  if (!form.name.trim()) return fieldProblem('realName', '请输入实名认证信息')
  if (!form.reccode.trim()) return fieldProblem('idNumber', '请输入实名认证信息')
  return fieldProblem('idNumber', findIdNumberFault(form.reccode.trim()))
}
