import { onHide, onPageScroll, onShow } from '@dcloudio/uni-app'
import { ref } from 'vue'

/** Returns how far this page is scrolled. It ignores the scrolling of another page that is open over it. */
export function useScrollTop() {
  const scrollTop = ref(0)
  let isShown = true
  onShow(() => {
    isShown = true
  })
  onHide(() => {
    isShown = false
  })
  onPageScroll(page => {
    if (isShown) scrollTop.value = page.scrollTop
  })
  return scrollTop
}
