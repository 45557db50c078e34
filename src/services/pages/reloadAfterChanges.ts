import { onHide, onShow } from '@dcloudio/uni-app'
import { getCurrentInstance, getCurrentScope, onScopeDispose } from 'vue'
import { reportFault } from '@/utils/calls/reportFault'
import { changeListeners, collectSubjects, countChanges, countNotices, type Subject } from '@/utils/calls/subjects'

/** Calls `run` each time the number that `count` returns has grown. */
function onGrowth(count: () => number, run: () => unknown) {
  let lastCount = count()
  function check() {
    const hasGrown = count() > lastCount
    lastCount = count()
    if (hasGrown) run()
  }
  changeListeners.add(check)
  onScopeDispose(() => changeListeners.delete(check))
}
/**
 * Calls `run` as soon as a request of the user has changed the subject, also while the page is hidden. Lists and records don't need this
 * function, because they load again by themselves.
 */
export const onSubjectChanged = (subject: Subject, run: () => unknown) => onGrowth(() => countChanges([subject]), run)
/** Calls `run` as soon as the user has received a notice. Only for data that isn't loaded by `useRecord` or `usePagedList`. */
export const onNotice = (run: () => unknown) => onGrowth(countNotices, run)
/** Calls `load` each time the page appears on the screen, and after each notice. Only for the same data as `onNotice`. */
export function onVisit(load: () => unknown) {
  onShow(() => void load())
  onNotice(load)
}

/**
 * How long to wait after a change, in ms. Many pages load their data again themselves within this time, and the data must not be loaded
 * twice.
 */
const OWN_RELOAD_TIME = 50

/**
 * Calls `reload` when something has changed that the loaded data shows, or when a notice may be about this data: at once if the page is on
 * the screen, otherwise when the user comes back to it. The requests must be sent through the returned function, so that their subjects are
 * known.
 *
 * @param reload Its argument says whether the loaded data is certainly outdated. After a notice, it may still be right.
 */
export function reloadAfterChanges(reload: (hasChanged: boolean) => unknown) {
  const shown = new Set<Subject>()
  let loadedChanges = 0
  let loadedNotices = 0
  let isHidden = false
  let timer: ReturnType<typeof setTimeout> | undefined
  const hasChanged = () => countChanges(shown) > loadedChanges
  const isOutdated = () => hasChanged() || countNotices(shown) > loadedNotices
  function check(delay = OWN_RELOAD_TIME) {
    clearTimeout(timer)
    if (isOutdated()) timer = setTimeout(() => !isHidden && isOutdated() && reload(hasChanged()), delay)
  }
  const listener = () => check()
  changeListeners.add(listener)
  if (getCurrentInstance()) {
    onHide(() => {
      isHidden = true
    })
    onShow(() => {
      isHidden = false
      check(0)
    })
  }
  if (getCurrentScope())
    onScopeDispose(() => {
      clearTimeout(timer)
      changeListeners.delete(listener)
    })
  return <Result>(send: () => Result) => {
    const formerCounts = [loadedChanges, loadedNotices] as const
    const result = collectSubjects(shown, send)
    loadedChanges = countChanges(shown)
    loadedNotices = countNotices(shown)
    // when loading has failed, the page tries again at the next visit
    if (result instanceof Promise)
      result.catch((failure: unknown) => {
        reportFault(failure)
        ;[loadedChanges, loadedNotices] = formerCounts
      })
    return result
  }
}
