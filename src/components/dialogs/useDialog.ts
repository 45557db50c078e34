import { ref } from 'vue'

import type { Agreement } from '@/utils/pages/confirm'

export interface DialogOptions {
  title?: string
  message?: string
  /** See `Question`. */
  about?: string
  agreements?: Agreement[]
  /** Shows the slot of the dialog in place of the message. */
  isSlot?: boolean
  confirm?: () => unknown
  cancel?: () => unknown
  /** Runs after `confirm` or `cancel`. */
  complete?: () => unknown
  confirmTxt?: string
  cancelTxt?: string
  confirmTxtColor?: string
  cancelTxtColor?: string
  showCancel?: boolean
  /** Keeps the dialog open after a tap on a button, until the page calls `dianji`. */
  noClose?: boolean
  /** Shows a close button that calls neither `confirm` nor `cancel`. */
  isWrong?: boolean
  width?: string
}

const defaults = {
  message: '暂无内容',
  confirmTxt: '确认',
  cancelTxt: '取消',
  confirmTxtColor: 'var(--c-link)',
  cancelTxtColor: 'var(--c-text-2)',
  showCancel: true,
  width: '88%',
}

/** The state of a modal dialog. The function of a button may open the dialog again with other options; then `press` leaves it open. */
export function useDialog() {
  const options = ref<DialogOptions & typeof defaults>({ ...defaults })
  const shown = ref(false)
  let opening = 0

  function displayFun(newOptions: DialogOptions = {}) {
    opening++
    options.value = {
      ...defaults,
      ...Object.fromEntries(Object.entries(newOptions).filter(([, value]) => value !== undefined)),
    }
    shown.value = true
  }
  const dianji = () => {
    shown.value = false
  }

  function press(button: 'confirm' | 'cancel') {
    const openingBefore = opening
    const { noClose, complete, [button]: routine } = options.value
    routine?.()
    if (!noClose && opening === openingBefore) dianji()
    complete?.()
  }
  return { options, shown, displayFun, dianji, press }
}
