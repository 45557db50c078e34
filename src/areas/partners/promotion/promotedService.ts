import {
  type PromotableService,
  type PromotedServiceInfo,
  type PromotionCartService,
  addToCart,
} from '@/api/partners/members'
import { env } from '@/env'
import { accepted } from '@/utils/calls/request'
import { toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'

/** The two types of services: texts that the platform writes at once, and the work of professionals. */
export const INSTANT_TEXT_SERVICE_TYPE = 1
export const PROFESSIONAL_SERVICE_TYPE = 2

/** Returns the address of a service's picture. A service without one gets a picture of the platform. */
export const getServicePictureUrl = (img?: string | null) =>
  /https?:\/\//.test(img ?? '') ? img! : env.ALI_CLOUD.OSS.yxUrl + (img || 'yx_service.png')

/** The `bizType` of services for which the buyer selects a project and a professional. */
export const SOLD_BY_PROJECT_BIZ_TYPE = 1
/** Whether a project and a professional must be selected before the service can be promoted. */
export const needsProjectChoice = (type: number, { bizType }: Pick<PromotableService, 'bizType'>) =>
  Number(type) === PROFESSIONAL_SERVICE_TYPE && Number(bizType) === SOLD_BY_PROJECT_BIZ_TYPE

/**
 * Returns the title of a service from its description `brief`, which is HTML: the Chinese characters and the brackets of the first
 * paragraph.
 */
export const extractServiceTitle = (brief?: string | null) =>
  (brief ?? '').split('</p>')[0]!.replace(/[^\u4e00-\u9fa5()（）【】]/g, '')
export const getServiceTitle = (info: Partial<PromotedServiceInfo>, dataType: number) =>
  (dataType === PROFESSIONAL_SERVICE_TYPE ? info.servicesName : extractServiceTitle(info.brief)) ?? ''

/** Adds a service to the user's promotion cart, and shows a message when this has succeeded. */
export async function addToPromotionCart(service: PromotionCartService) {
  await accepted(withLoadingCover(() => addToCart({ service: [service] })))
  toast('加入推广车成功')
}
