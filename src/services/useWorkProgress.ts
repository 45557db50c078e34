import { onScopeDispose, ref } from 'vue'
import { env } from '@/env'
import { connectSocket } from '@/utils/socket'
import { parseJson } from '@/utils/text'

type Id = string | number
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
  /** A work is done; it has left `running`. */
  onFinished: (id: string, frame: WorkProgressFrame) => void
}

const LIMIT = 660_000

/** A frame that tells something; nothing for greetings and broken ones. */
export function readFrame(text: unknown): WorkProgressFrame | undefined {
  const frame = parseJson<Partial<WorkProgressFrame> | null>(text, null)
  return frame && typeof frame === 'object' && frame.progress
    ? { ...frame, progress: Math.trunc(parseInt(String(frame.progress), 10) || 0) }
    : undefined
}

/**
 * The works that a page watches while the platform makes them, over one socket each. `sync` takes the list of those that are running now:
 * new ones are connected, others are let go. A work that says nothing of its end for 11 minutes is dropped.
 */
export function useWorkProgress({ prefix = () => '', failure = '词生图连接失败', onFinished }: Options) {
  const running = ref<RunningWork[]>([])
  const lines = new Map<string, () => void>()

  function drop(id: string) {
    lines.get(id)?.()
    lines.delete(id)
    running.value = running.value.filter(work => work.id !== id)
  }
  function watch(id: string) {
    running.value.push({ id, progress: 0 })
    const task = connectSocket(`${env.WS_URL}/ptapi/imserver/${prefix()}${id}`)
    const timer = setTimeout(() => {
      uni.showToast({ title: '连接超时', icon: 'none', duration: 2000 })
      drop(id)
    }, LIMIT)
    lines.set(id, () => {
      clearTimeout(timer)
      task.close({})
    })
    task.onMessage(({ data }) => {
      const frame = readFrame(data)
      const work = running.value.find(work => work.id === id)
      if (!frame || !work) return
      work.progress = frame.progress
      if (frame.progress < 100) return
      // the lists need a moment to know it
      setTimeout(() => {
        if (!lines.has(id)) return
        drop(id)
        onFinished(id, frame)
      }, 500)
    })
    task.onError(() => {
      if (lines.has(id)) uni.showToast({ title: failure, icon: 'none', duration: 5000 })
    })
  }
  function sync(works: { id: Id }[]) {
    const ids = works.map(({ id }) => String(id))
    running.value.filter(({ id }) => !ids.includes(id)).forEach(({ id }) => drop(id))
    ids.filter(id => !lines.has(id)).forEach(watch)
  }
  const close = () => [...lines.keys()].forEach(drop)
  onScopeDispose(close)
  return { running, sync, close }
}
