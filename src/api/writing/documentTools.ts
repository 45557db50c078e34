import { platform } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A file that the user has uploaded to convert, merge or compress it. */
export interface PdfToolFile {
  id: Id
  fileName: string
  fileIcon: string
  createTime: string
  fileUrl: string
  /** The size of a picture in bytes. For all other files, it is 0. */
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
  { shows: 'toolFiles' },
)
export const pdfocrAdd = platform.form<{ conversion: string; fileName: string; url: string; size: number }>(
  'pdf-ocr/add',
  { changes: 'toolFiles' },
)
export const pdfocrDelete = platform.form<{ id: Id }>('pdf-ocr/delete', { changes: 'toolFiles' })

/** Starts to convert a file. Returns the id with which the app requests the state of the conversion. */
export const pdfocrConversion = platform.form<{ poId: Id }, Id>('pdf-ocr/conversion', { changes: 'documents' })
/** Starts to make one PDF file from several pictures. `poIds` are the ids of the pictures, joined by ",". */
export const imagesToPdf = platform.form<{ poIds: string }, Id>('pdf-ocr/imagesToPdf', { changes: 'documents' })
/** Starts to merge or compress PDF files. `poIds` are the ids of the files, joined by ",". */
export const batchConversion = platform.form<{ poIds: string }, Id>('pdf-ocr/pdfedit', { changes: 'documents' })
/** Starts to convert the photos at the addresses `urls`. Returns the id with which the app requests the state of the conversion. */
export const batchScan = platform.post<{ conversion: string; urls: string[] }, Id>('pdf-ocr/batchScan', {
  changes: 'documents',
})
/** Returns the state of a conversion. Code 200: finished. Code 415: failed. Any other code: still running. */
export const pdfocrFindResult = platform.get<{ id: Id }>('pdf-ocr/findResult')

export const pdfocrConversionPage = platform.get<PageQuery & { conversion: string }, PageResult<ConversionRecord>>(
  'pdf-ocr/conversionPage',
  { shows: 'documents' },
)
export const deleteConversion = platform.form<{ id: Id }>('pdf-ocr/deleteConversion', { changes: 'documents' })
/**
 * Improves the photo of a document, for example by removing handwriting. `image` is the photo as a data URL. The answer is JSON text that
 * contains the new picture in base64, as `image_processed` or `result`.
 */
export const documentImageProcessing = platform.form<{ type: string; image: string }, string>(
  'ocr/documentImageProcessing',
)
