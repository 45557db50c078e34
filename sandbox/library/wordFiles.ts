// what stands in a document that somebody has uploaded, and the documents that the platform writes
import { randomUUID } from 'node:crypto'
import { inflateRawSync } from 'node:zlib'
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
const plain = (xml: string) => xml.replace(/<[^>]+>/g, '').replace(/&\w+;/g, sign => SIGNS[sign] ?? '')

/** Its paragraphs, of a table the rows, with bars between the cells; of PDFs it reads those that the platform has made. Nothing where it can't read it. */
export function linesOf(file: string | Buffer) {
  const bytes = Buffer.from(file)
  if (bytes.includes('UniGB-UCS2-H'))
    return [...bytes.toString('latin1').matchAll(/<([\da-f]+)> Tj/g)]
      .map(([, text]) => Buffer.from(text!, 'hex').swap16().toString('utf16le'))
      .join('\n')
      .replace(/^(.{34})\n(?!　　)/gmu, '$1') // a full row goes on in the next
      .split(/\n/)
      .map(line => line.replace(/^　　/, ''))
  try {
    const shared = unzip(bytes, /^xl\/sharedStrings/).flatMap(xml => xml.split('</si>').map(plain))
    const rows = unzip(bytes, /^xl\/(worksheets\/)?sheet\d*\.xml/).flatMap(xml =>
      xml
        .replace(/<f>.*?<\/f>/g, '')
        .split('</row>')
        .map(row => row.split('</c>').slice(0, -1))
        .map(cells => cells.map(cell => (/ t="s"/.test(cell) ? shared[Number(plain(cell))]! : plain(cell))).join('｜')),
    )
    const texts = unzip(bytes, /^(word\/document|ppt\/(slides\/)?slide\d+)\.xml/)
    return [...rows, ...texts.flatMap(xml => xml.split(/<\/[wa]:p>/).map(plain))].filter(line => line.trim())
  } catch {
    return [] // cut off or damaged
  }
}
const bytesAt = (url: string) => Buffer.from(fileOf(new URL(url, 'http://sandbox'))?.bytes ?? '')
export const linesAt = (url: string) => linesOf(bytesAt(url))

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
