import { AnsweringHours, type ConsultServiceForm } from '@/api/consult'
import { findMinutePriceProblem } from '@/components/fields/minutePrice'
import { fieldProblem } from '@/utils/pages/useFormCheck'

export const createEmptyService = (): ConsultServiceForm => ({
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
export function findServiceProblem({ detailedDescription, executorId, businessDays, price }: ConsultServiceForm) {
  const text = detailedDescription.trim()
  if (!text) return fieldProblem('description', '服务简介不能为空!')
  if (text.length < 30) return fieldProblem('description', '服务简介最少输入30个字')
  if (!executorId) return fieldProblem('executor', '服务商不能为空')
  if (!businessDays.length) return fieldProblem('times', '请至少添加一个工作时段!')
  return fieldProblem('price', findMinutePriceProblem(price))
}
