// Jobs that take the platform some time, such as an answer that AI writes. There is no clock: a job ends after the app has requested its
// state a few times.
import { once } from 'es-toolkit'
import { sameId, type Id } from '@/utils/text/id'
import { createSandboxData } from './sandboxData'

interface Job<Result = unknown> {
  id: number
  userId: Id
  kind: string
  /** How many more requests for the job's state are answered with "running". */
  rounds: number
  result: () => Result
}
export const backgroundJobs = createSandboxData<{ next: number; of: Map<number, Job>; rounds: number }>(() => ({
  next: 7001,
  of: new Map(),
  rounds: 2,
}))

/**
 * Starts a job and returns its id. `backgroundJobs.rounds` decides how long the job runs. Tests can change `rounds` before they start a
 * job.
 */
export function startJob<Result>(userId: Id, kind: string, result: () => Result) {
  const id = backgroundJobs.next++
  backgroundJobs.of.set(id, { id, userId, kind, rounds: backgroundJobs.rounds, result: once(result) })
  return id
}

/** Returns the state of a job. Each call brings the job nearer to its end. If the job belongs to another user, the state is "unknown". */
export function pollJob<Result>(
  id: Id,
  userId: Id,
): { state: 'running' | 'unknown' } | { state: 'done'; result: Result } {
  const job = backgroundJobs.of.get(Number(id))
  if (!job || !sameId(job.userId, userId)) return { state: 'unknown' }
  if (job.rounds > 0) {
    job.rounds--
    return { state: 'running' }
  }
  return { state: 'done', result: job.result() as Result }
}
/** Brings all jobs nearer to their end, also those whose state the app doesn't request. */
export const advanceJobs = () => backgroundJobs.of.forEach(({ id, userId }) => pollJob(id, userId))
/** Cancels a job. Returns whether it was still running. */
export function stopJob(id: Id, userId: Id) {
  const job = backgroundJobs.of.get(Number(id))
  const wasRunning = !!job && sameId(job.userId, userId) && job.rounds > 0
  if (wasRunning) backgroundJobs.of.delete(job.id)
  return wasRunning
}
