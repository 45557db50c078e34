import type { EceListQuery, EceMaterial } from '@/api/essays/study'

/** The parameters of the page that shows an essay or a golden sentence (金句), which is a sentence to quote in essays. */
export interface MaterialPageQuery {
  esId?: string | number
  /** The index of the sentence in the list from which it was opened. With this index, the user can go on to the next sentence. */
  indexNo?: string | number
  /** The `EceListQuery` of the list from which the sentence was opened, as JSON. */
  data?: string
  titleName?: string
  /**
   * "ZW" if the page shows an essay. In this case, `paramJson` contains the record that is saved when the user collects the essay, as JSON.
   */
  dataType?: string
  paramJson?: string
}
export const createMaterialPageQuery = (
  { esId, indexNo }: EceMaterial,
  { eceAreaId, keyword, orderBy, sortType, type }: EceListQuery,
  page = 1,
): MaterialPageQuery => ({
  esId,
  indexNo,
  data: JSON.stringify({ eceAreaId, keyword, orderBy, page, sortType, type }),
})
