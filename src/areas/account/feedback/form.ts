import { mediaOf } from '@/components/media/mediaItems'
import type { UploadFileItem } from '@/services/files/upload'
import { problem } from '@/utils/pages/useProblems'
import type { NewFeedback } from '@/areas/account/api'
import { kindOf } from './feedbackKinds'

export interface FeedbackForm {
  type: number
  fault: number
  content: string
  contact: string
  productId: string | number
  /** Ids of the checked abuses. */
  abuses: number[]
  media: UploadFileItem[]
}

/** Why the form cannot be sent yet. */
export function problemOf({ type, content, productId, abuses, media }: FeedbackForm) {
  const { text, needsMedia } = kindOf(type)
  if (type === 3 && !productId) return problem('product', '请选择您要投诉的商品')
  if (type === 4 && !abuses.length) return problem('abuses', '请选择举报问题')
  if (text && !content.trim()) return problem('content', text.missing)
  if (needsMedia && !media.length) return problem('media', '请上传图片或者视频')
  return problem('media', mediaOf(media).uploading ? '请等待上传完成' : '')
}

export function bodyOf({ type, fault, content, contact, productId, abuses, media }: FeedbackForm): NewFeedback {
  const { text, asksContact } = kindOf(type)
  const { pictures, videos } = mediaOf(media)
  return {
    type,
    functionExceptionType: type === 1 ? fault : 0,
    ...(text && { content }),
    ...(asksContact && { contactInformation: contact }),
    ...(type === 3 && { complainProductId: productId }),
    ...(type === 4 && { algorithmReporting: [...abuses].sort().join(',') }),
    imageUrl: pictures,
    ...(videos && { videoUrl: videos }),
  }
}
