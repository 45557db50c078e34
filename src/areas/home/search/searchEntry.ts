/** `type` is the code of the tab that the results begin with. `current` is the index of the ranking that the page shows first. */
export interface SearchEntryQuery {
  type?: string | number
  current?: string | number
}
