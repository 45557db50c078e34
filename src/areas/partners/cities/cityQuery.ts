/** `flag`: the user may ask for more cities; `code`: his identity in the plan. */
export interface CityQuery {
  team?: string | number
  flag?: boolean | string
  code?: string
}
