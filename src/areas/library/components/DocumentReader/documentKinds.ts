import { type LibraryTextIds, ReaderTextType } from '@/api/writing/document'
import { parseJson } from '@/utils/text/text'

/** `type`: one of `ReaderTextType`. `topicItem`: a `LibraryTextIds` as JSON text; without it the user can only read the document. */
export interface ReaderQuery {
  md5Label?: string
  textMd5?: string
  type: string | number
  topicItem?: string
  isshare?: string | number
}
interface DocumentKind {
  name: string
  dataType: string
  /** The event that is recorded when the user opens a document of this kind. */
  record?: [name: string, key: string]
}
const kinds: Record<string, DocumentKind> = {
  [ReaderTextType.library]: { name: '文库', dataType: 'Wk', record: ['文库-文库栏目-文库详情', 'WenKu-001'] },
  [ReaderTextType.template]: { name: '模板', dataType: 'MB', record: ['模版详情', 'TemplateKey_001'] },
  [ReaderTextType.news]: { name: '快讯', dataType: 'KXJ' },
  [ReaderTextType.material]: { name: '素材', dataType: 'SCJ', record: ['作文-高分素材-主题素材', 'ZuoWen-001'] },
}
export const documentKindOf = (type: ReaderQuery['type']): DocumentKind => kinds[type] ?? { name: '', dataType: '' }

/** The `type` in requests for the comments on a document, by the document's `dataType`. */
const commentTypes: Record<string, number> = { Wk: 10, WK: 10, MB: 11, JJ: 12, SC: 13, SJ: 14, YC: 15 }
export const commentTypeOfDocument = ({ dataType }: Pick<LibraryTextIds, 'dataType'>) => commentTypes[dataType] ?? ''
export const isLibraryDocument = ({ dataType }: Pick<LibraryTextIds, 'dataType'>) => /^wk$/i.test(String(dataType))

/**
 * Returns the MD5 text that identifies a document, and the document's topic. Both come from the address of the document's page. Depending
 * on the page that opens the document, the MD5 text is in another field of the address.
 */
export function readDocumentTopic({ md5Label, textMd5, topicItem }: ReaderQuery) {
  const topic = parseJson<LibraryTextIds | undefined>(topicItem, undefined)
  return { topic, md5: md5Label || textMd5 || topic?.textMd5 || '' }
}
