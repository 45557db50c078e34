import { draftSpecifications, editedSpecifications, newSpecifications } from '@/store/handovers'
import type { Id } from '@/utils/text/id'

/**
 * Returns the place where the publishing form and the page for specifications store the specifications for each other. Drafts, edited
 * products and new products have separate places.
 */
export function specificationDraft({ draftId, editId }: { draftId?: Id | null; editId?: Id | null }) {
  if (draftId) return draftSpecifications
  return editId ? editedSpecifications : newSpecifications
}
