import { onScopeDispose, ref } from 'vue'
import { env } from '@/env'
import { connectSocket } from '@/utils/calls/socket'
import { parseJson } from '@/utils/text/text'
import type { Id } from '@/utils/text/id'
import { toast } from '@/utils/state/toast'

/** A message that the platform sends while it generates a work. `progress` is 0 to 100. */
export interface WorkProgressFrame {
  progress: number
  /** The address of the finished picture. Only the last message contains it. */
  imageUrl?: string
  /** The prompts that describe a picture, in English. Only the last message contains them. */
  prompts?: string[]
  /** The same prompts as in `prompts`, but in Chinese. */
  transList?: string[]
}
export interface RunningWork {
  id: string
  progress: number
}

interface Options {
  /**
   * The text before the id in the socket's address: "VIDEO" for a short video, "LE" for the prompts of a picture, "MW" for the predicted
   * pictures of a baby; nothing for other pictures and word art.
   */
  prefix?: () => string
  /** The message to the user when a connection fails. */
  failure?: string
  /** Returns whether a message contains the finished result. By default, the result is a picture. */
  isResult?: (frame: WorkProgressFrame) => boolean
  /** Called when a work is finished. The list `running` no longer contains this work. */
  onFinished: (id: string, frame: WorkProgressFrame) => void
  /** Called when a lost connection works again. The work may have been finished meanwhile. */
  onBack: () => void
}

/** After this time in ms, the app no longer expects that the platform will finish a work. */
export const LONGEST_TIME = 660_000
const RETRY_DELAY = 5000

/** Parses a message from the platform. Returns undefined for a message without progress, such as a greeting, and for a damaged message. */
export function parseProgress(text: unknown): WorkProgressFrame | undefined {
  const frame = parseJson<Partial<WorkProgressFrame> | null>(text, null)
  return frame && typeof frame === 'object' && frame.progress
    ? { ...frame, progress: Math.trunc(parseInt(String(frame.progress), 10) || 0) }
    : undefined
}

/** Opens the connection that reports the progress of one work. When the connection is lost, it is opened again every few seconds. */
function openProgressSocket(
  url: string,
  on: { frame: (frame: WorkProgressFrame) => void; error: () => void; back: () => void },
) {
  let task: UniApp.SocketTask | undefined
  let retry: ReturnType<typeof setTimeout> | undefined
  let isLost = false

  function close() {
    clearTimeout(retry)
    const old = task
    task = undefined
    old?.close({})
  }
  function open() {
    close()
    const socket = (task = connectSocket(url))
    function retryLater() {
      if (socket !== task) return
      isLost = true
      close()
      retry = setTimeout(open, RETRY_DELAY)
    }
    socket.onOpen(() => {
      if (socket === task && isLost) on.back()
      isLost = false
    })
    socket.onMessage(({ data }) => {
      const frame = parseProgress(data)
      if (frame && socket === task) on.frame(frame)
    })
    socket.onError(() => {
      if (socket === task && !isLost) on.error()
      retryLater()
    })
    socket.onClose(retryLater)
  }
  open()
  return { open, close }
}

/**
 * Shows the progress of works that the platform is generating, with one socket for each work. Call `sync` with the works that are running
 * now: it opens the missing sockets and closes those of other works. A work that isn't finished after 11 minutes is removed.
 */
export function useWorkProgress({
  prefix = () => '',
  failure = '词生图连接失败',
  isResult = ({ progress, imageUrl }) => progress >= 100 && !!imageUrl,
  onFinished,
  onBack,
}: Options) {
  const running = ref<RunningWork[]>([])
  const lines = new Map<string, ReturnType<typeof openProgressSocket>>()
  /**
   * How often the platform has reported each work as finished. The platform's lists are updated late, so they can show a finished work as
   * running again.
   */
  const endCounts = new Map<string, number>()

  function drop(id: string) {
    lines.get(id)?.close()
    lines.delete(id)
    running.value = running.value.filter(work => work.id !== id)
  }
  function watch(id: string) {
    running.value.push({ id, progress: 0 })
    const line = openProgressSocket(`${env.WS_URL}/ptapi/imserver/${prefix()}${id}`, {
      frame(frame) {
        running.value.find(work => work.id === id)!.progress = frame.progress
        if (!isResult(frame)) return
        const endCount = endCounts.get(id) ?? 0
        // Waits before it reports the work as finished, because the platform's lists still contain the work as running for a moment. The
        // delay grows each time the lists were late.
        dropAfter(500 * 4 ** endCount, () => {
          endCounts.set(id, endCount + 1)
          onFinished(id, frame)
        })
      },
      error: () => toast(failure, { duration: 5000 }),
      back: onBack,
    })
    lines.set(id, line)
    const dropAfter = (ms: number, onDropped: () => void) =>
      setTimeout(() => {
        if (lines.get(id) !== line) return
        drop(id)
        onDropped()
      }, ms)
    dropAfter(LONGEST_TIME, () => toast('连接超时', { duration: 2000 }))
  }
  function sync(works: { id: Id }[]) {
    const ids = works.map(({ id }) => String(id))
    running.value.filter(({ id }) => !ids.includes(id)).forEach(({ id }) => drop(id))
    ids.filter(id => !lines.has(id)).forEach(watch)
  }
  /** Opens all connections again. To be called when the user comes back to the page, because a connection can be lost without an event. */
  const renew = () => lines.forEach(({ open }) => open())
  const close = () => [...lines.keys()].forEach(drop)
  onScopeDispose(close)
  return { running, sync, renew, close }
}
