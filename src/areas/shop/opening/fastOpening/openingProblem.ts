import type { CardLabelEntry } from '@/api/card'
import type { ConsultServiceForm } from '@/api/consult'
import { priceProblem } from '@/components/fields/minutePrice'
import { idNumberFault } from '@/utils/text/idNumber'
import { isMobile } from '@/utils/text/text'

export interface ShopForm {
  storeName: string
  mobile: string
  introductionText: string
  currentLabelList: CardLabelEntry[]
  isAgree: boolean
  /** The identity, asked for only while it is not verified. */
  name: string
  reccode: string
}
export type ConsultForm = Omit<ConsultServiceForm, 'executorId' | 'businessStatus'>

function consultProblem({ detailedDescription, categoryId, businessDays, price }: ConsultForm) {
  if (!detailedDescription.trim()) return '服务简介不能为空!'
  if (!categoryId) return '请选择服务分类'
  if (!businessDays.length) return '请至少添加一个工作时段!'
  return priceProblem(price)
}

/** The first thing that keeps a shop from being ordered; empty when nothing does. Without `consult` no consultations are opened. */
export function openingProblem(form: ShopForm, consult: ConsultForm | undefined, verified: boolean) {
  if (!form.storeName.trim()) return '请输入Drelby小店名称'
  if (!form.mobile.trim()) return '请输入联系电话'
  if (!isMobile(form.mobile.trim())) return '请输入正确的手机号!'
  if (!form.introductionText.trim()) return '请输入您的简介'
  if (!form.currentLabelList.length) return '请选择行业标签'
  const problem = consult && consultProblem(consult)
  if (problem) return problem
  if (!form.isAgree) return '请阅读并签署《服务商入驻协议》《服务商信息发布或出售管理细则》'
  if (verified) return ''
  if (!form.name.trim() || !form.reccode.trim()) return '请输入实名认证信息'
  return idNumberFault(form.reccode.trim())
}
