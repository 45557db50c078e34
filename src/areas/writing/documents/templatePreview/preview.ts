import { openPage, pageUrl } from '@/utils/pages/page'

/** A template before it becomes a document of the user's. */
export interface PreviewDocument {
  url: string
  /** A file name with its extension. */
  title: string
  createTime?: string
  /** Pictures of the pages. */
  imgList?: string[]
  /** 1: the pictures have yet to be made from the file. */
  isSwitch?: 1
}

export const openPreview = (document: PreviewDocument) =>
  openPage(pageUrl('/pages_editor/PreviewWord/PreviewWord', { obj: JSON.stringify(document) }))
