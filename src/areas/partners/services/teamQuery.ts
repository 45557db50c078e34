/** Flags travel as the words "true" and "false". */
export const isTrue = (value: unknown) => value === true || value === 'true'

export interface TeamRoute {
  id?: string | number
  standing?: string | number
  today?: boolean | string
  standingInfo?: string
  lookTeam?: string
}
