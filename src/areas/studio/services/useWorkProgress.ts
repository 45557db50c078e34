import { onScopeDispose, ref } from 'vue'
import { env } from '@/env'
import { connectSocket } from '@/utils/calls/socket'
import { parseJson } from '@/utils/text/text'
import type { Id } from '@/utils/text/id'
import { toast } from '@/utils/state/toast'

/** What the platform pushes while it makes a work. `progress` is 0 to 100. */
export interface WorkProgressFrame {
  progress: number
  /** With the last frame of a picture. */
  imageUrl?: string
  /** With the last frame of a picture's prompts: Chinese, and the English of each. */
  prompts?: string[]
  transList?: string[]
}
export interface RunningWork {
  id: string
  progress: number
}

interface Options {
  /** Before the id in the socket's address: "VIDEO" a short video, "LE" a picture's prompts, "MW" a baby; none for pictures and word art. */
  prefix?: () => string
  /** Said when a connection fails. */
  failure?: string
  /** Whether a frame brings what the work is made for: its picture, unless told otherwise. */
  isResult?: (frame: WorkProgressFrame) => boolean
  /** A work is done; it has left `running`. */
  onFinished: (id: string, frame: WorkProgressFrame) => void
  /** A lost connection is back; its work may have ended in the meantime. */
  onBack: () => void
}

const LIMIT = 660_000
const RETRY = 5000

/** A frame that tells something; nothing for greetings and broken ones. */
export function readFrame(text: unknown): WorkProgressFrame | undefined {
  const frame = parseJson<Partial<WorkProgressFrame> | null>(text, null)
  return frame && typeof frame === 'object' && frame.progress
    ? { ...frame, progress: Math.trunc(parseInt(String(frame.progress), 10) || 0) }
    : undefined
}

/** One work's connection. It is opened again while it is lost. */
function progressLine(
  url: string,
  on: { frame: (frame: WorkProgressFrame) => void; error: () => void; back: () => void },
) {
  let task: UniApp.SocketTask | undefined
  let retry: ReturnType<typeof setTimeout> | undefined
  let lost = false

  function close() {
    clearTimeout(retry)
    const old = task
    task = undefined
    old?.close({})
  }
  function open() {
    close()
    const mine = (task = connectSocket(url))
    function lose() {
      if (mine !== task) return
      lost = true
      close()
      retry = setTimeout(open, RETRY)
    }
    mine.onOpen(() => {
      if (mine === task && lost) on.back()
      lost = false
    })
    mine.onMessage(({ data }) => {
      const frame = readFrame(data)
      if (frame && mine === task) on.frame(frame)
    })
    mine.onError(() => {
      if (mine === task && !lost) on.error()
      lose()
    })
    mine.onClose(lose)
  }
  open()
  return { open, close }
}

/**
 * The works that a page watches while the platform makes them, over one socket each. `sync` takes the list of those that are running now:
 * new ones are connected, others are let go. A work that says nothing of its end for 11 minutes is dropped.
 */
export function useWorkProgress({
  prefix = () => '',
  failure = '词生图连接失败',
  isResult = ({ progress, imageUrl }) => progress >= 100 && !!imageUrl,
  onFinished,
  onBack,
}: Options) {
  const running = ref<RunningWork[]>([])
  const lines = new Map<string, ReturnType<typeof progressLine>>()
  /** How often a work has ended: lists can be late and name it as running once more. */
  const ends = new Map<string, number>()

  function drop(id: string) {
    lines.get(id)?.close()
    lines.delete(id)
    running.value = running.value.filter(work => work.id !== id)
  }
  function watch(id: string) {
    running.value.push({ id, progress: 0 })
    const line = progressLine(`${env.WS_URL}/ptapi/imserver/${prefix()}${id}`, {
      frame(frame) {
        running.value.find(work => work.id === id)!.progress = frame.progress
        if (!isResult(frame)) return
        const turn = ends.get(id) ?? 0
        // the platform's lists name the work as running for another moment
        dropAfter(500 * 4 ** turn, () => {
          ends.set(id, turn + 1)
          onFinished(id, frame)
        })
      },
      error: () => toast(failure, { duration: 5000 }),
      back: onBack,
    })
    lines.set(id, line)
    const dropAfter = (ms: number, then: () => void) =>
      setTimeout(() => {
        if (lines.get(id) !== line) return
        drop(id)
        then()
      }, ms)
    dropAfter(LIMIT, () => toast('连接超时', { duration: 2000 }))
  }
  function sync(works: { id: Id }[]) {
    const ids = works.map(({ id }) => String(id))
    running.value.filter(({ id }) => !ids.includes(id)).forEach(({ id }) => drop(id))
    ids.filter(id => !lines.has(id)).forEach(watch)
  }
  /** For a page that is seen again: a connection can have died without a word. */
  const renew = () => lines.forEach(({ open }) => open())
  const close = () => [...lines.keys()].forEach(drop)
  onScopeDispose(close)
  return { running, sync, renew, close }
}
