import { essay } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'
import type { CheckedSentence } from '@/utils/text/proofreading'

/** A text that the AI has expanded or polished. */
export interface ExpandedText {
  id: Id
  /** The id of the record that holds the proofreading of this text. */
  vcRecordId: Id
  createTime: string
  /** The text that the user wrote. */
  originalContent: string
  /** The expanded text, as JSON with the fields of `AnnotatedDocument`. */
  expansionContent?: string | null
}
export interface ExpansionHistoryDetail extends Partial<ExpandedText> {
  /** The text after proofreading, with the corrections that the user has accepted so far. */
  verificationContent?: string | null
  datailsList?: CheckedSentence[] | null
}
/** Makes the AI expand a text and returns the id of the job. It costs one credit. */
export const finalExpansionResult = essay.post<
  { areacode: Id; originalContent: string; verificationContent: string; vcRecordId: Id },
  Id
>('finalExpansionResult', { changes: 'aiUses' })
/**
 * Returns the expanded text, as JSON with the fields of `AnnotatedDocument`. Code 200: finished. 2004: still running. Any other code: failed.
 */
export const getExpansionResultByExpandId = essay.post<{ expandId: Id }, string | null>('getExpansionResultByExpandId')
/** Stops the AI while it expands a text. The platform gives the credit back. */
export const terminationExpansionResult = essay.post<{ expandId: Id }>('terminationExpansionResult', {
  changes: 'aiUses',
})
export const listExpansionHistoryRecord = essay.post<PageQuery, PageResult<ExpandedText>>(
  'listExpansionHistoryRecord',
  { shows: 'documents' },
)
export const listExpansionHistoryDetailById = essay.post<{ id: Id }, ExpansionHistoryDetail>(
  'listExpansionHistoryDetailById',
)
export const deleteExpansionHistoryById = essay.post<{ id: Id }>('deleteExpansionHistoryById', { changes: 'documents' })
export const updateVerificationContent = essay.post<{ verificationContent: string; vcRecordId: Id }>(
  'updateVerificationContent',
  { changes: 'documents' },
)
