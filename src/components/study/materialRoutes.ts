import type { EceListQuery, EceMaterial } from '@/api/essays/study'

/** The query of the page that shows one golden sentence. */
export interface MaterialQuery {
  esId?: string | number
  /** The index of the sentence in the list from which it was opened. With it, the user can go on to the next one. */
  indexNo?: string | number
  /** The `EceListQuery` of this list, as JSON. */
  data?: string
  titleName?: string
  /** "ZW" for an essay. `paramJson` is then the record that is saved when the user collects the essay, as JSON. */
  dataType?: string
  paramJson?: string
}
export const materialQuery = (
  { esId, indexNo }: EceMaterial,
  { eceAreaId, keyword, orderBy, sortType, type }: EceListQuery,
  page = 1,
): MaterialQuery => ({
  esId,
  indexNo,
  data: JSON.stringify({ eceAreaId, keyword, orderBy, page, sortType, type }),
})
