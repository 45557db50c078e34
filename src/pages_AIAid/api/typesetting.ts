import { service } from '@/api/endpoint'
import type { PageQuery, PageResult } from '@/utils/request'

const base = service('/inkvaleapi/')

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
export const wordTypeSettingBatch = base.post<{ files: TypesettingFile[]; type: 1 | 2 }, TypesettingResult[]>(
  'aiwriting/wordTypeSettingBatch',
)
export const typeSettingRecord = base.post<PageQuery, PageResult<TypesettingResult>>('aiwriting/typeSettingRecord')
