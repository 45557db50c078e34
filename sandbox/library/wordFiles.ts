// Reads the text of uploaded documents, and stores the documents that the platform writes.
import { isUtf8 } from 'node:buffer'
import { randomUUID } from 'node:crypto'
import { inflateRawSync } from 'node:zlib'
import { requireFound } from '../answers'
import { makeDocument, makePdf, preparePhotoForPdf, drawDocumentPages } from '../drawings/documents'
import { fileOf, storedFiles, type StoredFile } from '../files'

/** Returns the text files of a ZIP archive whose names match `wanted`, in the order of the numbers in their names. */
function unzip(bytes: Buffer, wanted: RegExp) {
  const found: [name: string, text: string][] = []
  for (let at = bytes.indexOf('PK\x01\x02'); at >= 0; at = bytes.indexOf('PK\x01\x02', at + 4)) {
    const name = bytes.toString('utf8', at + 46, at + 46 + bytes.readUInt16LE(at + 28))
    if (!wanted.test(name)) continue
    const entry = bytes.readUInt32LE(at + 42)
    const start = entry + 30 + bytes.readUInt16LE(entry + 26) + bytes.readUInt16LE(entry + 28)
    const packed = bytes.subarray(start, start + bytes.readUInt32LE(at + 20))
    found.push([name, (bytes.readUInt16LE(at + 10) ? inflateRawSync(packed) : packed).toString()])
  }
  return found.sort(([one], [other]) => one.localeCompare(other, 'en', { numeric: true })).map(([, text]) => text)
}
const SIGNS: Record<string, string> = { '&lt;': '<', '&gt;': '>', '&quot;': '"', '&apos;': "'", '&amp;': '&' }
const withoutTags = (xml: string) =>
  xml
    .replace(/<\?[^>]*>\s*|<[^>]+>/g, '')
    .replace(/&#(\d{1,6}|x[\da-f]{1,5});/gi, (_, code) => String.fromCodePoint(Number(`0${code}`)))
    .replace(/&\w+;/g, sign => SIGNS[sign] ?? '')
const linesIn = (text: string) => text.match(/\S.*/g) ?? []
/** Returns the column of a cell, counted from 1. It must be read from the cell, because a row leaves out its empty cells. */
const columnOf = (cell: string) =>
  [...(/.*<c r="([A-Z]+)/s.exec(cell)?.[1] ?? '')].reduce((sum, letter) => sum * 26 + parseInt(letter, 36) - 9, 0)

/**
 * Returns the paragraphs of a document, or the rows of a table with "｜" between the cells. Of PDFs, it can read only those that the sandbox
 * has made. It returns an empty list for files that it can't read, such as old Word files.
 */
export function linesOf(file: string | Buffer) {
  const bytes = Buffer.from(file)
  if (bytes.includes('UniGB-UCS2-H'))
    return linesIn(
      [...bytes.toString('latin1').matchAll(/<([\da-f]+)> Tj/g)]
        .map(([, text]) => Buffer.from(text!, 'hex').swap16().toString('utf16le'))
        .join('\n')
        .replace(/^(.{34})\n(?!　　)/gmu, '$1'), // a line with the full 34 characters continues in the next line
    )
  if (!bytes.includes(0) && !/^(%PDF|\{\\rtf|<[!?a-z])/i.test(bytes.toString('latin1', 0, 5)))
    return linesIn(new TextDecoder(isUtf8(bytes) ? 'utf-8' : 'gb18030').decode(bytes))
  try {
    const shared = unzip(bytes, /^xl\/sharedStrings/).flatMap(xml => xml.split('</si>').map(withoutTags))
    // a spreadsheet stores a date as a number; only the cell's style, built-in or defined in the file, shows that the number is a date
    const [styles = ''] = unzip(bytes, /^xl\/styles/)
    const customDateStyles = [...styles.matchAll(/numFmtId="(\d+)" formatCode="[^"]*y/g)].map(([, id]) => id)
    const cellStyles = [...(styles.split('<cellXfs')[1] ?? '').matchAll(/<xf [^>]*?numFmtId="(\d+)"/g)].map(
      ([, id]) => id,
    )
    const textInCell = (cell: string) => {
      const [text, look] = [withoutTags(cell), cellStyles[Number(/.*<c [^>]*s="(\d+)"/s.exec(cell)?.[1])]]
      if (/ t="s"/.test(cell)) return shared[Number(text)]!
      const isDay = Number(text) && look && ['14', '15', '16', '17', '22', ...customDateStyles].includes(look)
      return isDay ? new Date((Number(text) - 25569) * 864e5).toISOString().slice(0, 10) : text
    }
    const rows = unzip(bytes, /^xl\/(worksheets\/)?sheet\d*\.xml/).flatMap(xml =>
      xml
        .replace(/<f\b[^>]*(\/>|>.*?<\/f>)/g, '')
        .split('</row>')
        .map(row => {
          const cells = [''] // the first element stays unused, because columns are counted from 1
          for (const cell of row.split('</c>').slice(0, -1)) cells[columnOf(cell) || cells.length] = textInCell(cell)
          return cells.slice(1).join('｜')
        }),
    )
    const texts = unzip(bytes, /^(word\/document|ppt\/(slides\/)?slide\d+)\.xml/)
    const lines = texts.flatMap(xml =>
      xml.replace(/<\/w:p><\/w:tc>(?!<\/w:tr>)/g, '｜').split(/<\/[wa]:p>|<[wa]:br\b[^>]*>/),
    )
    return [...rows, ...lines.map(withoutTags)].filter(line => /[^\s｜]/.test(line))
  } catch {
    return [] // the file is incomplete or damaged
  }
}
const bytesAt = (url: string) => Buffer.from(fileOf(new URL(url, 'http://sandbox'))?.bytes ?? '')
export const linesOfFile = (url: string) => linesOf(bytesAt(url))
/** Returns the lines of a document. If the list is empty, because the sandbox can't read the document, the request is refused. */
export const requireReadableLines = (lines: string[], reason = '无法解析，请上传docx文档') =>
  requireFound(lines.length && lines, reason)

/** Stores a file that the platform has made, and returns its address. */
export function storeGeneratedFile(ending: string, file: StoredFile) {
  const key = `written/${randomUUID()}.${ending}`
  storedFiles.set(key, file)
  return `/oss/${key}`
}
export const storeDocument = (ending: string, lines: string[], look?: number) =>
  storeGeneratedFile(ending, makeDocument(ending, lines, look)!)
export const storeWordFile = (lines: string[]) => storeDocument('docx', lines)
/** Stores a picture of each page, and returns the addresses. */
export const storePagePictures = (lines: string[]) =>
  drawDocumentPages(lines).map(bytes => storeGeneratedFile('svg', { type: 'image/svg+xml', bytes }))
/** Stores photos as the pages of a PDF, and returns its address; `false` if a photo has a format that a PDF can't contain. */
export function storePhotosAsPdf(urls: string[]) {
  const pages = urls.map(url => ({ texts: [], photo: preparePhotoForPdf(bytesAt(url)) }))
  return (
    pages.every(({ photo }) => photo) &&
    storeGeneratedFile('pdf', { type: 'application/pdf', bytes: makePdf(...pages) })
  )
}
