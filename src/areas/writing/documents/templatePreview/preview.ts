import { openPage, pageUrl } from '@/utils/pages/page'

/** A template that the user looks at before he creates a document from it. */
export interface PreviewDocument {
  url: string
  /** The file name of the template with its extension. */
  title: string
  createTime?: string
  /** The addresses of the pictures that show the template's pages. */
  imgList?: string[]
  /** 1: the template has no pictures yet, so the page asks the platform to create them from the file. */
  isSwitch?: 1
}

export const openTemplatePreview = (document: PreviewDocument) =>
  openPage(pageUrl('/pages_editor/PreviewWord/PreviewWord', { obj: JSON.stringify(document) }))
