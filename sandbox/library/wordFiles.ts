// what stands in a document that somebody has uploaded, and the documents that the platform writes
import { isUtf8 } from 'node:buffer'
import { randomUUID } from 'node:crypto'
import { inflateRawSync } from 'node:zlib'
import { need } from '../answers'
import { documentOf, pdf, photoOf, pictured } from '../drawings/documents'
import { fileOf, objects, type StoredFile } from '../files'

/** The texts of an archive whose names fit, in the order of their numbers. */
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
const plain = (xml: string) =>
  xml
    .replace(/<\?[^>]*>\s*|<[^>]+>/g, '')
    .replace(/&#(\d{1,6}|x[\da-f]{1,5});/gi, (_, code) => String.fromCodePoint(Number(`0${code}`)))
    .replace(/&\w+;/g, sign => SIGNS[sign] ?? '')
const linesIn = (text: string) => text.match(/\S.*/g) ?? []
/** Its place in the row, which leaves out empty cells. */
const columnOf = (cell: string) =>
  [...(/.*<c r="([A-Z]+)/s.exec(cell)?.[1] ?? '')].reduce((sum, letter) => sum * 26 + parseInt(letter, 36) - 9, 0)

/** Its paragraphs, of a table the rows, with bars between the cells; of PDFs it reads those that the platform has made. Nothing where it can't read it, as in old Word files. */
export function linesOf(file: string | Buffer) {
  const bytes = Buffer.from(file)
  if (bytes.includes('UniGB-UCS2-H'))
    return linesIn(
      [...bytes.toString('latin1').matchAll(/<([\da-f]+)> Tj/g)]
        .map(([, text]) => Buffer.from(text!, 'hex').swap16().toString('utf16le'))
        .join('\n')
        .replace(/^(.{34})\n(?!　　)/gmu, '$1'), // a full row goes on in the next
    )
  if (!bytes.includes(0) && !/^(%PDF|\{\\rtf|<[!?a-z])/i.test(bytes.toString('latin1', 0, 5)))
    return linesIn(new TextDecoder(isUtf8(bytes) ? 'utf-8' : 'gb18030').decode(bytes))
  try {
    const shared = unzip(bytes, /^xl\/sharedStrings/).flatMap(xml => xml.split('</si>').map(plain))
    // a day is a number, which only its style tells: one that every table knows, or one of its own
    const [styles = ''] = unzip(bytes, /^xl\/styles/)
    const own = [...styles.matchAll(/numFmtId="(\d+)" formatCode="[^"]*y/g)].map(([, id]) => id)
    const looks = [...(styles.split('<cellXfs')[1] ?? '').matchAll(/<xf [^>]*?numFmtId="(\d+)"/g)].map(([, id]) => id)
    const said = (cell: string) => {
      const [text, look] = [plain(cell), looks[Number(/.*<c [^>]*s="(\d+)"/s.exec(cell)?.[1])]]
      if (/ t="s"/.test(cell)) return shared[Number(text)]!
      const isDay = Number(text) && look && ['14', '15', '16', '17', '22', ...own].includes(look)
      return isDay ? new Date((Number(text) - 25569) * 864e5).toISOString().slice(0, 10) : text
    }
    const rows = unzip(bytes, /^xl\/(worksheets\/)?sheet\d*\.xml/).flatMap(xml =>
      xml
        .replace(/<f\b[^>]*(\/>|>.*?<\/f>)/g, '')
        .split('</row>')
        .map(row => {
          const cells = [''] // columns count from one
          for (const cell of row.split('</c>').slice(0, -1)) cells[columnOf(cell) || cells.length] = said(cell)
          return cells.slice(1).join('｜')
        }),
    )
    const texts = unzip(bytes, /^(word\/document|ppt\/(slides\/)?slide\d+)\.xml/)
    const lines = texts.flatMap(xml =>
      xml.replace(/<\/w:p><\/w:tc>(?!<\/w:tr>)/g, '｜').split(/<\/[wa]:p>|<[wa]:br\b[^>]*>/),
    )
    return [...rows, ...lines.map(plain)].filter(line => /[^\s｜]/.test(line))
  } catch {
    return [] // cut off or damaged
  }
}
const bytesAt = (url: string) => Buffer.from(fileOf(new URL(url, 'http://sandbox'))?.bytes ?? '')
export const linesAt = (url: string) => linesOf(bytesAt(url))
/** Refuses a document without a text that can be read here. */
export const readable = (lines: string[], reason = '无法解析，请上传docx文档') => need(lines.length && lines, reason)

/** Keeps what the platform has made, and gives its address. */
export function keep(ending: string, file: StoredFile) {
  const key = `written/${randomUUID()}.${ending}`
  objects.set(key, file)
  return `/oss/${key}`
}
export const keepFile = (ending: string, lines: string[], look?: number) =>
  keep(ending, documentOf(ending, lines, look)!)
export const keepWord = (lines: string[]) => keepFile('docx', lines)
/** A picture of each page. */
export const keepPages = (lines: string[]) =>
  pictured(lines).map(bytes => keep('svg', { type: 'image/svg+xml', bytes }))
/** Photos as a PDF; nothing where it can't hold one of them. */
export function keepPhotos(urls: string[]) {
  const pages = urls.map(url => ({ texts: [], photo: photoOf(bytesAt(url)) }))
  return pages.every(({ photo }) => photo) && keep('pdf', { type: 'application/pdf', bytes: pdf(...pages) })
}
