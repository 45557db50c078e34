import { essay } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'
import type { CheckedSentence } from '@/utils/text/proofreading'

/** An expanded answer, or a polished manuscript. */
export interface ExpansionRecord {
  id: Id
  /** The record of its proofreading. */
  vcRecordId: Id
  createTime: string
  /** What the user had written. */
  originalContent: string
  /** A `MarkedDocument` as JSON text. */
  expansionContent?: string | null
}
export interface ExpansionHistoryDetail extends Partial<ExpansionRecord> {
  /** The checked text, with what has been accepted so far. */
  verificationContent?: string | null
  datailsList?: CheckedSentence[] | null
}
/** Takes a use of the essay pack and answers the job. */
export const finalExpansionResult = essay.post<
  { areacode: Id; originalContent: string; verificationContent: string; vcRecordId: Id },
  Id
>('finalExpansionResult')
/** 200 with a `MarkedDocument` as JSON text, 2004 still running; anything else has failed. */
export const getExpansionResultByExpandId = essay.post<{ expandId: Id }, string | null>('getExpansionResultByExpandId')
/** The use comes back. */
export const terminationExpansionResult = essay.post<{ expandId: Id }>('terminationExpansionResult')
export const listExpansionHistoryRecord = essay.post<PageQuery, PageResult<ExpansionRecord>>(
  'listExpansionHistoryRecord',
)
export const listExpansionHistoryDetailById = essay.post<{ id: Id }, ExpansionHistoryDetail>(
  'listExpansionHistoryDetailById',
)
export const deleteExpansionHistoryById = essay.post<{ id: Id }>('deleteExpansionHistoryById')
export const updateVerificationContent = essay.post<{ verificationContent: string; vcRecordId: Id }>(
  'updateVerificationContent',
)
