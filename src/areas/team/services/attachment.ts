import { saveImageToPhotosAlbum, type FileRef } from '@/utils/files/download'
import { openDocumentSync } from '@/utils/files/openDocument'
import { tellUser } from '@/utils/state/toast'

/**
 * Opens a file. For a picture, pass `siblings`, the addresses of all pictures that are shown with it: the user can swipe through them, and
 * save a picture with a long press. Any other file opens in the phone's document viewer.
 */
export async function openAttachment(file: FileRef, siblings?: string[]) {
  if (!siblings) return void (await openDocumentSync(file))
  uni.previewImage({
    urls: siblings,
    current: file.path,
    loop: siblings.length > 1,
    longPressActions: {
      itemList: ['保存图片'],
      success: ({ index }: { index: number }) => saveImageToPhotosAlbum(siblings[index]!).catch(tellUser),
    },
  } as UniApp.PreviewImageOptions)
}
