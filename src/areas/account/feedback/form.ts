import { getMediaFormFields } from '@/components/media/mediaItems'
import type { UploadFileItem } from '@/services/files/upload'
import { fieldProblem } from '@/utils/pages/useFormCheck'
import { FeedbackType, type NewFeedback } from '@/api/account/feedback'
import { feedbackKindOf } from './feedbackKinds'

export interface FeedbackForm {
  type: number
  fault: number
  content: string
  contact: string
  productId: string | number
  /** The name of the product that the complaint is about, as the user has typed it. */
  productName: string
  /** Ids of the abuses that the user reports, from `recommendationAbuses`. */
  abuses: number[]
  media: UploadFileItem[]
}

/** Returns the first problem that keeps the feedback form from being sent. */
export function findFeedbackProblem({ type, content, productId, productName, abuses, media }: FeedbackForm) {
  const { text, needsMedia } = feedbackKindOf(type)
  if (type === FeedbackType.copiedProduct && !productId && !productName.trim())
    return fieldProblem('product', '请选择您要投诉的商品')
  if (type === FeedbackType.recommendations && !abuses.length) return fieldProblem('abuses', '请选择举报问题')
  if (text && !content.trim()) return fieldProblem('content', text.missing)
  if (needsMedia && !media.length) return fieldProblem('media', '请上传图片或者视频')
  return fieldProblem('media', getMediaFormFields(media).uploading ? '请等待上传完成' : '')
}

export function toFeedbackRequest({
  type,
  fault,
  content,
  contact,
  productId,
  productName,
  abuses,
  media,
}: FeedbackForm): NewFeedback {
  const { text, asksContact } = feedbackKindOf(type)
  const { pictures, videos } = getMediaFormFields(media)
  return {
    type,
    functionExceptionType: type === FeedbackType.fault ? fault : 0,
    // a product that the search doesn't find has no id, so the complaint contains its name instead
    ...(text && {
      content: type === FeedbackType.copiedProduct && !productId ? `商品：${productName.trim()}\n${content}` : content,
    }),
    ...(asksContact && { contactInformation: contact }),
    ...(type === FeedbackType.copiedProduct && { complainProductId: productId }),
    ...(type === FeedbackType.recommendations && { algorithmReporting: [...abuses].sort().join(',') }),
    imageUrl: pictures,
    ...(videos && { videoUrl: videos }),
  }
}
