import { saveImageToPhotosAlbum, type FileRef } from '@/utils/files/download'
import { openDocumentSync } from '@/utils/files/openDocument'
import { tell } from '@/utils/state/toast'

/** Shows a file: a picture full screen among its siblings, where a long press saves it; anything else in the phone's viewer. */
export async function openAttachment(file: FileRef, siblings?: string[]) {
  if (!siblings) return void (await openDocumentSync(file))
  uni.previewImage({
    urls: siblings,
    current: file.path,
    loop: siblings.length > 1,
    longPressActions: {
      itemList: ['保存图片'],
      success: ({ index }: { index: number }) => saveImageToPhotosAlbum(siblings[index]!).catch(tell),
    },
  } as UniApp.PreviewImageOptions)
}
