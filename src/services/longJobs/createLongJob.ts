import { computed, effectScope, shallowReactive } from 'vue'
import { useStore } from '@/store'
import { createHandover } from '@/store/handovers'
import { pollJob, type PolledJob } from '@/utils/calls/pollJob'
import type { ApiResponse } from '@/utils/calls/request'
import { reportChange, type Subject } from '@/utils/calls/subjects'
import { getUserStorageKey } from '@/utils/calls/token'
import { createPendingActionStore } from '@/utils/state/actionStore'

interface Options<Job, Result> {
  /** The name under which the phone stores the running job. */
  name: string
  /** The name of the job in messages to the user. */
  title: string
  /** The subjects that the platform changes when it finishes the job. Pages that show them then load again. */
  changes: Subject[]
  /**
   * Waits for the result of a job that the platform has accepted. After a restart of the app, it is called again for the same job. It
   * throws a message for the user when the job has failed.
   */
  follow: (run: Run<Job, Result> & { job: Job }) => Promise<Result>
}
/** A job that is running, or whose end no page has shown yet. */
interface Run<Job, Result> {
  /** The data with which the app requests the state of the job, such as its id. Undefined while the app is sending the order. */
  job?: Job
  end?: { result?: Result; failure?: unknown }
  /** Replaces `job`, also on the phone. */
  save: (job: Job) => void
  /**
   * Reads the job from the phone. Another window of the browser may have changed it, or replaced it by the user's next job, so compare its
   * id. Returns undefined when the user no longer waits for the job, or another window has shown its end. To be called before `follow` orders
   * something else for the job.
   */
  readStored: () => Job | undefined
  /** Requests the state of the job until it has ended, and returns the last answer. */
  poll: <Data>(state: PolledJob<Data>) => Promise<ApiResponse<Data>>
  /**
   * Frees the tool for the next job. No page shows the result of this job, but `follow` still waits for its end, also after a restart of the
   * app: when the job fails, the user gets back his use of a paid tool.
   */
  release: () => void
  /** Frees the tool for the next job when this job has ended, or when the user has cancelled it on the platform. */
  forget: () => void
}

/**
 * Creates a tool's job that takes the platform some time, such as proofreading a text. Call this once for each tool, outside of components.
 *
 * A job belongs to the user who has ordered it, and each user has one job of a kind. It goes on when he leaves the page. The phone stores
 * it until a page has shown its end, so that he finds it again after a restart of the app and after a new login. Pages show it with
 * `useLongJob`.
 */
export function createLongJob<Job, Result = void>({ name, title, changes, follow }: Options<Job, Result>) {
  /** The runs of all users who have signed in since the app was opened, by their storage keys. */
  const runs = shallowReactive<Record<string, Run<Job, Result> | undefined>>({})
  /** The released jobs that have not ended. The id of each is the job itself as JSON text. */
  const released = createPendingActionStore(`released/${name}`)

  function createRun(key: string, job?: Job) {
    const stored = createHandover<Job>(key)
    const isReleased = () => runs[key] !== run
    /** Whether the job on the phone is still this one. Another window of the browser may have ended it and stored the user's next job. */
    const isStored = () => !isReleased() && JSON.stringify(stored.read()) === JSON.stringify(run.job)
    let stop = () => {}
    const run: Run<Job, Result> = shallowReactive({
      job,
      end: undefined,
      save(next) {
        run.job = next
        if (isReleased()) released.put(JSON.stringify(next), { sentAt: Date.now() })
        else stored.put(next)
      },
      readStored: () => (isReleased() ? undefined : stored.read()),
      async poll(state) {
        const polling = pollJob(state)
        stop = polling.stop
        const answer = await polling.end
        if (!answer) throw new Error('cancel')
        return answer
      },
      release() {
        if (isReleased()) return
        const accepted = isStored() ? stored.take() : undefined // undefined while the order is still being sent
        runs[key] = undefined
        if (accepted !== undefined) run.save(accepted)
      },
      forget() {
        stop()
        if (isStored()) stored.drop()
        run.release()
      },
    })
    return run
  }
  async function waitForEnd(key: string, run: Run<Job, Result>) {
    const end = await follow(run as typeof run & { job: Job }).then(
      result => ({ result }),
      (failure: unknown) => ({ failure }),
    )
    const isSignedIn = key === getUserStorageKey(name)
    if (isSignedIn) reportChange(...changes)
    if (runs[key] !== run) return released.forget(JSON.stringify(run.job))
    if ('failure' in end && !isSignedIn)
      runs[key] = undefined // the user's login has ended: `resume` continues with the stored job
    else if ('failure' in end || end.result !== undefined) run.end = end
    else run.forget()
  }

  /** Continues with the jobs that the phone has stored for this user. */
  function resume() {
    const key = getUserStorageKey(name)
    if (!(key in runs)) {
      runs[key] = undefined
      released.all().forEach(({ id }) => waitForEnd(key, createRun(key, JSON.parse(id))))
    }
    const job = runs[key] ? undefined : createHandover<Job>(key).read()
    if (job) waitForEnd(key, (runs[key] = createRun(key, job)))
  }
  // The scope keeps these values up to date, also when the first page that has used the tool is closed.
  const { run, isRunning } = effectScope(true).run(() => {
    const run = computed(() => runs[getUserStorageKey(name, useStore().userInfo.userId)])
    return { run, isRunning: computed(() => !!run.value && !run.value.end) }
  })!
  return {
    title,
    /** The job of the signed-in user. */
    run,
    isRunning,
    resume,
    /**
     * Starts a job. Throws an error while the user's previous job is running.
     * @param order Sends the order and returns the job, or undefined when the platform has refused it.
     * @param expected The job as pages show it until the platform has accepted the order.
     */
    async begin(order: () => Promise<Job | undefined>, expected?: Job) {
      resume()
      const key = getUserStorageKey(name)
      if (runs[key] && !runs[key].end) throw new Error(`请等上一个${title}完成`)
      const newRun = (runs[key] = createRun(key, expected))
      const job = await order().catch((failure: unknown) => {
        newRun.forget()
        throw failure
      })
      if (job === undefined) return newRun.forget()
      newRun.save(job)
      void waitForEnd(key, newRun)
    },
  }
}
export type LongJob<Job, Result> = ReturnType<typeof createLongJob<Job, Result>>
