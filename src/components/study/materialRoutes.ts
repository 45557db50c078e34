import type { EceListQuery, EceMaterial } from '@/api/essays/study'

/** Of the page of one golden sentence. */
export interface MaterialQuery {
  esId?: string | number
  /** Its place in the list that it was opened from; one can go on to the next from there. */
  indexNo?: string | number
  /** That list's `EceListQuery` as JSON text. */
  data?: string
  titleName?: string
  /** "ZW": a composition, with the record that one collects as JSON text. */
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
