/** A data package (资料包) of the information library. If `labelId` contains "ZLmob" or is missing, the package contains templates. */
export interface LibraryColumn {
  labelId?: string | number
  conName: string
}
