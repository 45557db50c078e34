// Files that are no pictures, made here: a ringtone, a font without letters, documents that open.
import fs from 'node:fs'
import { crc32 } from 'node:zlib'
import { once } from 'es-toolkit'

const big = (size: 2 | 4, values: number[]) =>
  Buffer.concat(
    values.map(value => {
      const bytes = Buffer.alloc(size)
      bytes.writeIntBE(value | 0, 0, size)
      return bytes
    }),
  )
const u16 = (...values: number[]) =>
  big(
    2,
    values.map(value => (value << 16) >> 16),
  )
const u32 = (...values: number[]) => big(4, values)
const little = (...pairs: [size: number, value: number][]) =>
  Buffer.concat(
    pairs.map(([size, value]) => {
      const bytes = Buffer.alloc(size)
      bytes.writeUIntLE(value, 0, size)
      return bytes
    }),
  )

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
    little([4, 36 + samples.length]),
    Buffer.from('WAVEfmt '),
    little([4, 16], [2, 1], [2, 1], [4, rate], [4, rate], [2, 1], [2, 8]),
    Buffer.from('data'),
    little([4, samples.length]),
    samples,
  ])
}

/** It loads, and every text falls through to the next font, whose height it has. */
function font() {
  const tables: Record<string, Buffer> = {
    'OS/2': Buffer.concat([u16(0, 500, 400, 5, 0), Buffer.alloc(68)]),
    cmap: Buffer.concat([u16(0, 1, 3, 1), u32(12), u16(4, 24, 0, 2, 2, 0, 0, 0xffff, 0, 0xffff, 1, 0)]),
    glyf: Buffer.alloc(4),
    head: Buffer.concat([
      u32(0x10000, 0x10000, 0, 0x5f0f3cf5),
      u16(0, 1000),
      Buffer.alloc(16),
      u16(0, 0, 0, 0, 0, 8, 2, 0, 0),
    ]),
    hhea: Buffer.concat([u32(0x10000), u16(1160, -288), Buffer.alloc(26), u16(1)]),
    hmtx: u16(500, 0),
    loca: u16(0, 0),
    maxp: Buffer.concat([u32(0x10000), u16(1, 0, 0, 0, 0, 2), Buffer.alloc(16)]),
    name: u16(0, 0, 6),
    post: Buffer.concat([u32(0x30000), Buffer.alloc(28)]),
  }
  let offset = 12 + 16 * 10
  const entries: Buffer[] = []
  const bodies = Object.entries(tables).map(([tag, table]) => {
    entries.push(Buffer.from(tag), u32(0, offset, table.length))
    const padded = Buffer.concat([table, Buffer.alloc(-table.length & 3)])
    offset += padded.length
    return padded
  })
  return Buffer.concat([u32(0x10000), u16(10, 128, 3, 32), ...entries, ...bodies])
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
    const about = little(
      [2, 20],
      [2, 0],
      [2, 0],
      [4, 0],
      [4, crc32(bytes)],
      [4, bytes.length],
      [4, bytes.length],
      [2, name.length],
      [2, 0],
    )
    list.push(little([4, 0x02014b50], [2, 20]), about, little([2, 0], [2, 0], [2, 0], [4, 0], [4, offset]), name)
    const body = Buffer.concat([little([4, 0x04034b50]), about, name, bytes])
    offset += body.length
    return body
  })
  const count = bodies.length
  const index = Buffer.concat(list)
  return Buffer.concat([
    ...bodies,
    index,
    little([4, 0x06054b50], [4, 0], [2, count], [2, count], [4, index.length], [4, offset], [2, 0]),
  ])
}

const office = 'http://schemas.openxmlformats.org'
export const WORD = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'
export const word = (lines: string[]) =>
  zip({
    '[Content_Types].xml': `<Types xmlns="${office}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/word/document.xml" ContentType="application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml"/></Types>`,
    '_rels/.rels': `<Relationships xmlns="${office}/package/2006/relationships"><Relationship Id="r1" Type="${office}/officeDocument/2006/relationships/officeDocument" Target="word/document.xml"/></Relationships>`,
    'word/document.xml': `<w:document xmlns:w="${office}/wordprocessingml/2006/main"><w:body>${lines.map(line => `<w:p><w:r><w:t>${line}</w:t></w:r></w:p>`).join('')}</w:body></w:document>`,
  })
const table = (title: string) => {
  const rows = [[title], ['项目', '金额'], ['差旅', '3280'], ['招待', '960'], ['办公', '1475']]
  const cell = (text: string) => `<c t="inlineStr"><is><t>${text}</t></is></c>`
  return zip({
    '[Content_Types].xml': `<Types xmlns="${office}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/xl/workbook.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.sheet.main+xml"/><Override PartName="/xl/sheet.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.worksheet+xml"/></Types>`,
    '_rels/.rels': `<Relationships xmlns="${office}/package/2006/relationships"><Relationship Id="r1" Type="${office}/officeDocument/2006/relationships/officeDocument" Target="xl/workbook.xml"/></Relationships>`,
    'xl/workbook.xml': `<workbook xmlns="${office}/spreadsheetml/2006/main" xmlns:r="${office}/officeDocument/2006/relationships"><sheets><sheet name="1" sheetId="1" r:id="r1"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': `<Relationships xmlns="${office}/package/2006/relationships"><Relationship Id="r1" Type="${office}/officeDocument/2006/relationships/worksheet" Target="sheet.xml"/></Relationships>`,
    'xl/sheet.xml': `<worksheet xmlns="${office}/spreadsheetml/2006/main"><sheetData>${rows.map(row => `<row>${row.map(cell).join('')}</row>`).join('')}</sheetData></worksheet>`,
  })
}
/** A presentation without slides. */
const slides = () =>
  zip({
    '[Content_Types].xml': `<Types xmlns="${office}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/ppt/presentation.xml" ContentType="application/vnd.openxmlformats-officedocument.presentationml.presentation.main+xml"/></Types>`,
    '_rels/.rels': `<Relationships xmlns="${office}/package/2006/relationships"><Relationship Id="r1" Type="${office}/officeDocument/2006/relationships/officeDocument" Target="ppt/presentation.xml"/></Relationships>`,
    'ppt/presentation.xml': `<p:presentation xmlns:p="${office}/presentationml/2006/main"><p:notesSz cx="6858000" cy="9144000"/></p:presentation>`,
  })
const makers: Record<string, [type: string, make: (title: string) => string | Buffer]> = {
  mp3: ['audio/wav', once(ringtone)], // each recording has it, in each new world
  ttf: ['font/ttf', font],
  mp4: ['video/mp4', () => fs.readFileSync(new URL('clip.mp4', import.meta.url))],
  pdf: ['application/pdf', documentOf],
  docx: [WORD, title => word([title, ...paragraphs])],
  xlsx: ['application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', table],
  pptx: ['application/vnd.openxmlformats-officedocument.presentationml.presentation', slides],
  txt: ['text/plain; charset=utf-8', () => '示例文本'],
}

/** The sample for a name that ends in one of these, or nothing. A document is headed by its name. */
export function sample(name: string) {
  const [, title = '', ending = ''] = /([^/]*)\.(\w+)$/.exec(decodeURIComponent(name)) ?? []
  const [type, make] = makers[ending] ?? []
  return type && make && { type, bytes: make(/\p{Script=Han}/u.test(title) ? title : '服务约定书') }
}
