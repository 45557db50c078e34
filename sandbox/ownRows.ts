// Records that belong to one user. Nobody else can read or delete them.
import { remove } from 'es-toolkit'
import type { Endpoint } from '@/api/endpoint'
import { sameId, type Id } from '@/utils/text/id'
import { answer, Refusal } from './answers'

export type OwnedRow<Row> = Row & { userId: Id }
type User = OwnedRow<object>

export const ownRows = <Row extends Partial<User>>(rows: Row[], { userId }: User) =>
  rows.filter(row => sameId(row.userId, userId))
export const findOwnRow = <Row extends Partial<User> & { id: Id }>(rows: Row[], id: Id, user: User) =>
  ownRows(rows, user).find(row => sameId(row.id, id))

/**
 * Declares the answer of an endpoint that deletes rows of the signed-in user. Any field of the request can contain the ids of the rows.
 */
export const answerDeleteRequest = <Body extends object>(
  endpoint: Endpoint<Body, null>,
  rows: () => (Partial<User> & { id: Id })[],
) =>
  answer(endpoint, (body, { user }) => {
    const ids = Object.values(body).flat().map(String)
    const deleted = remove(rows(), ({ id, userId }) => sameId(userId, user.userId) && ids.includes(String(id)))
    return deleted.length ? null : new Refusal(4004, '记录不存在')
  })
