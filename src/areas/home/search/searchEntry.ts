/** `type`: the tab of the results, by its code; `current`: the ranking to begin with. */
export interface SearchEntryQuery {
  type?: string | number
  current?: string | number
}
