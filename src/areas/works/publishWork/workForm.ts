import {
  type AdvertisedProduct,
  WorkVisibility,
  WorkPublicationStatus,
  type WorkDraft,
  WorkFileType,
  type PublishingFormState,
} from '@/api/works/works'
import { toUploadedFile } from '@/components/media/mediaItems'
import type { UploadFileItem } from '@/services/files/upload'
import { addSpaceAfterTopics } from '@/areas/works/components/topics'
import { parseJson } from '@/utils/text/text'
import type { Id } from '@/utils/text/id'

export interface PublishWorkQuery {
  id?: Id
  type?: 'image' | 'video' | ''
  /** The pictures or the video of the saved work that the user changes, as JSON text. */
  data?: string
  param?: PublishingFormState['data']
  proItem?: AdvertisedProduct | null
}

export interface WorkForm {
  text: string
  /** The pictures of the work in their order, or its video. */
  media: UploadFileItem[]
  privilege: WorkVisibility
  tsmProductId: Id
  product?: AdvertisedProduct
}

/** Returns the form for a saved work, which the previous page passes in the address. Without a saved work, the form is empty. */
export function toWorkForm(query: Partial<Record<keyof PublishWorkQuery, string>>): WorkForm {
  const {
    content = '',
    privilege = WorkVisibility.everybody,
    tsmProductId,
  } = parseJson<PublishingFormState['data']>(query.param, {})
  const saved = parseJson<PublishingFormState['viewData']>(query.data, [])
  const isVideo = query.type === 'video'
  return {
    text: addSpaceAfterTopics(content), // as the editor does by itself: otherwise the text would count as changed
    media: [saved].flat().flatMap(({ src, path, tempFilePath, name = '', thumbTempFilePath }) => {
      const address = src || path || tempFilePath
      return address ? [toUploadedFile(address, { name, isVideo, cover: thumbTempFilePath })] : []
    }),
    privilege: Number(privilege) === WorkVisibility.author ? WorkVisibility.author : WorkVisibility.everybody,
    tsmProductId: tsmProductId || '',
    product: tsmProductId ? parseJson<AdvertisedProduct | undefined>(query.proItem, undefined) : undefined,
  }
}

/** Returns the address of a video's first frame. The file storage cuts it out of the video. */
const firstFrame = (video: string) => `${video}?x-oss-process=video/snapshot,t_0,f_png,w_0,h_0,m_fast`

interface Saved {
  id?: Id
  fileName?: string
  content?: string
}
/**
 * Returns the request that saves a work. `saved` is the version that the new one replaces. If the saved work has a title of its own
 * (`fileName`), the title stays until the user changes the text. Then the new text becomes the title.
 */
export function toWorkDraft(form: WorkForm, isDraft: boolean, saved: Saved = {}): WorkDraft {
  const { text, media, privilege, tsmProductId, product = null } = form
  const { path, name, isVideo, cover } = media[0]!
  const kind = isVideo ? 'video' : 'image'
  const isTitled = saved.fileName != null && !['image', 'video'].includes(saved.fileName)
  const written = addSpaceAfterTopics(text).trim()
  const isSame = written === addSpaceAfterTopics(saved.content ?? '').trim()
  const title = isTitled ? (isSame ? saved.fileName! : text.trim()) : kind
  const thumb = (cover as string | undefined) || undefined
  const data = {
    content: text.trim(),
    fileName: title,
    fileType: isVideo ? WorkFileType.video : WorkFileType.pictures,
    masterImgUrl: isVideo ? (thumb ?? firstFrame(path)) : path,
    privilege,
    tsmProductId,
    upAndDownShelfStatus: isDraft ? WorkPublicationStatus.draft : WorkPublicationStatus.published,
    ...(isVideo ? { fileUrl: path } : { img: media.map(item => item.path).join() }),
    ...(saved.id && { id: saved.id }),
  }
  const viewData = isVideo
    ? { tempFilePath: path, path, name, thumbTempFilePath: thumb }
    : media.map(item => ({ src: item.path, path: item.path, name: item.name }))
  return { ...data, paramJson: JSON.stringify({ data, viewData, proItem: product } satisfies PublishingFormState) }
}
