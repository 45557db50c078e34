/** A column of the library. If `labelId` contains "ZLmob" or is missing, the column holds templates. */
export interface LibraryColumn {
  labelId?: string | number
  conName: string
}
