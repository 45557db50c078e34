import type { SpecificationDraft } from '@/api/product'
import { handover } from '@/utils/pages/handover'
import type { Id } from '@/utils/text/id'

/** Specifications on their way between the publishing form and their editor; a draft, an edited product and a new one each have a key. */
export function specificationDraft({ draftId, editId }: { draftId?: Id | null; editId?: Id | null }) {
  const key = draftId ? 'draftIdSpecifications' : editId ? 'editIdSpecifications' : 'specifications'
  return handover<SpecificationDraft>(key)
}
/** The title that was typed into the form. */
export const publishName = handover<string>('publishName')
