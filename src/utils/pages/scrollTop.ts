import { onHide, onPageScroll, onShow } from '@dcloudio/uni-app'
import { ref } from 'vue'

/** How far the page is scrolled. What moves while another page lies over it is not this one. */
export function useScrollTop() {
  const scrollTop = ref(0)
  let shown = true
  onShow(() => {
    shown = true
  })
  onHide(() => {
    shown = false
  })
  onPageScroll(page => {
    if (shown) scrollTop.value = page.scrollTop
  })
  return scrollTop
}
