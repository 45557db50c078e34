import { platform } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A file that the user has uploaded for one of the tools. */
export interface PdfToolFile {
  id: Id
  fileName: string
  fileIcon: string
  createTime: string
  fileUrl: string
  /** The size of the file in bytes; 0 for documents. */
  size: number
}
export const ConversionState = { done: 1, failed: 2 } as const
export interface ConversionRecord {
  id: Id
  conversion: string
  fileName: string
  fileIcon: string
  createTime: string
  /** The state of the conversion, one of `ConversionState`. Any other number means that it is still running. */
  state: number
  conversionFile?: string
  /** The addresses of all pictures of the result, joined by ",". */
  convertFileList?: string
}

export const pdfocrFilePage = platform.get<PageQuery & { conversion: string }, PageResult<PdfToolFile>>(
  'pdf-ocr/filePage',
)
export const pdfocrAdd = platform.form<{ conversion: string; fileName: string; url: string; size: number }>(
  'pdf-ocr/add',
)
export const pdfocrDelete = platform.form<{ id: Id }>('pdf-ocr/delete')

/** The following requests start to convert files and return the id of the job. `poIds` are joined by ",". */
export const pdfocrConversion = platform.form<{ poId: Id }, Id>('pdf-ocr/conversion')
export const imagesToPdf = platform.form<{ poIds: string }, Id>('pdf-ocr/imagesToPdf')
/** Merges or compresses PDF files. */
export const batchConversion = platform.form<{ poIds: string }, Id>('pdf-ocr/pdfedit')
export const batchScan = platform.post<{ conversion: string; urls: string[] }, Id>('pdf-ocr/batchScan')
/** Returns the state of a conversion. Code 200: finished. Code 415: failed. Any other code: still running. */
export const pdfocrFindResult = platform.get<{ id: Id }>('pdf-ocr/findResult')

export const pdfocrConversionPage = platform.get<PageQuery & { conversion: string }, PageResult<ConversionRecord>>(
  'pdf-ocr/conversionPage',
)
export const deleteConversion = platform.form<{ id: Id }>('pdf-ocr/deleteConversion')
/**
 * Cleans the photo of a document. The body contains the picture in base64; so does the answer, as JSON text with `image_processed` or
 * `result`.
 */
export const documentImageProcessing = platform.form<{ type: string; image: string }, string>(
  'ocr/documentImageProcessing',
)
