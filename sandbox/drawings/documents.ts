// Makes documents from texts: PDFs, Word files, spreadsheets and presentations.
import { crc32 } from 'node:zlib'
import { maxBy } from 'es-toolkit'
import { createSeededDice, rect, svg, textAt } from './svg'
import { slideTemplateByNumber } from './slides'

const u16 = (...values: number[]) => Buffer.from(Uint16Array.from(values).buffer)
const u32 = (...values: number[]) => Buffer.from(Uint32Array.from(values).buffer)

type Text = [x: number, y: number, size: number, text: string]
interface Page {
  texts: Text[]
  lines?: [x: number, y: number, toX: number, toY: number][]
  photo?: Photo
}
interface Photo {
  width: number
  height: number
  /** The colour space and the compression of the photo, in PDF syntax. */
  look: string
  bytes: Buffer
}
/**
 * Prepares a picture for a PDF. A JPEG is stored unchanged. From a PNG, only the compressed rows of pixels are stored. Returns `undefined`
 * for other kinds of pictures.
 */
export function preparePhotoForPdf(bytes: Buffer): Photo | undefined {
  const text = bytes.toString('latin1')
  if (text.startsWith('\xff\xd8')) {
    const frames = [...text.matchAll(/\xff[\xc0-\xc2]\0\x11\x08/g)].map(({ index }) => ({
      width: bytes.readUInt16BE(index + 7),
      height: bytes.readUInt16BE(index + 5),
    }))
    const frame = maxBy(frames, ({ width }) => width) // a JPEG can also contain a small preview, so the largest picture in the file counts
    return frame && { ...frame, look: '/DeviceRGB/Filter[/ASCIIHexDecode/DCTDecode]', bytes }
  }
  // A PNG must have 8 bits for each colour. Its pixels have 3 values, or 4 if the picture has transparent parts. The PDF ignores the fourth
  // value.
  const colours = { '\x08\x02': 3, '\x08\x06': 4 }[text.slice(24, 26)]
  if (!text.startsWith('\x89PNG') || !colours || bytes[28]) return
  const rows: Buffer[] = []
  for (let at = 8; at < bytes.length; at += bytes.readUInt32BE(at) + 12)
    if (text.startsWith('IDAT', at + 4)) rows.push(bytes.subarray(at + 8, at + 8 + bytes.readUInt32BE(at)))
  const [width, height] = [bytes.readUInt32BE(16), bytes.readUInt32BE(20)]
  const space = colours === 3 ? '/DeviceRGB' : '[/DeviceN[/R/G/B/A]/DeviceRGB 6 0 R]'
  const packed = `/Predictor 15/BitsPerComponent 8/Colors ${colours}/Columns ${width}`
  const look = `${space}/Filter[/ASCIIHexDecode/FlateDecode]/DecodeParms[null<<${packed}>>]`
  return { width, height, look, bytes: Buffer.concat(rows) }
}
/**
 * Makes a PDF. Positions are measured from the top left corner. No font is embedded, because every PDF reader has the Chinese font that is
 * used here.
 */
export function makePdf(...pages: Page[]) {
  const utf16 = (text: string) => Buffer.from(text, 'utf16le').swap16().toString('hex')
  const stream = (about: string, content: string) =>
    `<<${about}/Length ${content.length}>>stream\n${content}\nendstream`
  const drawPhoto = ({ width, height }: Photo) => {
    const scale = Math.min(523 / width, 770 / height)
    const [across, up] = [width * scale, height * scale]
    return `q ${across} 0 0 ${up} ${(595 - across) / 2} ${(842 - up) / 2} cm /P Do Q`
  }
  const contents = pages.map(({ texts, lines = [], photo }) =>
    [
      ...(photo ? [drawPhoto(photo)] : []),
      ...lines.map(([x, y, toX, toY]) => `${x} ${842 - y} m ${toX} ${842 - toY} l S`),
      ...texts.map(([x, y, size, text]) => `BT /F1 ${size} Tf ${x} ${842 - y} Td <${utf16(text)}> Tj ET`),
    ].join('\n'),
  )
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    `<</Type/Pages/Kids[${pages.map((_, n) => `${7 + n * 3} 0 R`).join(' ')}]/Count ${pages.length}>>`,
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[4 0 R]>>',
    '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 2>>/FontDescriptor 5 0 R/DW 1000/W[1 95 500]>>',
    '<</Type/FontDescriptor/FontName/STSong-Light/Flags 6/FontBBox[-25 -254 1000 880]/ItalicAngle 0/Ascent 880/Descent -120/CapHeight 880/StemV 93>>',
    stream('/FunctionType 4/Domain[0 1 0 1 0 1 0 1]/Range[0 1 0 1 0 1]', '{pop}'),
    ...pages.flatMap(({ photo }, n) => [
      `<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents ${8 + n * 3} 0 R/Resources<</Font<</F1 3 0 R>>/XObject<</P ${9 + n * 3} 0 R>>>>>>`,
      stream('', contents[n]!),
      photo
        ? stream(
            `/Type/XObject/Subtype/Image/Width ${photo.width}/Height ${photo.height}/BitsPerComponent 8/ColorSpace${photo.look}`,
            `${photo.bytes.toString('hex')}>`,
          )
        : 'null',
    ]),
  ]
  let file = '%PDF-1.4\n'
  const offsets = objects.map((object, i) => {
    const offset = file.length
    file += `${i + 1} 0 obj${object}\nendobj\n`
    return `${String(offset).padStart(10, '0')} 00000 n \n`
  })
  return `${file}xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${offsets.join('')}trailer<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`
}

/**
 * Returns whether a line of a document is a title, a heading or text. A short first line is the title. A short line that begins with a
 * number is a heading.
 */
const roleOf = (line: string, place: number) =>
  line.length > 40 || /[。！？：；，]$/.test(line)
    ? 'text'
    : !place
      ? 'title'
      : /^(第.{1,3}[章节讲]|[一二三四五六七八九十]+、|（.）|\d+\.\d+ )/.test(line) && line.length < 24
        ? 'heading'
        : 'text'
const textPages = (lines: string[]) => {
  const rows = lines.flatMap((line, place) => {
    const role = roleOf(line, place)
    const size = role === 'title' ? 20 : 13
    const cut = (role === 'text' ? `　　${line}` : line).match(new RegExp(`.{1,${Math.floor(451 / size)}}`, 'gu'))
    return (cut ?? []).map(text => [size, text] as const)
  })
  const count = Math.max(1, Math.ceil(rows.length / 29))
  return Array.from({ length: count }, (_, page) => ({
    texts: rows.slice(page * 29, page * 29 + 29).map(([size, text], n): Text => [72, 90 + n * 24, size, text]),
  }))
}
/** Draws the pages of a document as pictures. The document's title decides their colour. */
export function drawDocumentPages(lines: string[]) {
  const colour = `hsl(${createSeededDice(lines[0]!)(12) * 30} 55% 40%)`
  const paper = rect(0, 0, 595, 842, '#fff') + rect(0, 0, 595, 40, colour, 0, 'opacity=".85"')
  return textPages(lines).map(({ texts }) => {
    const written = texts.map(([x, y, size, text]) => textAt(x, y, size, size > 13 ? colour : '#171A23', text))
    return svg(595, 842, paper + written.join(''))
  })
}

/** Makes a ZIP archive without compression. */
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
export const WORD_MIME_TYPE = `${TYPE}wordprocessingml.document`
type Link = [type: string, part: string]
const links = (targets: Link[]) =>
  `<Relationships xmlns="${XML}/package/2006/relationships">${targets.map(([type, part], n) => `<Relationship Id="r${n + 1}" Type="${XML}/officeDocument/2006/relationships/${type}" Target="${part}.xml"/>`).join('')}</Relationships>`
/**
 * Makes an Office file from its parts, which all lie in one folder. The main part comes first. `more` contains the links from one part to
 * others.
 */
const office = (parts: [path: string, type: string, text: string][], more: Record<string, Link[]> = {}) => {
  const [folder, main] = parts[0]![0].split(/[/.]/)
  return zip({
    '[Content_Types].xml': `<Types xmlns="${XML}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>${parts.map(([path, type]) => `<Override PartName="/${path}" ContentType="${TYPE}${type}+xml"/>`).join('')}</Types>`,
    '_rels/.rels': links([['officeDocument', `${folder}/${main}`]]),
    ...Object.fromEntries(parts.map(([path, , text]) => [path, text])),
    ...Object.fromEntries(
      Object.entries(more).map(([part, targets]) => [`${folder}/_rels/${part}.xml.rels`, links(targets)]),
    ),
  })
}
const escaped = (text: string) =>
  text
    .replace(/\p{Cc}/gu, '')
    .replace(/&/g, '&amp;')
    .replace(/</g, '&lt;')
    .replace(/>/g, '&gt;')

/** The fonts of the two formats of Word files: 1 is for official documents, 2 for laws. */
const FACES = { title: ['宋体', '黑体'], heading: ['黑体', '黑体'], text: ['仿宋', '宋体'] }
export const makeWordFile = (lines: string[], format = 1) => {
  const body = lines.map((line, place) => {
    const role = roleOf(line, place)
    const placed = role === 'title' ? '<w:jc w:val="center"/>' : '<w:ind w:firstLineChars="200" w:firstLine="640"/>'
    const look = `<w:rFonts w:eastAsia="${FACES[role][format - 1]}"/>${role === 'text' ? '' : '<w:b/>'}<w:sz w:val="${role === 'title' ? 44 : 32}"/>`
    return `<w:p><w:pPr><w:spacing w:line="560" w:lineRule="exact"/>${placed}</w:pPr><w:r><w:rPr>${look}</w:rPr><w:t xml:space="preserve">${escaped(line)}</w:t></w:r></w:p>`
  })
  const text = `<w:document xmlns:w="${XML}/wordprocessingml/2006/main"><w:body>${body.join('')}</w:body></w:document>`
  return office([['word/document.xml', 'wordprocessingml.document.main', text]])
}
/** Makes a spreadsheet with one row for each line. "｜" separates the cells. */
const spreadsheet = (lines: string[]) => {
  const cell = (text: string) => `<c t="inlineStr"><is><t>${escaped(text)}</t></is></c>`
  const cells = lines.map(line => `<row>${line.split('｜').map(cell).join('')}</row>`).join('')
  const space = `xmlns="${XML}/spreadsheetml/2006/main"`
  const book = `<workbook ${space} xmlns:r="${XML}/officeDocument/2006/relationships"><sheets><sheet name="1" sheetId="1" r:id="r1"/></sheets></workbook>`
  return office(
    [
      ['xl/workbook.xml', 'spreadsheetml.sheet.main', book],
      ['xl/sheet.xml', 'spreadsheetml.worksheet', `<worksheet ${space}><sheetData>${cells}</sheetData></worksheet>`],
    ],
    { workbook: [['worksheet', 'sheet']] },
  )
}

/** The size of a layout's pixel in EMU, the unit of length in Office files. A slide is 640 pixels wide. */
const PIXEL = 19050
/**
 * Makes a presentation with one slide for each heading. If a heading has more than five sentences, it gets more slides. `template` is the
 * template's number.
 */
const slides = ([title = '', ...lines]: string[], template = 0) => {
  const {
    title: [ground, ink, x],
    shapes,
    colours,
  } = slideTemplateByNumber(template)
  const fill = (ink: number) => {
    const [hue, saturation, light] = colours[ink]!
    return `<a:solidFill><a:hslClr hue="${hue * 60000}" sat="${saturation * 1000}" lum="${light * 1000}"/></a:solidFill>`
  }
  let id = 1
  const shape = (place: number[], kind: string, look: string, text = '<a:p/>') => {
    const [x, y, width, height] = place.map(pixels => pixels * PIXEL)
    return `<p:sp><p:nvSpPr><p:cNvPr id="${++id}" name="${id}"/><p:cNvSpPr/><p:nvPr/></p:nvSpPr><p:spPr><a:xfrm><a:off x="${x}" y="${y}"/><a:ext cx="${width}" cy="${height}"/></a:xfrm><a:prstGeom prst="${kind}"><a:avLst/></a:prstGeom>${look}<a:ln><a:noFill/></a:ln></p:spPr><p:txBody><a:bodyPr><a:normAutofit/></a:bodyPr>${text}</p:txBody></p:sp>`
  }
  const write = (place: number[], size: number, ink: number, texts: string[]) => {
    const look = `<a:pPr><a:spcAft><a:spcPts val="1000"/></a:spcAft></a:pPr><a:r><a:rPr lang="zh-CN" sz="${size * 100}" b="${Number(size > 20)}">${fill(ink)}</a:rPr>`
    const written = texts.map(text => `<a:p>${look}<a:t>${escaped(text)}</a:t></a:r></a:p>`)
    return shape(place, 'rect', '<a:noFill/>', written.join(''))
  }

  const topics: [heading: string, points: string[]][] = []
  for (const line of lines)
    if (roleOf(line, 1) === 'heading') topics.push([line, []])
    else
      for (const point of line.match(/[^。；！？]+[。；！？]?/g) ?? []) {
        if ((topics.at(-1)?.[1].length ?? 5) === 5) topics.push([topics.at(-1)?.[0] ?? title, []])
        topics.at(-1)![1].push(point)
      }
  const space = `xmlns:a="${XML}/drawingml/2006/main" xmlns:r="${XML}/officeDocument/2006/relationships" xmlns:p="${XML}/presentationml/2006/main"`
  const page = (body = '', colour = '<a:solidFill><a:srgbClr val="FFFFFF"/></a:solidFill>') =>
    `<p:cSld><p:bg><p:bgPr>${colour}<a:effectLst/></p:bgPr></p:bg><p:spTree><p:nvGrpSpPr><p:cNvPr id="1" name=""/><p:cNvGrpSpPr/><p:nvPr/></p:nvGrpSpPr><p:grpSpPr/>${body}</p:spTree></p:cSld>`
  const titleShapes = shapes.map(([x, y, width, height, ink, round]) =>
    shape([x, y, width, height], round ? 'ellipse' : 'rect', fill(ink)),
  )
  const pages = [
    page(titleShapes.join('') + write([x, 90, x < 100 ? 420 : 290, 190], 36, ink, [title]), fill(ground)),
    ...topics.map(([heading, points]) => {
      const edge = shape([0, 0, 14, 360], 'rect', fill(0))
      return page(edge + write([36, 24, 570, 50], 28, 0, [heading]) + write([36, 86, 570, 250], 20, 0, points))
    }),
  ]

  const colour = (name: string) => `<a:${name}><a:srgbClr val="${name === 'dk1' ? '000000' : 'FFFFFF'}"/></a:${name}>`
  const accents = [1, 2, 3, 4, 5, 6].map(n => `accent${n}`)
  const scheme = ['dk1', 'lt1', 'dk2', 'lt2', ...accents, 'hlink', 'folHlink'].map(colour).join('')
  const face = '<a:latin typeface="Arial"/><a:ea typeface=""/><a:cs typeface=""/>'
  const plain = '<a:solidFill><a:schemeClr val="phClr"/></a:solidFill>'
  const styles = Object.entries({
    fill: plain,
    ln: `<a:ln>${plain}</a:ln>`,
    effect: '<a:effectStyle><a:effectLst/></a:effectStyle>',
    bgFill: plain,
  }).map(([name, style]) => `<a:${name}StyleLst>${style.repeat(3)}</a:${name}StyleLst>`)
  const map = [...accents, 'hlink', 'folHlink'].map(name => ` ${name}="${name}"`).join('')
  const main = `<p:sldMasterIdLst><p:sldMasterId id="2147483648" r:id="r1"/></p:sldMasterIdLst><p:sldIdLst>${pages.map((_, n) => `<p:sldId id="${256 + n}" r:id="r${n + 3}"/>`).join('')}</p:sldIdLst><p:sldSz cx="${640 * PIXEL}" cy="${360 * PIXEL}"/><p:notesSz cx="6858000" cy="9144000"/>`
  const master = `${page()}<p:clrMap bg1="lt1" tx1="dk1" bg2="lt2" tx2="dk2"${map}/><p:sldLayoutIdLst><p:sldLayoutId id="2147483649" r:id="r1"/></p:sldLayoutIdLst>`
  const theme = `<a:themeElements><a:clrScheme name="1">${scheme}</a:clrScheme><a:fontScheme name="1"><a:majorFont>${face}</a:majorFont><a:minorFont>${face}</a:minorFont></a:fontScheme><a:fmtScheme name="1">${styles.join('')}</a:fmtScheme></a:themeElements>`
  const part = (name: string, type: string, tag: string, body: string): [string, string, string] => [
    `ppt/${name}.xml`,
    type,
    `<${tag} ${space}>${body}</${tag.split(' ')[0]}>`,
  ]
  return office(
    [
      part('presentation', 'presentationml.presentation.main', 'p:presentation', main),
      part('master', 'presentationml.slideMaster', 'p:sldMaster', master),
      part('layout', 'presentationml.slideLayout', 'p:sldLayout', page()),
      part('theme', 'theme', 'a:theme name="1"', theme),
      ...pages.map((body, n) => part(`slide${n}`, 'presentationml.slide', 'p:sld', body)),
    ],
    {
      presentation: [
        ['slideMaster', 'master'],
        ['theme', 'theme'],
        ...pages.map((_, n): Link => ['slide', `slide${n}`]),
      ],
      master: [
        ['slideLayout', 'layout'],
        ['theme', 'theme'],
      ],
      layout: [['slideMaster', 'master']],
      ...Object.fromEntries(pages.map((_, n) => [`slide${n}`, [['slideLayout', 'layout']] as Link[]])),
    },
  )
}

const makers: Record<string, [type: string, make: (lines: string[], look?: number) => string | Buffer]> = {
  pdf: ['application/pdf', lines => makePdf(...textPages(lines))],
  docx: [WORD_MIME_TYPE, makeWordFile],
  xlsx: [`${TYPE}spreadsheetml.sheet`, spreadsheet],
  pptx: [`${TYPE}presentationml.presentation`, slides],
  txt: ['text/plain; charset=utf-8', lines => lines.join('\n')],
}
const MARKUP = /<\/?(?:\d|[a-z]\w*)(?:\s[^<>]*)?>/gi
/**
 * Makes a document from these lines. The first line is its title. `ending` is the file extension. `look` is the format of a Word file or
 * the template of a presentation. Returns `undefined` for a file extension that is not supported.
 */
export function makeDocument(ending: string, lines: string[], look?: number) {
  const [type, make] = makers[ending] ?? []
  const plain = lines.map(line => line.replace(MARKUP, ''))
  return type && make ? { type, bytes: make(plain, look) } : undefined
}
