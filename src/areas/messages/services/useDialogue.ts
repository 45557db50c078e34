import { last } from 'es-toolkit'
import { effectScope, ref, shallowRef, watch, type Ref } from 'vue'
import { reportFault } from '@/utils/calls/reportFault'
import { isAnswerLost, inBackground, type ApiResponse, type PageResult } from '@/utils/calls/request'
import { writeStorage, readStorage } from '@/platform/phoneStorage'
import { sleep } from '@/utils/state/timing'
import { getUserStorageKey, getToken, storedUser, UNAUTHORIZED } from '@/utils/calls/token'
import { tellUser } from '@/utils/state/toast'
import { sameId, type Id } from '@/utils/text/id'
import { parseJson } from '@/utils/text/text'
import { getFailureReason } from '@/utils/text/refusals'

/**
 * A row in the list of a chat's messages. With the state `note`, the row isn't a message of the platform: the app shows a hint there, or a
 * file that it is still uploading.
 */
export interface DialogueRow<T> {
  key: number
  record: T
  state: 'sent' | 'sending' | 'failed' | 'note'
  /** The platform has refused the message, so it isn't kept for the next visit. */
  refused?: boolean
}

interface DialogueRecord {
  id?: Id | null
  /**
   * The id of the newest message that the app knew when the user sent this one. It prevents that an older message with the same text is
   * taken for this one.
   */
  previousId?: Id | null
}

interface Options<T> {
  /**
   * Loads one page of the chat's messages, the newest message first. `flags` is `inBackground` when the user isn't waiting for the
   * messages.
   */
  load: (page: number, flags?: typeof inBackground) => Promise<ApiResponse<PageResult<T> | null>>
  /** Resolves when the platform has stored the message; rejects when the platform refuses it. */
  send: (record: T) => Promise<unknown>
  /** Returns whether `received` is the message `own`, which the user has sent and whose id the app doesn't know yet. */
  same: (own: T, received: T) => boolean
  limit?: number
  /**
   * The name under which the phone keeps unsent messages. When the user comes back to the chat, these messages are shown again, marked as
   * failed. Without a name they are lost.
   */
  place?: string
}

/**
 * The key of the row that was added last. All chats share this counter. Otherwise, after another user has signed in, Vue would reuse the
 * rows of the former user's chat.
 */
let lastKey = 0
/**
 * The unsent messages and the queue of each conversation that was opened since the app was started. When the user opens a conversation
 * again, its new messages wait for those that are still being sent.
 */
const openedDialogues = new Map<string, { unsent: () => DialogueRow<unknown>[]; queue: () => Promise<unknown> }>()

/** Whether the platform has refused a message. After a lost answer or an expired login, the message can be sent again. */
export const isRefusal = (failure: unknown) =>
  !reportFault(failure) && !isAnswerLost(failure) && getFailureReason(failure) !== ''

/**
 * The messages of one conversation, the oldest first, as `ChatList` shows them. None is lost, doubled or out of order, even after a lost
 * connection.
 */
export function useDialogue<T extends DialogueRecord>({ load, send: post, same, limit = 20, place }: Options<T>) {
  const rows = ref([]) as Ref<DialogueRow<T>[]>
  const state = ref<'loading' | 'ready' | 'failed' | 'ended'>('ready')
  /** Why the messages can't be loaded: the platform's refusal, or the error of a lost connection. */
  const failure = shallowRef<unknown>()
  const writerId = storedUser().userId
  let queue: Promise<unknown> = Promise.resolve()

  const setPreviousId = (record: T) =>
    Object.assign(record, { previousId: last(rows.value.filter(({ record }) => record.id != null))?.record.id })
  function put(record: T, state: DialogueRow<T>['state'] = 'sending', at = rows.value.length) {
    if (state === 'sending') setPreviousId(record)
    rows.value.splice(at, 0, { key: ++lastKey, record, state })
    return rows.value[at]!
  }
  const remove = (row: DialogueRow<T>) => {
    rows.value = rows.value.filter(({ key }) => key !== row.key)
  }

  const unsent = () =>
    rows.value.filter(({ record, state, refused }) => record.id == null && !refused && /sending|failed/.test(state))
  function keepUnsent(key: string) {
    const former = openedDialogues.get(key)
    if (former) {
      rows.value.push(...(former.unsent() as DialogueRow<T>[]))
      queue = former.queue()
    } else parseJson<T[]>(readStorage(key), []).forEach(record => put(record, 'failed'))
    openedDialogues.set(key, { unsent, queue: () => queue })
    watch(
      () => JSON.stringify(unsent().map(({ record }) => record)),
      records => writeStorage(key, records === '[]' ? undefined : records),
    )
  }
  // Keeps the unsent messages on the phone. The user can leave the page while a message is being sent, so this code runs in a scope that
  // outlives the page.
  if (place) effectScope(true).run(() => keepUnsent(getUserStorageKey(`unsent/${place}`)))

  const indexById = ({ id }: T) => (id == null ? -1 : rows.value.findIndex(({ record }) => sameId(record.id, id)))
  /**
   * Marks a message of the user as sent and stores its id, when the platform has returned the message. Returns the index of the message's
   * row, or -1 if there is none.
   * @param latest The latest messages of the conversation, up to `received`.
   */
  function confirmSent(received: T, latest = [received]) {
    const candidates = rows.value.filter(
      ({ record, state }) =>
        record.id == null &&
        state !== 'note' &&
        same(record, received) &&
        !latest.some(({ id }) => sameId(id, record.previousId)),
    )
    const row = candidates.find(({ state }) => state !== 'failed') ?? candidates[0]
    if (!row) return -1
    row.record.id = received.id
    row.state = 'sent'
    return rows.value.indexOf(row)
  }

  /**
   * Inserts messages, the newest first, at their places among the rows. Returns how many of them are new.
   * @param beginsWithLatest Whether `records` begins with the latest message of the conversation.
   */
  function merge(records: T[], beginsWithLatest: boolean) {
    const countBefore = rows.value.length
    let nextIndex = 0
    for (const record of [...records].reverse()) {
      const knownIndex = indexById(record)
      if (knownIndex >= 0 && beginsWithLatest) Object.assign(rows.value[knownIndex]!.record, record)
      const latest = records.slice(0, records.indexOf(record) + 1)
      const index = knownIndex < 0 && beginsWithLatest ? confirmSent(record, latest) : knownIndex
      if (index < 0) put(record, 'sent', nextIndex)
      nextIndex = index < 0 ? nextIndex + 1 : index + 1
    }
    return rows.value.length - countBefore
  }
  async function loadRecords(page: number, flags?: typeof inBackground) {
    const answer = await load(page, flags).catch((error: unknown) => void (failure.value = error))
    if (answer?.code === 200) return answer.data?.data ?? []
    if (answer) failure.value = answer
  }

  /**
   * Loads older messages. New messages have shifted the pages of the platform's list, so the number of the page is computed from the number
   * of rows.
   */
  async function older() {
    if (state.value === 'loading' || state.value === 'ended') return
    state.value = 'loading'
    const sentCount = rows.value.filter(({ state }) => state === 'sent').length
    for (let page = Math.floor(sentCount / limit) + 1; ; page++) {
      const records = await loadRecords(page)
      if (!records) return void (state.value = 'failed')
      const added = merge(records, page === 1)
      if (records.length < limit) return void (state.value = 'ended')
      if (added) return void (state.value = 'ready')
    }
  }

  /** Loads the newest messages, which the app may have missed. Returns whether loading has succeeded. */
  async function refresh(flags?: typeof inBackground) {
    const missed: T[] = []
    const hasNoHistory = rows.value.every(({ record }) => record.id == null)
    for (let page = 1; ; page++) {
      const records = await loadRecords(page, flags)
      if (!records) return false
      missed.push(...records)
      if (hasNoHistory || records.length < limit || records.some(record => indexById(record) >= 0)) break
    }
    merge(missed, true)
    return true
  }
  /** Loads older messages again if that has failed before. */
  const resume = async () => {
    if (state.value === 'failed') await older()
  }
  /**
   * Loads the messages that were missed while the connection was lost. It tries several times, because the network can fail again before it
   * is stable.
   */
  async function catchUp() {
    for (let tries = 0; tries < 5 && !(await refresh(inBackground)) && getToken(); tries++) await sleep(3000)
    await resume()
  }

  /** Returns whether another user has signed in while a message was waiting. The message must not be sent in the new user's name. */
  const isFromFormerUser = () => {
    const { userId } = storedUser()
    return !!writerId && !!userId && !sameId(userId, writerId)
  }

  /** Sends the message of a row after all earlier messages. Returns whether the platform has stored it. */
  function deliver(row: DialogueRow<T>) {
    row.state = 'sending'
    const sent = queue.then(async () => {
      try {
        if (isFromFormerUser()) throw UNAUTHORIZED
        await post(row.record)
        row.state = 'sent'
      } catch (failure) {
        if (row.state === 'sent') return true // the message has arrived, only the answer was lost
        row.state = 'failed'
        row.refused = isRefusal(failure)
        tellUser(failure)
      }
      return row.state === 'sent'
    })
    queue = sent
    return sent
  }

  /** Moves the row of a failed message to the end of the chat, because the message is sent only now. */
  function renew(row: DialogueRow<T>) {
    remove(row)
    setPreviousId(row.record)
    rows.value.push(row)
    return last(rows.value)!
  }

  return {
    rows,
    state,
    failure,
    older,
    refresh,
    resume,
    catchUp,
    renew,
    /**
     * Shows an entry in the chat at once: a message that `deliver` sends later, or an entry that exists only in the app, such as a hint.
     */
    put,
    remove,
    deliver,
    send: (record: T) => deliver(put(record)),
    /** Sends a failed message again, as the newest one. First it checks whether the message has arrived and only the answer was lost. */
    async retry(row: DialogueRow<T>) {
      if (row.state !== 'failed') return
      row.state = 'sending'
      const isUpToDate = await refresh()
      if ((row.state as string) === 'sent') return
      if (isUpToDate) return void (await deliver(renew(row)))
      row.state = 'failed' // the app couldn't check whether the message has arrived; sending it again could show it twice
      tellUser(failure.value)
    },
    /** Adds a message that the platform has pushed. Returns whether it is new. */
    take(record: T) {
      if (indexById(record) >= 0 || confirmSent(record) >= 0) return false
      put(record, 'sent')
      return true
    },
  }
}
