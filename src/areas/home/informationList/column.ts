/** One column of the library; templates have labels of their own. */
export interface LibraryColumn {
  labelId?: string | number
  conName: string
}
