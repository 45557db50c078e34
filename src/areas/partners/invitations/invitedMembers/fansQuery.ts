export interface FansQuery {
  mySelf?: boolean | string
  userId?: string | number
  number?: string
  current?: string | number
  new?: boolean | string
  today?: boolean | string
}
