import { findUnReadTotal, getOssPolicy } from '@/api/basics'
import { getRoomInfo } from '@/api/calls/call'
import { chatMsgList, chatMsgUserList } from '@/api/messages/message'
import type { Subjects } from '@/utils/calls/subjects'
import { endpointKey } from './answers'
import { snapshot } from './sandboxData'

/** Answers that the app keeps up to date in another way than by loading them again after a change. */
const exceptions = [
  // messages and calls arrive through sockets
  [findUnReadTotal, chatMsgList, chatMsgUserList, getRoomInfo],
  // used once, before an upload
  [getOssPolicy],
]
const exceptionKeys = exceptions.flat().map(({ method, path }) => endpointKey(method, path))

interface Call {
  /** The method and the path of the request. */
  key: string
  /** Tells this request apart from others: its path, its user and its body. */
  id: string
  user: unknown
  /** Undefined for requests that `api` doesn't declare, such as uploads. */
  subjects?: Subjects
  answer: () => unknown
}

/** How many earlier answers are compared. More of them would slow down the tests. */
const LATEST = 50

const toText = ({ answer }: Call) => JSON.stringify(answer())
/** Whether a page that shows the answer to `shown` loads it again after the request `changing`. */
const isKeptFresh = (shown: Call, { subjects: { changes = [] } = {} }: Call) =>
  !shown.subjects ||
  exceptionKeys.includes(shown.key) ||
  [changes].flat().some(subject => [shown.subjects!.shows ?? []].flat().includes(subject))

/**
 * Finds subjects that are missing in `api`. When a request changes the answer to another request, pages that show the old answer must load
 * it again. They do so only if the first request `changes` a subject that the second one `shows`.
 */
export function createSubjectCheck() {
  /** The requests that have changed nothing. They can be answered again at any time, to compare their answers. */
  const readings = new Map<string, Call>()
  /** What is missing, in words. */
  const problems = new Set<string>()

  /** Answers the request, and compares the answers to the user's earlier requests before and after it. */
  function run(call: Call) {
    const others = [...readings.values()].slice(-LATEST).filter(({ id, user }) => user === call.user && id !== call.id)
    const before = others.map(toText)
    const state = snapshot()
    const result = call.answer()
    if (snapshot() === state) {
      readings.delete(call.id)
      if (toText(call) === toText(call)) readings.set(call.id, call) // an answer with a random part can't be compared
      return result
    }
    others.forEach((other, index) => {
      if (call.subjects && toText(other) !== before[index] && !isKeptFresh(other, call))
        problems.add(`${call.key} changes the answer to ${other.key}`)
    })
    return result
  }
  return {
    problems,
    run,
    reset() {
      readings.clear()
      problems.clear()
    },
  }
}
export type SubjectCheck = ReturnType<typeof createSubjectCheck>
