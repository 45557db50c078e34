import { onHide, onShow } from '@dcloudio/uni-app'
import { getCurrentInstance, getCurrentScope, onScopeDispose } from 'vue'
import { changeListeners, collectSubjects, countChanges, type Subject } from '@/utils/calls/subjects'

/**
 * Calls `run` as soon as a subject has changed, also while the page is hidden. Lists and records don't need this function, because they
 * load again by themselves.
 */
export function onSubjectChanged(subject: Subject, run: () => void) {
  let count = countChanges([subject])
  function check() {
    const newCount = countChanges([subject])
    if (newCount > count) run()
    count = newCount
  }
  changeListeners.add(check)
  onScopeDispose(() => changeListeners.delete(check))
}

/**
 * How long to wait after a change, in ms. Many pages load their data again themselves within this time, and the data must not be loaded
 * twice.
 */
const OWN_RELOAD_TIME = 50

/**
 * Calls `reload` when something has changed that the loaded data shows: at once if the page is on the screen, otherwise when the user comes
 * back to it. The requests must be sent through the returned function, so that their subjects are known.
 */
export function reloadAfterChanges(reload: () => unknown) {
  const shown = new Set<Subject>()
  let loadedCount = 0
  let isHidden = false
  let timer: ReturnType<typeof setTimeout> | undefined
  const isOutdated = () => countChanges(shown) > loadedCount
  function check(delay = OWN_RELOAD_TIME) {
    clearTimeout(timer)
    if (isOutdated()) timer = setTimeout(() => !isHidden && isOutdated() && reload(), delay)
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
    const result = collectSubjects(shown, send)
    loadedCount = countChanges(shown)
    return result
  }
}
