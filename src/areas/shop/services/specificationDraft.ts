import { draftSpecifications, editedSpecifications, newSpecifications } from '@/store/handovers'
import type { Id } from '@/utils/text/id'

/** The specifications that the publishing form and their editor hand to each other. Drafts, edited products and new ones have a key each. */
export function specificationDraft({ draftId, editId }: { draftId?: Id | null; editId?: Id | null }) {
  if (draftId) return draftSpecifications
  return editId ? editedSpecifications : newSpecifications
}
