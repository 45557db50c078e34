import { edit, productDraftsDetail } from '@/api/shop/product'
import { parseJson } from '@/utils/text/text'
import { sameId, type Id } from '@/utils/text/id'
import { toChosenCategory } from './listing'
import { draftToListing, productToListing, type ListingDraft } from './listingRecords'
import type { Categories } from './useCategories'

/** Loads a published product into the publishing form, so that the user can change or copy it. */
export async function loadProduct(productId: Id) {
  const answer = await edit({ productId })
  if (answer.code !== 200 || !answer.data) throw answer
  const listing = productToListing(answer.data)
  listing.delivery.mailbox = answer.data.email ?? ''
  return listing
}

/**
 * Returns the category of a draft with its name. The draft stores only the ids of its categories, so the lists of categories must be
 * loaded, too.
 */
async function categoryOf({ typeId, sonTypeId }: Partial<ListingDraft>, { getTopLevelFun, getChildren }: Categories) {
  const hasId = (wanted?: Id) => (category: { id: Id }) => sameId(category.id, wanted)
  const top = typeId ? (await getTopLevelFun()).find(hasId(typeId)) : undefined
  if (!top) return undefined
  const son = (await getChildren(top)).find(hasId(sonTypeId))
  return son || !top.haveChild ? toChosenCategory(top, son) : undefined
}
export async function loadDraft(id: Id, categories: Categories) {
  const answer = await productDraftsDetail({ id })
  if (answer.code !== 200 || !answer.data) throw answer
  const draft = parseJson<Partial<ListingDraft>>(answer.data.productData, {})
  return draftToListing(draft, await categoryOf(draft, categories))
}
