// Pictures and videos that the AI is making. A socket for each one reports its progress to the app.
import type { WebSocket } from 'ws'
import { socketRoutes } from './sockets'
import { createSandboxData } from './sandboxData'

/**
 * A picture, a video or a description of a picture that the AI is making. Its key in `jobs` is the last part of the path at which the app
 * opens the socket, such as "VIDEO12" for the video with the id 12.
 */
interface Job {
  progress: number
  watchers: Set<WebSocket>
  timer?: ReturnType<typeof setInterval>
  finish?: () => object
}
const jobs = createSandboxData<{ at: Map<string, Job> }>(() => ({ at: new Map() }))

const jobAt = (address: string) =>
  jobs.at.get(address) ?? jobs.at.set(address, { progress: 37, watchers: new Set() }).get(address)!
const sendToWatchers = (job: Job, frame: object) => job.watchers.forEach(socket => socket.send(JSON.stringify(frame)))

/**
 * Starts to make a picture, a video or a description. When it is complete, `finish` stores it and returns the fields of the last message to
 * the app. Samples that are still in progress weren't started here: they stay at 37 % until a test changes this.
 */
export function startAiGeneration(address: string, finish: () => object, seconds = 3) {
  const job: Job = { progress: 0, watchers: new Set(), finish }
  jobs.at.set(address, job)
  job.timer = setInterval(() => {
    if (jobs.at.get(address) !== job) clearInterval(job.timer)
    else setProgress(address, job.progress + 20)
  }, seconds * 200)
  job.timer.unref()
}

/** Sets the progress of a work in percent and reports it to the app. */
export function setProgress(address: string, progress: number, more: object = {}) {
  const job = jobAt(address)
  job.progress = progress
  if (progress < 100) return sendToWatchers(job, { progress: String(progress), ...more })
  clearInterval(job.timer)
  jobs.at.delete(address)
  sendToWatchers(job, { progress: 100, ...job.finish?.(), ...more })
}

/** Breaks all connections that report the progress of the picture or video at `address`. */
export const breakProgressConnections = (address: string) =>
  jobs.at.get(address)?.watchers.forEach(socket => socket.terminate())

socketRoutes.push({
  path: /^\/ptapi\/imserver\/(.+)$/,
  connect: (socket, _, [, address]) => {
    const job = jobAt(address!)
    job.watchers.add(socket)
    socket.on('close', () => job.watchers.delete(socket))
    socket.send('连接成功')
    if (job.progress) socket.send(JSON.stringify({ progress: String(job.progress) }))
  },
})
