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

/** `type`: 1 for official documents, 2 for laws and regulations. */
export const wordTypeSettingBatch = platform.post<{ files: TypesettingFile[]; type: 1 | 2 }, TypesettingResult[]>(
  'aiwriting/wordTypeSettingBatch',
)
export const typeSettingRecord = platform.post<PageQuery, PageResult<TypesettingResult>>('aiwriting/typeSettingRecord')
