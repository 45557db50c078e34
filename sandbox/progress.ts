// works in the making: each pushes its progress over sockets of its own
import type { WebSocket } from 'ws'
import { routes } from './sockets'
import { world } from './world'

/** `address` is the work's id with the prefix of its kind, as it stands in the socket's path. */
interface Job {
  progress: number
  watchers: Set<WebSocket>
  timer?: ReturnType<typeof setInterval>
  finish?: () => object
}
const jobs = world<{ at: Map<string, Job> }>(() => ({ at: new Map() }))

const jobAt = (address: string) =>
  jobs.at.get(address) ?? jobs.at.set(address, { progress: 37, watchers: new Set() }).get(address)!
const tell = (job: Job, frame: object) => job.watchers.forEach(socket => socket.send(JSON.stringify(frame)))

/**
 * Starts a work. At 100 % `finish` moves it among the finished ones and gives what the last frame carries: `imageUrl`, or the prompts of a picture.
 * A work that only stands in the lists of the full world stays at 37 % until `advance` moves it.
 */
export function begin(address: string, finish: () => object, seconds = 3) {
  const job: Job = { progress: 0, watchers: new Set(), finish }
  jobs.at.set(address, job)
  job.timer = setInterval(() => {
    if (jobs.at.get(address) !== job) clearInterval(job.timer)
    else advance(address, job.progress + 20)
  }, seconds * 200)
  job.timer.unref()
}

export function advance(address: string, progress: number, more: object = {}) {
  const job = jobAt(address)
  job.progress = progress
  if (progress < 100) return tell(job, { progress: String(progress), ...more })
  clearInterval(job.timer)
  jobs.at.delete(address)
  tell(job, { progress: 100, ...job.finish?.(), ...more })
}

/** The network of those who watch a work breaks. */
export const cut = (address: string) => jobs.at.get(address)?.watchers.forEach(socket => socket.terminate())

routes.push({
  path: /^\/ptapi\/imserver\/(.+)$/,
  take: (socket, _, [, address]) => {
    const job = jobAt(address!)
    job.watchers.add(socket)
    socket.on('close', () => job.watchers.delete(socket))
    socket.send('连接成功')
    if (job.progress) socket.send(JSON.stringify({ progress: String(job.progress) }))
  },
})
