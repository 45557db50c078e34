/** A tool that converts files. Pages find it by the index of its group and its index in that group. */
export interface FileTool {
  name: string
  icon: string
  /** Tells the user what the tool does. */
  content: string
  conversion: string
  /** The extensions of the files that the tool accepts. */
  type: string[]
  /** Set if the tool takes several files at once: `edit` for tools that change PDF files, `pictures` for pictures. */
  many?: 'edit' | 'pictures'
  /** The text of the button that starts the tool. */
  verb?: string
}
/**
 * A tool for photos. With `type`, the tool scans a photo into a document; `type` names this conversion. With `fun`, the tool cleans the
 * picture; `fun` is the platform's number for the way of cleaning.
 */
export interface PhotoTool {
  name: string
  icon: string
  type?: string
  fun?: string
}

const PDF = ['pdf']

export const fileTools: FileTool[][] = [
  [
    {
      name: 'PDF转Excel',
      icon: 'i-lucide-file-spreadsheet text-ok',
      content: '把PDF里的表格变成可编辑的Excel',
      conversion: 'PDF_TO_EXCEL',
      type: PDF,
    },
    {
      name: 'PDF转图片',
      icon: 'i-lucide-file-image text-brand',
      content: '每一页存成一张清晰的图片',
      conversion: 'PDF_TO_IMAGE',
      type: PDF,
    },
    {
      name: 'PDF转PPT',
      icon: 'i-lucide-presentation text-price',
      content: '把PDF变成可编辑的演示文稿',
      conversion: 'PDF_TO_PPT',
      type: PDF,
    },
    {
      name: 'PDF转TXT',
      icon: 'i-lucide-file-text text-second',
      content: '取出PDF里的全部文字',
      conversion: 'PDF_TO_TXT',
      type: PDF,
    },
    {
      name: 'PDF转Word',
      icon: 'i-lucide-file-type text-brand',
      content: '把PDF变成可编辑的Word文档',
      conversion: 'PDF_TO_WORD',
      type: PDF,
    },
  ],
  [
    {
      name: 'CAD转PDF',
      icon: 'i-lucide-drafting-compass text-second',
      content: '不装制图软件也能查看图纸',
      conversion: 'CAD_TO_PDF',
      type: ['dwg'],
    },
    {
      name: 'Excel转PDF',
      icon: 'i-lucide-file-spreadsheet text-ok',
      content: '把工作簿变成版式固定的PDF',
      conversion: 'EXCEL_TO_PDF',
      type: ['xls', 'xlsx'],
    },
    {
      name: '图片转PDF',
      icon: 'i-lucide-images text-brand',
      content: '把一张或多张图片合成一份PDF',
      conversion: 'IMAGE_TO_PDF',
      type: ['jpg', 'png'],
      many: 'pictures',
    },
    {
      name: 'PPT转PDF',
      icon: 'i-lucide-presentation text-price',
      content: '把演示文稿变成版式固定的PDF',
      conversion: 'PPT_TO_PDF',
      type: ['ppt', 'pptx'],
    },
    {
      name: 'Word转PDF',
      icon: 'i-lucide-file-type text-brand',
      content: '把Word文档变成版式固定的PDF',
      conversion: 'WORD_TO_PDF',
      type: ['doc', 'docx'],
    },
  ],
  [
    {
      name: '合并PDF',
      icon: 'i-lucide-combine text-brand',
      content: '按选择的顺序，把多份PDF合成一份',
      conversion: 'PDF_MERGE',
      type: PDF,
      many: 'edit',
      verb: '合并',
    },
    {
      name: '压缩PDF',
      icon: 'i-lucide-file-archive text-brand',
      content: '让PDF更小，方便发送和保存',
      conversion: 'PDF_COMPRESS',
      type: PDF,
      many: 'edit',
      verb: '压缩',
    },
  ],
]

export const photoTools: PhotoTool[] = [
  { name: '拍图转Excel', icon: 'i-lucide-table text-ok', type: 'IMAGE_TO_EXCEL' },
  { name: '拍图转Word', icon: 'i-lucide-scan-text text-brand', type: 'IMAGE_TO_DOCX' },
  { name: '书籍扫描', icon: 'i-lucide-book-open text-brand', type: 'IMAGE_TO_CORRECTION' },
  { name: '文件扫描', icon: 'i-lucide-scan-line text-brand', type: 'FILE_SCAN' },
  { name: '图片矫正增强', icon: 'i-lucide-wand-sparkles text-brand', fun: '1' },
  { name: '图片去手写', icon: 'i-lucide-eraser text-brand', fun: '2' },
  { name: '图片去摩尔纹', icon: 'i-lucide-waves text-brand', fun: '3' },
  { name: '图片去底纹', icon: 'i-lucide-grid-3x3 text-brand', fun: '4' },
]

interface ConversionTimeRule {
  /** This estimate of the conversion time applies to files with more than `minSize` and at most `maxSize` kilobytes. */
  minSize: number
  maxSize?: number
  time: string
  /** The time between two steps of the progress bar, in ms. */
  speed: number
}
const timeRules: ConversionTimeRule[] = [
  { minSize: 0, maxSize: 1024, time: '10秒', speed: 500 },
  { minSize: 1024, maxSize: 5120, time: '30秒', speed: 1200 },
  { minSize: 5120, maxSize: 10240, time: '1分钟', speed: 2500 },
  { minSize: 10240, time: '2分钟', speed: 5000 },
]
/** Returns how long a conversion will take. For files of unknown size it returns a default. */
export const estimateConversionTime = (bytes: number) =>
  timeRules.find(({ minSize, maxSize = Infinity }) => bytes / 1024 > minSize && bytes / 1024 <= maxSize) ?? {
    time: '30秒',
    speed: 1000,
  }
