import { draftSpecifications, editedSpecifications, newSpecifications } from '@/store/handovers'
import type { Id } from '@/utils/text/id'

/**
 * Returns the storage through which the publishing form and the page for specifications pass the specifications of a product to each other.
 * Drafts, edited products and new products have separate storages.
 */
export function getSpecificationStorage({ draftId, editId }: { draftId?: Id | null; editId?: Id | null }) {
  if (draftId) return draftSpecifications
  return editId ? editedSpecifications : newSpecifications
}
