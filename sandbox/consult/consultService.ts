// A professional's own consultation service: publishing, selling and sharing it
import { getDefaultTimeSlots } from '@/components/fields/serviceTimes'
import { sameId, type Id } from '@/utils/text/id'
import dayjs from 'dayjs'
import { selectConsultServiceStatus } from '@/api/calls/call'
import { myConsultServiceStaus, shareConsultCard2, shareConsultPlacard2 } from '@/api/card'
import * as calls from '@/api/consult'
import type { ProductId } from '@/api/shop/product'
import { answer, requireFound, Refusal, type RequestSender } from '../answers'
import { personOf } from '../shopping/catalogue'
import { consultServices } from './consultCards'
import { stopConsulting } from './consultRefunds'
import { PLATFORM_CARD_PRODUCT_ID } from '../shopping/professionals'
import { activeOrSuspendedWorkplaceOf, workplaceOf } from '../shop/workplaces'
import { now } from '../clock'
import { positionOfCity, regionsAt } from '../home/cities'

const hasService = (userId: unknown) => !!personOf(userId)?.perMinute
const serviceId = (userId: unknown) => PLATFORM_CARD_PRODUCT_ID + Number(userId)

answer(calls.queryStoreAndConsultService, (_, { user }) => ({
  consultService: hasService(user.userId),
  hasStore: !!workplaceOf(user.userId),
  storeId: workplaceOf(user.userId)?.storeId,
}))
answer(myConsultServiceStaus, (_, { user }) => [
  { title: '创建名片', remark: '让客户认识您', status: user.hasBusinessCard, bizType: 'BUSINESSCARD' },
  {
    title: '开通小店',
    remark: '咨询收益进入小店账户',
    status: !!activeOrSuspendedWorkplaceOf(user.userId),
    bizType: 'STORE',
  },
  { title: '发布咨询服务', remark: '设置价格与服务时间', status: hasService(user.userId), bizType: 'CONSULT' },
])

/** Returns the signed-in user's own consultation service. A request for another user's service is refused. */
const ownService = ({ productId }: ProductId, { user: { userId } }: RequestSender) =>
  requireFound(hasService(userId) && sameId(productId, serviceId(userId)) && consultServices.of[userId], '服务不存在')
answer(calls.consultancyOnSale, (service, caller) => {
  ownService(service, caller).closed = false
})
answer(calls.consultancyOffSale, (service, caller) => {
  ownService(service, caller)
  stopConsulting(caller.user.userId)
})

// --- publishing a consultation service ---
/**
 * Returns the form with which a professional has published his service. Sample services have no such form, so an example is returned for
 * them.
 */
function formOf(userId: Id): calls.ConsultServiceForm {
  const { name = '', about = '', field, city = '', perMinute = 1 } = personOf(userId) ?? {}
  const { form, onlyInTime = false } = consultServices.of[userId] ?? {}
  if (form) return form
  const [publishLatitude, publishLongitude] = positionOfCity(city)
  const dayOfWeeks = onlyInTime ? [1, 2, 3, 4, 5] : [1, 2, 3, 4, 5, 6, 7]
  return {
    detailedDescription: `${about}擅长把问题拆开来讲，先听您说，再给出可以马上照做的建议，通话后附上一页要点。`,
    categoryId: 51,
    categoryName: `${field}咨询`,
    executorId: userId,
    userName: name,
    price: perMinute,
    businessStatus: onlyInTime ? 1 : 0,
    businessDays: [{ dayOfWeeks, businessHours: getDefaultTimeSlots(!onlyInTime) }],
    publishAddress: `${city}文华路88号`,
    publishLongitude,
    publishLatitude,
  }
}
answer(selectConsultServiceStatus, ({ userId }) => {
  const time = now().slice(11, 16)
  const status = formOf(userId).businessDays.some(
    ({ dayOfWeeks, businessHours }) =>
      dayOfWeeks.includes(dayjs().day() || 7) &&
      businessHours.some(({ openTime, closeTime }) => openTime <= time && time <= closeTime),
  )
  return { status }
})
/** Publishes a consultation service for the signed-in user himself or for somebody who works in the same shop. */
function publish(form: calls.ConsultServiceForm, { user }: Pick<RequestSender, 'user'>) {
  const [ownShop, executorShop] = [user.userId, form.executorId].map(id => workplaceOf(id)?.storeId)
  if (!sameId(form.executorId, user.userId) && (!ownShop || ownShop !== executorShop))
    return new Refusal(4001, '请选择本店的服务商')
  const person = requireFound(personOf(form.executorId), '服务商还没有名片')
  if (Number(form.price) < 1 || Number(form.price) > 100) return new Refusal(4008, '单价须在1至100元之间')
  person.perMinute = Number(form.price)
  person.city ||= regionsAt({ latitude: form.publishLatitude, longitude: form.publishLongitude })[1]!.name
  consultServices.of[person.userId] = {
    ...(consultServices.of[person.userId] ?? { since: now(), former: 0 }),
    onlyInTime: !!form.businessStatus,
    form,
  }
}
export const publishConsultService = (form: calls.ConsultServiceForm, caller: Pick<RequestSender, 'user'>) =>
  hasService(form.executorId) ? new Refusal(4009, '已发布过咨询服务，不能重复发布') : publish(form, caller)
answer(calls.consultancyAdd, publishConsultService)
answer(calls.consultancyUpdate, ({ productId, ...form }, caller) => {
  ownService({ productId }, caller)
  return publish(form, caller)
})
answer(calls.consultancyEdit, (service, caller) => {
  ownService(service, caller)
  return { ...formOf(caller.user.userId), ...service }
})

answer(shareConsultCard2, () => '/files/yx/consult_cover.png')
answer(shareConsultPlacard2, ({ userId }) => `/files/papers/person${userId}.png`)
