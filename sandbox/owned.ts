// what a user has of his own: nobody else reads or deletes it
import { remove } from 'es-toolkit'
import type { Endpoint } from '@/api/endpoint'
import { sameId, type Id } from '@/utils/text/id'
import { answer, Refusal } from './answers'

export type Owned<Row> = Row & { userId: Id }
type User = Owned<object>

export const ownOf = <Row extends Partial<User>>(rows: Row[], { userId }: User) =>
  rows.filter(row => sameId(row.userId, userId))
export const ownOne = <Row extends Partial<User> & { id: Id }>(rows: Row[], id: Id, user: User) =>
  ownOf(rows, user).find(row => sameId(row.id, id))

/** A call that deletes rows by their ids, whatever it calls them. */
export const answerDelete = <Body extends object>(
  endpoint: Endpoint<Body, null>,
  rows: () => (Partial<User> & { id: Id })[],
) =>
  answer(endpoint, (body, { user }) => {
    const gone = Object.values(body).flat().map(String)
    const his = remove(rows(), ({ id, userId }) => sameId(userId, user.userId) && gone.includes(String(id)))
    return his.length ? null : new Refusal(4004, '记录不存在')
  })
