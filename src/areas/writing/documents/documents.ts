import type { WritingDocument } from '@/api/writing/document'
import { openWordDocument, openAiWriter } from '@/services/pages/office'

/** Splits a file name into the name and its extension. The extension stays when the user renames the document. */
export function splitFileName(fileTitle?: string | null) {
  const title = fileTitle ?? ''
  const ending = /\.(docx?|png|jpg)$/i.exec(title)?.[0] ?? ''
  return { name: title.slice(0, title.length - ending.length), ending }
}

const UNITS = ['B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB']
export function formatFileSize(bytes: number) {
  if (!bytes) return '0KB'
  const step = Math.floor(Math.log(bytes) / Math.log(1024))
  return `${(bytes / 1024 ** step).toPrecision(3)} ${UNITS[step]}`
}

/** Whether a document was made with the AI writer; all others belong to the Word editor. */
export const isAiWriterDocument = ({ contentType }: Pick<WritingDocument, 'contentType'>) => Number(contentType) === 1

/** Opens a document in the editor that it was made with. */
export function openDocument(document: Pick<WritingDocument, 'id' | 'title' | 'contentType'>) {
  if (isAiWriterDocument(document)) return openAiWriter(document.id)
  const { name, ending } = splitFileName(document.title)
  return openWordDocument(document.id, name + (ending || '.docx'))
}
