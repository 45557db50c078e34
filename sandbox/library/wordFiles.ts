// what stands in a Word file that somebody has uploaded, and the documents that the platform writes
import { randomUUID } from 'node:crypto'
import { inflateRawSync } from 'node:zlib'
import { documentOf } from '../drawings/documents'
import { fileOf, objects } from '../files'

/** The text of one file of an archive, or nothing. */
function unzip(bytes: Buffer, name: string) {
  for (let at = bytes.indexOf('PK\x01\x02'); at >= 0; at = bytes.indexOf('PK\x01\x02', at + 4)) {
    if (bytes.toString('utf8', at + 46, at + 46 + bytes.readUInt16LE(at + 28)) !== name) continue
    const entry = bytes.readUInt32LE(at + 42)
    const start = entry + 30 + bytes.readUInt16LE(entry + 26) + bytes.readUInt16LE(entry + 28)
    const packed = bytes.subarray(start, start + bytes.readUInt32LE(at + 20))
    return (bytes.readUInt16LE(at + 10) ? inflateRawSync(packed) : packed).toString()
  }
}
const SIGNS: Record<string, string> = { '&lt;': '<', '&gt;': '>', '&quot;': '"', '&apos;': "'", '&amp;': '&' }

/** Its paragraphs; none where it is no Word file. */
export function linesOfWord(file: string | Buffer) {
  try {
    const xml = unzip(Buffer.from(file), 'word/document.xml') ?? ''
    return xml
      .split('</w:p>')
      .map(line => line.replace(/<[^>]+>/g, '').replace(/&\w+;/g, sign => SIGNS[sign] ?? ''))
      .filter(line => line.trim())
  } catch {
    return [] // cut off or damaged
  }
}
export const linesAt = (url: string) => linesOfWord(fileOf(new URL(url, 'http://sandbox'))?.bytes ?? '')

/** Keeps what the platform has written as a document, and gives its address. */
export function keepFile(ending: string, lines: string[], look?: number) {
  const key = `written/${randomUUID()}.${ending}`
  objects.set(key, documentOf(ending, lines, look)!)
  return `/oss/${key}`
}
export const keepWord = (lines: string[]) => keepFile('docx', lines)
