import { effectScope, ref, shallowRef, watch, type Ref } from 'vue'
import { isLost, silent, type ApiResponse, type PageResult } from '@/utils/calls/request'
import { keep, kept } from '@/utils/state/keep'
import { sleep } from '@/utils/state/timing'
import { draftKey, getToken, storedUser, UNAUTHORIZED } from '@/utils/calls/token'
import { tell } from '@/utils/state/toast'
import { sameId, type Id } from '@/utils/text/id'
import { parseJson, reasonOf } from '@/utils/text/text'

/** One entry of a chat. `note`: what the platform does not know, the app's own words or a file that is not stored yet. */
export interface DialogueRow<T> {
  key: number
  record: T
  state: 'sent' | 'sending' | 'failed' | 'note'
  /** The platform does not take it: it is gone once one leaves. */
  refused?: boolean
}

interface Options<T> {
  /** One page of the history, the newest first; `silent` when nobody waits for it. */
  load: (page: number, how?: typeof silent) => Promise<ApiResponse<PageResult<T> | null>>
  /** Resolves when the platform has the record; rejects with its refusal. */
  send: (record: T) => Promise<unknown>
  /** Whether what arrives is this record of the user's, whose id is not known yet. */
  same: (mine: T, arrived: T) => boolean
  limit?: number
  /** Under this name what has not arrived waits on the phone, marked, also once one has left. */
  place?: string
}

/** Keys are unique over all dialogues: otherwise Vue would reuse the rows of the user before. */
let keys = 0
/** What has not arrived in each conversation that was open since the app began: it may still be on its way, and goes first. */
const waiting = new Map<string, { unsent: () => DialogueRow<unknown>[]; queue: () => Promise<unknown> }>()

/** A conversation: its rows, the oldest first, as ChatList draws them. Nothing in it is lost, doubled or out of order, also after a lost connection. */
export function useDialogue<T extends { id?: Id | null }>({ load, send: post, same, limit = 20, place }: Options<T>) {
  const rows = ref([]) as Ref<DialogueRow<T>[]>
  const state = ref<'loading' | 'ready' | 'failed' | 'ended'>('ready')
  /** The answer that refused, or what the call ended with. */
  const failure = shallowRef<unknown>()
  const writer = storedUser().userId
  let queue: Promise<unknown> = Promise.resolve()

  function put(record: T, state: DialogueRow<T>['state'] = 'sending', at = rows.value.length) {
    rows.value.splice(at, 0, { key: ++keys, record, state })
    return rows.value[at]!
  }
  const remove = (row: DialogueRow<T>) => {
    rows.value = rows.value.filter(({ key }) => key !== row.key)
  }

  const unsent = () =>
    rows.value.filter(({ record, state, refused }) => record.id == null && !refused && /sending|failed/.test(state))
  function keepUnsent(key: string) {
    const left = waiting.get(key)
    if (left) {
      rows.value.push(...(left.unsent() as DialogueRow<T>[]))
      queue = left.queue()
    } else parseJson<T[]>(kept(key), []).forEach(record => put(record, 'failed'))
    waiting.set(key, { unsent, queue: () => queue })
    watch(
      () => JSON.stringify(unsent().map(({ record }) => record)),
      records => keep(key, records === '[]' ? undefined : records),
    )
  }
  // whoever leaves may do so while a message is on its way
  if (place) effectScope(true).run(() => keepUnsent(draftKey(`unsent/${place}`)))

  const placeOf = ({ id }: T) => (id == null ? -1 : rows.value.findIndex(({ record }) => sameId(record.id, id)))
  /** The user's own record comes back: now it has an id, and has arrived. */
  function adopt(arrived: T) {
    const mine = rows.value.filter(
      ({ record, state }) => record.id == null && state !== 'note' && same(record, arrived),
    )
    const row = mine.find(({ state }) => state !== 'failed') ?? mine[0]
    if (!row) return -1
    row.record.id = arrived.id
    row.state = 'sent'
    return rows.value.indexOf(row)
  }

  /** Puts records, the newest first, where they belong among the rows; tells how many are new. */
  function merge(records: T[], newest: boolean) {
    const before = rows.value.length
    let next = 0
    for (const record of [...records].reverse()) {
      const known = placeOf(record)
      if (known >= 0 && newest) Object.assign(rows.value[known]!.record, record)
      const at = known < 0 && newest ? adopt(record) : known
      if (at < 0) put(record, 'sent', next)
      next = at < 0 ? next + 1 : at + 1
    }
    return rows.value.length - before
  }
  async function read(page: number, how?: typeof silent) {
    const answer = await load(page, how).catch((lost: unknown) => void (failure.value = lost))
    if (answer?.code === 200) return answer.data?.data ?? []
    if (answer) failure.value = answer
  }

  /** The next older page. New rows have moved the pages on, so it is counted from what is there. */
  async function older() {
    if (state.value === 'loading' || state.value === 'ended') return
    state.value = 'loading'
    const shown = rows.value.filter(({ state }) => state === 'sent').length
    for (let page = Math.floor(shown / limit) + 1; ; page++) {
      const records = await read(page)
      if (!records) return void (state.value = 'failed')
      const added = merge(records, page === 1)
      if (records.length < limit) return void (state.value = 'ended')
      if (added) return void (state.value = 'ready')
    }
  }

  /** Fetches what has been missed; tells whether it could. */
  async function refresh(how?: typeof silent) {
    const missed: T[] = []
    const fresh = rows.value.every(({ record }) => record.id == null)
    for (let page = 1; ; page++) {
      const records = await read(page, how)
      if (!records) return false
      missed.push(...records)
      if (fresh || records.length < limit || records.some(record => placeOf(record) >= 0)) break
    }
    merge(missed, true)
    return true
  }
  /** Loads again what has failed to load. */
  const resume = async () => {
    if (state.value === 'failed') await older()
  }
  /** After a lost connection: the network may come and go a few times before it stays. */
  async function catchUp() {
    for (let tries = 0; tries < 5 && !(await refresh(silent)) && getToken(); tries++) await sleep(3000)
    await resume()
  }

  /** Somebody else has signed in while a message was waiting: it must not be sent in his name. */
  const orphaned = () => {
    const { userId } = storedUser()
    return !!writer && !!userId && !sameId(userId, writer)
  }

  /** Sends a row after those before it; tells whether the platform has it. */
  function deliver(row: DialogueRow<T>) {
    row.state = 'sending'
    const sent = queue.then(async () => {
      try {
        if (orphaned()) throw UNAUTHORIZED
        await post(row.record)
        row.state = 'sent'
      } catch (failure) {
        if (row.state === 'sent') return true // only the answer was lost
        row.state = 'failed'
        row.refused = !isLost(failure) && reasonOf(failure) !== ''
        tell(failure)
      }
      return row.state === 'sent'
    })
    queue = sent
    return sent
  }

  /** Moves a row to the end, as it is sent only now. */
  function renew(row: DialogueRow<T>) {
    remove(row)
    rows.value.push(row)
    return rows.value.at(-1)!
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
    /** Shows a record at once: one that is sent later with `deliver`, or a note. */
    put,
    remove,
    deliver,
    send: (record: T) => deliver(put(record)),
    /** Sends a failed row again, as the newest; unless it has arrived and only the answer was lost. */
    async retry(row: DialogueRow<T>) {
      if (row.state !== 'failed') return
      row.state = 'sending'
      const known = await refresh()
      if ((row.state as string) === 'sent') return
      if (known) return void (await deliver(renew(row)))
      row.state = 'failed' // it may have arrived: sent blindly, it could stand there twice
      tell(new Error('网络异常，请稍后重试'))
    },
    /** Takes what the platform pushes; tells whether it is new. */
    take(record: T) {
      if (placeOf(record) >= 0 || adopt(record) >= 0) return false
      put(record, 'sent')
      return true
    },
  }
}
