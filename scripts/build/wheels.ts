// Edits the runtime's picker. Otherwise a wheel that the user has dragged by whole rows shows one value and reports another.
import type { Plugin } from 'vite'
import { replaceCode, editModule, editPhoneViewScript } from './edit'

/**
 * After the user has turned a wheel of the picker, the runtime reports the new value only if the wheel still has to move a little to stop
 * exactly at a row. With this edit, the runtime always reports the value.
 */
export const reportPickerValue: Plugin = {
  ...editModule('report-picker-value', '/uni-h5.es.js', code =>
    replaceCode(
      code,
      'if (this._position !== i) {\n      this._snapping = true;\n      this.scrollTo(-i);',
      '{\n      this._snapping = this._position !== i;\n      if (this._snapping) this.scrollTo(-i);',
    ),
  ),
  buildStart: () =>
    editPhoneViewScript(
      'this._position!==n&&(this._snapping=!0,this.scrollTo(-n),',
      '(this._position!==n&&(this._snapping=!0,this.scrollTo(-n)),',
    ),
}
