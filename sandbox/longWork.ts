// work that takes the platform time: each question brings a job one round nearer to its end, so that no clock runs
import { sameId, type Id } from '@/utils/text/id'
import { world } from './world'

interface Job<Result = unknown> {
  id: number
  userId: Id
  kind: string
  /** Questions that are still answered with "running". */
  rounds: number
  failed?: boolean
  result: () => Result
}
export const jobs = world<{ next: number; of: Map<number, Job>; rounds: number; fail: string }>(() => ({
  next: 7001,
  of: new Map(),
  rounds: 2,
  fail: '',
}))

/** Tests set `jobs.rounds` for jobs to come and `jobs.fail` to the kind of the next one that goes wrong. */
export function startJob<Result>(userId: Id, kind: string, result: () => Result, rounds = jobs.rounds) {
  const id = jobs.next++
  const failed = jobs.fail === kind
  if (failed) jobs.fail = ''
  jobs.of.set(id, { id, userId, kind, rounds, failed, result })
  return id
}

/** One question: still running, failed, unknown to this user, or done with its result. */
export function askJob<Result>(
  id: Id,
  userId: Id,
): { state: 'running' | 'failed' | 'unknown' } | { state: 'done'; result: Result } {
  const job = jobs.of.get(Number(id))
  if (!job || !sameId(job.userId, userId)) return { state: 'unknown' }
  if (job.rounds > 0) {
    job.rounds--
    return { state: 'running' }
  }
  return job.failed ? { state: 'failed' } : { state: 'done', result: job.result() as Result }
}
/** The user gives it up; true when it still ran. */
export function stopJob(id: Id, userId: Id) {
  const job = jobs.of.get(Number(id))
  const ran = !!job && sameId(job.userId, userId) && job.rounds > 0
  if (ran) jobs.of.delete(job.id)
  return ran
}
