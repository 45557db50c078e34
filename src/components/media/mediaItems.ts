import { UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { splitUrls } from '@/utils/text/text'

/** Shows pictures full screen. After the last one comes the first; a long press opens no menu. */
export const viewPictures = (urls: string[], current: string) =>
  uni.previewImage({ urls, current, loop: true, showmenu: false } as UniApp.PreviewImageOptions)

/** The address of a frame of a stored video, which the storage makes. */
export const frameOf = (video: string) => `${video}?x-oss-process=video/snapshot,t_1000,f_jpg`

/** A file that is in the storage already, as uploads leave it. */
export const storedFile = (path: string, more: Partial<UploadFileItem> = {}): UploadFileItem => ({
  path,
  _id: path,
  name: '',
  size: 0,
  status: UploadStatus.success,
  progress: 100,
  abort() {},
  ...more,
})
/** The files that a draft can keep: those in the storage. Read again, they can be used as before. */
export const keptFiles = (items: UploadFileItem[]) =>
  items
    .filter(({ status }) => status === UploadStatus.success)
    .map(({ abort: _, ...item }) => storedFile(item.path, item))
/** The media of a record that is there already, as `MediaPicker` takes them. */
export const storedMedia = (pictures?: string | null, videos?: string | null) => [
  ...splitUrls(videos).map(path => storedFile(path, { isVideo: true })),
  ...splitUrls(pictures).map(path => storedFile(path, { isVideo: false })),
]

/** What a form sends: addresses joined by commas. They are complete once nothing is `uploading`. */
export function mediaOf(items: UploadFileItem[]) {
  const join = (video: boolean) =>
    items
      .filter(({ isVideo }) => !!isVideo === video)
      .map(({ path }) => path)
      .join(',')
  return {
    pictures: join(false),
    videos: join(true),
    uploading: items.some(({ status }) => status !== UploadStatus.success),
  }
}
