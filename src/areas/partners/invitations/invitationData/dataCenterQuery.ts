/** `type`: 1 whom the partner has won himself, 2 whom these have won. Without a user: the reader's own. */
export interface DataCenterQuery {
  type?: string | number
  userId?: string | number
}
