export interface ShopsQuery {
  standing?: string | number
  isMy?: boolean | string
  isToday?: boolean | string
}
