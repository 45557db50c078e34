// work that takes the platform time: each question brings a job one round nearer to its end, so that no clock runs
import { once } from 'es-toolkit'
import { sameId, type Id } from '@/utils/text/id'
import { world } from './world'

interface Job<Result = unknown> {
  id: number
  userId: Id
  kind: string
  /** Questions that are still answered with "running". */
  rounds: number
  result: () => Result
}
export const jobs = world<{ next: number; of: Map<number, Job>; rounds: number }>(() => ({
  next: 7001,
  of: new Map(),
  rounds: 2,
}))

/** Tests set `jobs.rounds` for jobs to come. */
export function startJob<Result>(userId: Id, kind: string, result: () => Result) {
  const id = jobs.next++
  jobs.of.set(id, { id, userId, kind, rounds: jobs.rounds, result: once(result) })
  return id
}

/** One question: still running, unknown to this user, or done with its result. */
export function askJob<Result>(
  id: Id,
  userId: Id,
): { state: 'running' | 'unknown' } | { state: 'done'; result: Result } {
  const job = jobs.of.get(Number(id))
  if (!job || !sameId(job.userId, userId)) return { state: 'unknown' }
  if (job.rounds > 0) {
    job.rounds--
    return { state: 'running' }
  }
  return { state: 'done', result: job.result() as Result }
}
/** They go on while nobody asks, too. */
export const moveJobs = () => jobs.of.forEach(({ id, userId }) => askJob(id, userId))
/** The user gives it up; true when it still ran. */
export function stopJob(id: Id, userId: Id) {
  const job = jobs.of.get(Number(id))
  const ran = !!job && sameId(job.userId, userId) && job.rounds > 0
  if (ran) jobs.of.delete(job.id)
  return ran
}
