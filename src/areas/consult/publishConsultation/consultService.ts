import { AnsweringHours, type ConsultServiceForm } from '@/api/consult'
import { priceProblem } from '@/components/fields/minutePrice'
import { problem } from '@/utils/pages/useProblems'

export const emptyService = (): ConsultServiceForm => ({
  detailedDescription: '',
  categoryId: '',
  categoryName: '',
  executorId: '',
  userName: '',
  price: 1,
  businessStatus: AnsweringHours.always,
  businessDays: [],
  publishAddress: '',
  publishLongitude: '',
  publishLatitude: '',
})

/** Returns the first problem that prevents a consultation service from being published, if there is one. */
export function serviceProblem({ detailedDescription, executorId, businessDays, price }: ConsultServiceForm) {
  const text = detailedDescription.trim()
  if (!text) return problem('description', '服务简介不能为空!')
  if (text.length < 30) return problem('description', '服务简介最少输入30个字')
  if (!executorId) return problem('executor', '服务商不能为空')
  if (!businessDays.length) return problem('times', '请至少添加一个工作时段!')
  return problem('price', priceProblem(price))
}
