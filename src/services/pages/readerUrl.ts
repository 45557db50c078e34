import { type LibraryTopic, ReaderType } from '@/api/writing/document'
import { pageUrl } from '@/utils/pages/page'

/** Where a text of the information base is read; a template is shown as one. */
export const readerUrl = ({ bizid, textMd5, dataType, topUserType, tyxTopicId }: LibraryTopic, template = false) =>
  pageUrl('/pages_invoice/informationBaseDetails/informationBaseDetails', {
    md5Label: textMd5,
    type: template ? ReaderType.template : ReaderType.library,
    topicItem: JSON.stringify({ bizid, textMd5, dataType, topUserType, tyxTopicId }),
  })
