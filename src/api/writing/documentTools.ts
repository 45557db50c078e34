import { platform } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A file that the user has brought for one of the tools. */
export interface PdfToolFile {
  id: Id
  fileName: string
  fileIcon: string
  createTime: string
  fileUrl: string
  /** Bytes; 0 for documents. */
  size: number
}
export const ConversionState = { done: 1, failed: 2 } as const
export interface ConversionRecord {
  id: Id
  conversion: string
  fileName: string
  fileIcon: string
  createTime: string
  /** A `ConversionState`; any other one is still running. */
  state: number
  conversionFile?: string
  /** All pictures of the result, joined by ",". */
  convertFileList?: string
}

export const pdfocrFilePage = platform.get<PageQuery & { conversion: string }, PageResult<PdfToolFile>>(
  'pdf-ocr/filePage',
)
export const pdfocrAdd = platform.form<{ conversion: string; fileName: string; url: string; size: number }>(
  'pdf-ocr/add',
)
export const pdfocrDelete = platform.form<{ id: Id }>('pdf-ocr/delete')

/** These start a job and answer its id; `poIds` joined by ",". */
export const pdfocrConversion = platform.form<{ poId: Id }, Id>('pdf-ocr/conversion')
export const imagesToPdf = platform.form<{ poIds: string }, Id>('pdf-ocr/imagesToPdf')
/** Merges or compresses. */
export const batchConversion = platform.form<{ poIds: string }, Id>('pdf-ocr/pdfedit')
export const batchScan = platform.post<{ conversion: string; urls: string[] }, Id>('pdf-ocr/batchScan')
/** How the job stands. Code 200: done, 415: failed, else running. */
export const pdfocrFindResult = platform.get<{ id: Id }>('pdf-ocr/findResult')

export const pdfocrConversionPage = platform.get<PageQuery & { conversion: string }, PageResult<ConversionRecord>>(
  'pdf-ocr/conversionPage',
)
export const deleteConversion = platform.form<{ id: Id }>('pdf-ocr/deleteConversion')
/** Cleans a picture at once. Both pictures are data addresses without their beginning, in JSON text with `image_processed` or `result`. */
export const documentImageProcessing = platform.form<{ type: string; image: string }, string>(
  'ocr/documentImageProcessing',
)
