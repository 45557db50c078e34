import { getUserStorageKey } from '@/utils/calls/token'
import type { Id } from '@/utils/text/id'
import { parseJson } from '@/utils/text/text'
import { writeStorage, readStorage } from '@/platform/phoneStorage'

const DAY = 86400000

/**
 * Creates a store for actions that have begun but not ended, such as payments. Each action has an id, such as that of the order. The
 * actions are stored on the phone for the signed-in user, so that he doesn't pay twice after a reload. After a day, they are forgotten.
 */
export const createPendingActionStore = <Sent extends { sentAt: number }>(name: string) => {
  const storageKey = () => getUserStorageKey(`sent/${name}`)
  const readAll = () =>
    parseJson<(Sent & { id: string })[]>(readStorage(storageKey()), []).filter(
      ({ sentAt }) => Date.now() - sentAt < DAY,
    )
  return {
    list: readAll,
    find: (id: Id) => readAll().find(sent => sent.id === String(id)),
    /** Stores the action with this id. Without `sent`, deletes the stored action. */
    put(id: Id, sent?: Sent) {
      const others = readAll().filter(other => other.id !== String(id))
      writeStorage(storageKey(), JSON.stringify(sent ? [...others, { ...sent, id: String(id) }] : others))
    },
  }
}
