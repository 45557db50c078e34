import { openPage, pageUrl } from '@/utils/pages/page'

/** A template that the user looks at before he creates a document from it. */
export interface PreviewDocument {
  url: string
  /** The file name with its extension. */
  title: string
  createTime?: string
  /** The addresses of the pictures of its pages. */
  imgList?: string[]
  /** 1: there are no pictures yet, so the page asks the platform to create them from the file. */
  isSwitch?: 1
}

export const openPreview = (document: PreviewDocument) =>
  openPage(pageUrl('/pages_editor/PreviewWord/PreviewWord', { obj: JSON.stringify(document) }))
