import { UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { splitUrls } from '@/utils/text/text'

/** Shows pictures in full screen. After the last picture the first one follows. A long press opens no menu. */
export const viewPictures = (urls: string[], current: string) =>
  uni.previewImage({ urls, current, loop: true, showmenu: false } as UniApp.PreviewImageOptions)

/** The address of a picture that shows a frame of an uploaded video. The file storage creates this picture from the video. */
export const getVideoFrameUrl = (video: string) => `${video}?x-oss-process=video/snapshot,t_1000,f_jpg`

/** Creates the record of a file that is already uploaded, in the form that `uploadFiles` returns. */
export const toUploadedFile = (path: string, more: Partial<UploadFileItem> = {}): UploadFileItem => ({
  path,
  _id: path,
  name: '',
  size: 0,
  status: UploadStatus.success,
  progress: 100,
  abort() {},
  ...more,
})
/**
 * Returns the stored pictures and videos of a record as a list for `MediaPicker`. `pictures` and `videos` contain their addresses, joined
 * by ",".
 */
export const toUploadedMedia = (pictures?: string | null, videos?: string | null) => [
  ...splitUrls(videos).map(path => toUploadedFile(path, { isVideo: true })),
  ...splitUrls(pictures).map(path => toUploadedFile(path, { isVideo: false })),
]

/**
 * Returns the fields for pictures and videos that a form sends: the addresses of the pictures and of the videos, each joined by ",". These
 * fields are incomplete while `uploading` is true.
 */
export function getMediaFormFields(items: UploadFileItem[]) {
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
