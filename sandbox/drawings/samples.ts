// Files that are no pictures, made here: a ringtone, a font without letters, documents that open.
import fs from 'node:fs'
import { crc32 } from 'node:zlib'
import { once } from 'es-toolkit'

const u16 = (...values: number[]) => Buffer.from(Uint16Array.from(values).buffer)
const u32 = (...values: number[]) => Buffer.from(Uint32Array.from(values).buffer)

/** Eight soft notes and a pause, three seconds, to be looped. */
function ringtone() {
  const rate = 11025
  const notes = [659, 784, 988, 784, 659, 784, 988, 1175]
  const samples = Buffer.alloc(rate * 3, 128)
  notes.forEach((pitch, note) => {
    for (let i = 0; i < rate / 2; i++) {
      const at = Math.floor((note * rate) / 4) + i
      samples[at]! += Math.round(50 * Math.exp((-9 * i) / rate) * Math.sin((2 * Math.PI * pitch * i) / rate))
    }
  })
  return Buffer.concat([
    Buffer.from('RIFF'),
    u32(36 + samples.length),
    Buffer.from('WAVEfmt '),
    u32(16),
    u16(1, 1),
    u32(rate, rate),
    u16(1, 8),
    Buffer.from('data'),
    u32(samples.length),
    samples,
  ])
}

/** It loads, and every text falls through to the next font, whose height it has. All is in words of two bytes, the high one first. */
function font() {
  const zeros = (count: number) => Array<number>(count).fill(0)
  const tables = {
    'OS/2': [0, 500, 400, 5, ...zeros(36)],
    cmap: [0, 1, 3, 1, 0, 12, 4, 24, 0, 2, 2, 0, 0, 0xffff, 0, 0xffff, 1, 0],
    glyf: zeros(2),
    head: [1, 0, 1, 0, 0, 0, 0x5f0f, 0x3cf5, 0, 1000, ...zeros(13), 8, 2, 0, 0, 0],
    hhea: [1, 0, 1160, -288, ...zeros(13), 1],
    hmtx: [500, 0],
    loca: [0, 0],
    maxp: [1, 0, 1, 0, 0, 0, 0, 2, ...zeros(8)],
    name: [0, 0, 6, 0],
    post: [3, 0, ...zeros(14)],
  }
  let offset = 12 + 16 * 10
  const entries = Object.entries(tables).map(([tag, { length }]) => {
    offset += length * 2
    return Buffer.concat([Buffer.from(tag), u16(0, 0, 0, offset - length * 2, 0, length * 2).swap16()])
  })
  const bodies = u16(...Object.values(tables).flat()).swap16()
  return Buffer.concat([u16(1, 0, 10, 128, 3, 32).swap16(), ...entries, bodies])
}

type Text = [x: number, y: number, size: number, text: string]
/** One page, measured from its top left. The reader brings the letters: every one knows this font for Chinese. */
export function pdf(texts: Text[], lines: [x: number, y: number, toX: number, toY: number][] = []) {
  const utf16 = (text: string) => Buffer.from(text, 'utf16le').swap16().toString('hex')
  const content = [
    ...lines.map(([x, y, toX, toY]) => `${x} ${842 - y} m ${toX} ${842 - toY} l S`),
    ...texts.map(([x, y, size, text]) => `BT /F1 ${size} Tf ${x} ${842 - y} Td <${utf16(text)}> Tj ET`),
  ].join('\n')
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${content.length}>>stream\n${content}\nendstream`,
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[6 0 R]>>',
    '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 2>>/FontDescriptor 7 0 R/DW 1000/W[1 95 500]>>',
    '<</Type/FontDescriptor/FontName/STSong-Light/Flags 6/FontBBox[-25 -254 1000 880]/ItalicAngle 0/Ascent 880/Descent -120/CapHeight 880/StemV 93>>',
  ]
  let file = '%PDF-1.4\n'
  const offsets = objects.map((object, i) => {
    const offset = file.length
    file += `${i + 1} 0 obj${object}\nendobj\n`
    return `${String(offset).padStart(10, '0')} 00000 n \n`
  })
  return `${file}xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${offsets.join('')}trailer<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`
}
const paragraphs = [
  '一、双方本着平等、自愿的原则，就本文件所列事项达成一致。',
  '二、服务内容、交付时间与费用以双方确认的清单为准。',
  '三、任何一方需要变更的，应当提前五个工作日书面通知对方。',
  '四、因履行产生争议的，双方先行协商；协商不成的，由平台调解。',
  '五、本文件一式两份，双方各执一份，自签字之日起生效。',
]
const documentOf = (title: string) =>
  pdf([[72, 110, 22, title], ...paragraphs.map((line, n): Text => [72, 170 + n * 34, 13, line])])

/** An archive without compression. */
function zip(files: Record<string, string>) {
  let offset = 0
  const list: Buffer[] = []
  const bodies = Object.entries(files).map(([path, text]) => {
    const [name, bytes] = [Buffer.from(path), Buffer.from(text)]
    const about = [u16(20, 0, 0, 0, 0), u32(crc32(bytes), bytes.length, bytes.length), u16(name.length, 0)]
    list.push(u32(0x02014b50), u16(20), ...about, u16(0, 0, 0), u32(0, offset), name)
    const body = Buffer.concat([u32(0x04034b50), ...about, name, bytes])
    offset += body.length
    return body
  })
  const index = Buffer.concat(list)
  const end = [u32(0x06054b50), u16(0, 0, bodies.length, bodies.length), u32(index.length, offset), u16(0)]
  return Buffer.concat([...bodies, index, ...end])
}

const XML = 'http://schemas.openxmlformats.org'
const TYPE = 'application/vnd.openxmlformats-officedocument.'
export const WORD = `${TYPE}wordprocessingml.document`
const links = (type: string, target: string) =>
  `<Relationships xmlns="${XML}/package/2006/relationships"><Relationship Id="r1" Type="${XML}/officeDocument/2006/relationships/${type}" Target="${target}"/></Relationships>`
/** Its parts, each of a type, the main one first; `more` files say how they hang together. */
const office = (parts: [path: string, type: string, text: string][], more: Record<string, string> = {}) =>
  zip({
    '[Content_Types].xml': `<Types xmlns="${XML}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>${parts.map(([path, type]) => `<Override PartName="/${path}" ContentType="${TYPE}${type}+xml"/>`).join('')}</Types>`,
    '_rels/.rels': links('officeDocument', parts[0]![0]),
    ...Object.fromEntries(parts.map(([path, , text]) => [path, text])),
    ...more,
  })
export const word = (lines: string[]) => {
  const body = lines.map(line => `<w:p><w:r><w:t>${line}</w:t></w:r></w:p>`).join('')
  const text = `<w:document xmlns:w="${XML}/wordprocessingml/2006/main"><w:body>${body}</w:body></w:document>`
  return office([['word/document.xml', 'wordprocessingml.document.main', text]])
}
const table = (title: string) => {
  const rows = [[title], ['项目', '金额'], ['差旅', '3280'], ['招待', '960'], ['办公', '1475']]
  const cell = (text: string) => `<c t="inlineStr"><is><t>${text}</t></is></c>`
  const cells = rows.map(row => `<row>${row.map(cell).join('')}</row>`).join('')
  const space = `xmlns="${XML}/spreadsheetml/2006/main"`
  const book = `<workbook ${space} xmlns:r="${XML}/officeDocument/2006/relationships"><sheets><sheet name="1" sheetId="1" r:id="r1"/></sheets></workbook>`
  return office(
    [
      ['xl/workbook.xml', 'spreadsheetml.sheet.main', book],
      ['xl/sheet.xml', 'spreadsheetml.worksheet', `<worksheet ${space}><sheetData>${cells}</sheetData></worksheet>`],
    ],
    { 'xl/_rels/workbook.xml.rels': links('worksheet', 'sheet.xml') },
  )
}
/** A presentation without slides. */
const slides = () => {
  const text = `<p:presentation xmlns:p="${XML}/presentationml/2006/main"><p:notesSz cx="6858000" cy="9144000"/></p:presentation>`
  return office([['ppt/presentation.xml', 'presentationml.presentation.main', text]])
}
const makers: Record<string, [type: string, make: (title: string) => string | Buffer]> = {
  mp3: ['audio/wav', once(ringtone)], // each recording has it, in each new world
  ttf: ['font/ttf', font],
  mp4: ['video/mp4', () => fs.readFileSync(new URL('clip.mp4', import.meta.url))],
  pdf: ['application/pdf', documentOf],
  docx: [WORD, title => word([title, ...paragraphs])],
  xlsx: [`${TYPE}spreadsheetml.sheet`, table],
  pptx: [`${TYPE}presentationml.presentation`, slides],
  txt: ['text/plain; charset=utf-8', () => '示例文本'],
}

/** The sample for a name that ends in one of these, or nothing. A document is headed by its name. */
export function sample(name: string) {
  const [, title = '', ending = ''] = /([^/]*)\.(\w+)$/.exec(decodeURIComponent(name)) ?? []
  const [type, make] = makers[ending] ?? []
  return type && make && { type, bytes: make(/\p{Script=Han}/u.test(title) ? title : '服务约定书') }
}
