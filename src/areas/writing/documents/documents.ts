import type { WritingDocument } from '@/api/writing/document'
import { openWord, openWriter } from '@/services/pages/office'

/** A document's name and the ending of its file, which stays whatever it is renamed to. */
export function documentName(named?: string | null) {
  const title = named ?? ''
  const ending = /\.(docx?|png|jpg)$/i.exec(title)?.[0] ?? ''
  return { name: title.slice(0, title.length - ending.length), ending }
}

const UNITS = ['B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB']
export function fileSize(bytes: number) {
  if (!bytes) return '0KB'
  const step = Math.floor(Math.log(bytes) / Math.log(1024))
  return `${(bytes / 1024 ** step).toPrecision(3)} ${UNITS[step]}`
}

export const isWriting = ({ contentType }: Pick<WritingDocument, 'contentType'>) => Number(contentType) === 1

/** Each document opens in the editor that made it. */
export function openDocument(document: Pick<WritingDocument, 'id' | 'title' | 'contentType'>) {
  if (isWriting(document)) return openWriter(document.id)
  const { name, ending } = documentName(document.title)
  return openWord(document.id, name + (ending || '.docx'))
}
