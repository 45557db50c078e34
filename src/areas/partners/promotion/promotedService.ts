import {
  type PromotableService,
  type PromotedServiceInfo,
  type PromotionCartService,
  addToCart,
} from '@/api/partners/members'
import { env } from '@/env'
import { toast } from '@/utils/state/toast'
import { covered } from '@/utils/state/loadingCover'

/** Texts that are made at once, and services that people do. */
export const INSTANT = 1
export const PROFESSIONAL = 2

/** A service without a picture has the platform's. */
export const servicePicture = (img?: string | null) =>
  /https?:\/\//.test(img ?? '') ? img! : env.ALI_CLOUD.OSS.yxUrl + (img || 'yx_service.png')

/** A professional service that is sold by project and practitioner. */
export const IN_PARTS = 1
/** Both are chosen before it can be promoted. */
export const isChosenInParts = (type: number, { bizType }: Pick<PromotableService, 'bizType'>) =>
  Number(type) === PROFESSIONAL && Number(bizType) === IN_PARTS

/** The Chinese of the first paragraph, with its brackets. */
export const briefTitle = (brief?: string | null) =>
  (brief ?? '').split('</p>')[0]!.replace(/[^\u4e00-\u9fa5()（）【】]/g, '')
export const serviceTitle = (info: Partial<PromotedServiceInfo>, dataType: number) =>
  (dataType === PROFESSIONAL ? info.servicesName : briefTitle(info.brief)) ?? ''

/** Puts a service into the user's cart, and says so. */
export async function promote(one: PromotionCartService) {
  const answer = await covered(() => addToCart({ service: [one] }))
  if (answer.code !== 200) throw answer
  toast('加入推广车成功')
}
