import type { SpecificationDraft } from '@/api/shop/product'
import { handover } from '@/utils/pages/handover'
import type { Id } from '@/utils/text/id'

/** The specifications that the publishing form and their editor hand to each other. Drafts, edited products and new ones have a key each. */
export function specificationDraft({ draftId, editId }: { draftId?: Id | null; editId?: Id | null }) {
  if (draftId) return handover<SpecificationDraft>('draftIdSpecifications')
  return handover<SpecificationDraft>(editId ? 'editIdSpecifications' : 'specifications')
}
/** The title that was typed into the form. */
export const publishName = handover<string>('publishName')
