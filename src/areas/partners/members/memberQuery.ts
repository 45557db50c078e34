/** `userSource`: he is bound 1 directly, 2 indirectly. */
export interface MemberQuery {
  userId: string | number
  userSource?: string | number
}
