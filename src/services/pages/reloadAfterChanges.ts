import { onHide, onShow } from '@dcloudio/uni-app'
import {
  getCurrentInstance,
  getCurrentScope,
  inject,
  onScopeDispose,
  ref,
  watch,
  type InjectionKey,
  type Ref,
} from 'vue'
import { reportFault } from '@/utils/calls/reportFault'
import {
  changedByOthers,
  collectSubjects,
  hasChangedSince,
  latestReport,
  mayHaveChangedSince,
  reportListeners,
  type Subject,
  type Subjects,
} from '@/utils/calls/subjects'

/** Calls `run` after each report for which `isMeant` is true. It gets the number of the report before. */
function onReport(isMeant: (before: number) => boolean, run: () => unknown) {
  let before = latestReport()
  function check() {
    const isNews = isMeant(before)
    before = latestReport()
    if (isNews) run()
  }
  reportListeners.add(check)
  onScopeDispose(() => reportListeners.delete(check))
}
/**
 * Calls `run` as soon as a request of the user has changed the subject, also while the page is hidden. Lists and records don't need this
 * function, because they load again by themselves.
 */
export const onSubjectChanged = (subject: Subject, run: () => unknown) =>
  onReport(before => hasChangedSince([subject], before), run)
/** Calls `run` as soon as the user has received a notice. Only for data that isn't loaded by `useRecord` or `usePagedList`. */
export const onNotice = (run: () => unknown) => onReport(before => mayHaveChangedSince(changedByOthers, before), run)

/**
 * How long to wait after a change, in ms. Many pages load their data again themselves within this time, and the data must not be loaded
 * twice.
 */
const OWN_RELOAD_TIME = 50

/** The failures that are shown with a button 重试. What is missing there loads again only with this button. */
export const shownFailures = new WeakSet<object>()
/**
 * To be called when the user asks to load something again, for example with a tap on 重试. The small parts of the page whose answers were lost
 * then load again, too, because they have no such button of their own.
 */
export const reloadLostParts = () => reportListeners.forEach(run => run(true))

/** Whether the tab that contains the component is on the screen. For tabs that stay open while the user looks at another one. */
export const TAB_SHOWN: InjectionKey<Readonly<Ref<boolean>>> = Symbol('tabShown')

/**
 * Calls `reload` when something has changed that the loaded data shows, or may have changed: at once if the page and its tab are on the
 * screen, otherwise when the user comes back to them. The requests must be sent through the returned function, so that their subjects are
 * known.
 *
 * @param reload Its argument says whether the loaded data is certainly outdated. After a notice or a lost answer, it may still be right.
 * @param isMissing Whether a part of the page is missing, although the platform hasn't refused it. Then `reload` is also called when the user
 * comes back to the page, or asks to load something again.
 */
export function reloadAfterChanges(reload: (hasChanged: boolean) => unknown, isMissing = () => false) {
  const shown = new Set<Subject>()
  let loadedAt = 0 // the number of the last report before the data was loaded
  let isPageShown = true
  const isTabShown = getCurrentInstance() ? inject(TAB_SHOWN, ref(true)) : ref(true)
  let timer: ReturnType<typeof setTimeout> | undefined
  const hasChanged = () => hasChangedSince(shown, loadedAt)
  const isOutdated = () => hasChanged() || mayHaveChangedSince(shown, loadedAt)
  function check(isAsked = false) {
    clearTimeout(timer)
    const isWanted = () => isOutdated() || (isAsked && isMissing())
    const run = () => isPageShown && isTabShown.value && isWanted() && reload(hasChanged())
    if (isWanted()) timer = setTimeout(run, isAsked ? 0 : OWN_RELOAD_TIME)
  }
  reportListeners.add(check)
  if (getCurrentInstance()) {
    onHide(() => {
      isPageShown = false
    })
    onShow(() => {
      isPageShown = true
      check(true)
    })
    watch(isTabShown, () => check(true))
  }
  if (getCurrentScope())
    onScopeDispose(() => {
      clearTimeout(timer)
      reportListeners.delete(check)
    })
  function sendRequest<Result>(send: () => Result) {
    const loadedBefore = loadedAt
    const result = collectSubjects(shown, send)
    loadedAt = latestReport()
    if (result instanceof Promise)
      result.then(
        (answer?: Subjects) => {
          for (const subject of [answer?.shows ?? []].flat()) shown.add(subject)
          check() // one of them may have changed while the data was loading
        },
        (failure: unknown) => {
          reportFault(failure)
          loadedAt = Math.min(loadedAt, loadedBefore) // the page tries again at the next visit, even if several requests have failed
        },
      )
    return result
  }
  return Object.assign(sendRequest, {
    /** Whether the loaded data is certainly outdated. */
    hasChanged,
  })
}
