import { marksOfFields } from '@/utils/state/marks'
import type { Id } from '@/utils/text/id'

export interface WorkIds {
  id: Id
  /** The id with which the work viewer shows the work, if it differs from `id`. */
  workId?: Id
  /** Tells two works apart that have the same id because they come from different services. */
  author?: { id?: Id }
}
const FIELDS = ['isPraise', 'praiseNum', 'isCollection', 'collectNum', 'commentNum', 'shareNum', 'isPrivate']

/**
 * Returns the marks of a work and its author, for `showMarks` and `useMarks`.
 *
 * @param isPublished Whether the work belongs to the discover feed. Some lists of these works don't name the author.
 */
export const marksOfWork = ({ id, workId = id, author }: WorkIds, isPublished = false) => ({
  ...marksOfFields(
    FIELDS,
    `work/${author?.id ?? ''}/${id}`,
    `work/${author?.id ?? ''}/${workId}`,
    ...(isPublished ? [`work//${workId}` as const] : []),
  ),
  isAttention: `author/${author?.id}` as const,
})
