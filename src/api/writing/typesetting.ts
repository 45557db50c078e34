import { platform } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'

export interface TypesettingFile {
  url: string
  name: string
}
export interface TypesettingResult {
  id?: string | number
  fileName: string
  filePath: string
}

/** The layouts that the platform offers: for official documents, and for laws. */
export const DocumentLayout = { official: 1, law: 2 } as const
export type DocumentLayout = (typeof DocumentLayout)[keyof typeof DocumentLayout]
export const wordTypeSettingBatch = platform.post<
  { files: TypesettingFile[]; type: DocumentLayout },
  TypesettingResult[]
>('aiwriting/wordTypeSettingBatch', { changes: 'documents' })
export const typeSettingRecord = platform.post<PageQuery, PageResult<TypesettingResult>>(
  'aiwriting/typeSettingRecord',
  { shows: 'documents' },
)
