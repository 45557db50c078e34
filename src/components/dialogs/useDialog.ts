import { ref } from 'vue'

import type { Agreement } from '@/utils/pages/confirm'

export interface DialogOptions {
  title?: string
  message?: string
  agreements?: Agreement[]
  /** Shows what stands between the dialog's tags in place of the message. */
  isSlot?: boolean
  confirm?: () => unknown
  cancel?: () => unknown
  /** Runs after either button's routine. */
  complete?: () => unknown
  confirmTxt?: string
  cancelTxt?: string
  confirmTxtColor?: string
  cancelTxtColor?: string
  showCancel?: boolean
  /** Stays open after a button until the host calls `dianji`. */
  noClose?: boolean
  /** Has a close mark that runs no routine. */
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

/** What a modal shows and does. A button closes only the opening it was tapped in: its routine may open the dialog again. */
export function useDialog() {
  const options = ref<DialogOptions & typeof defaults>({ ...defaults })
  const shown = ref(false)
  let opening = 0

  function displayFun(given: DialogOptions = {}) {
    opening++
    options.value = {
      ...defaults,
      ...Object.fromEntries(Object.entries(given).filter(([, value]) => value !== undefined)),
    }
    shown.value = true
  }
  const dianji = () => {
    shown.value = false
  }

  function press(button: 'confirm' | 'cancel') {
    if (!shown.value) return // fading out: a second tap must not delete twice
    const mine = opening
    const { noClose, complete, [button]: routine } = options.value
    routine?.()
    if (!noClose && opening === mine) dianji()
    complete?.()
  }
  return { options, shown, displayFun, dianji, press }
}
