/**
 * The query of the search page. `type` is the code of the tab in which the results are shown first. `current` is the index of the ranking
 * that the search page shows first.
 */
export interface SearchPageQuery {
  type?: string | number
  current?: string | number
}
