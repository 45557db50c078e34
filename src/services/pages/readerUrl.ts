import { type LibraryTextIds, ReaderTextType } from '@/api/writing/document'
import { pageUrl } from '@/utils/pages/page'

/** Returns the address of the page that shows a text of the platform's library. With `template`, the text is shown as a template. */
export const readerUrl = ({ bizid, textMd5, dataType, topUserType, tyxTopicId }: LibraryTextIds, template = false) =>
  pageUrl('/pages_invoice/informationBaseDetails/informationBaseDetails', {
    md5Label: textMd5,
    type: template ? ReaderTextType.template : ReaderTextType.library,
    topicItem: JSON.stringify({ bizid, textMd5, dataType, topUserType, tyxTopicId }),
  })
