// Without it a wheel that was dragged by whole rows shows one value and gives another.
import type { Plugin } from 'vite'
import { edit, editModule, editView } from './edit'

/** The runtime tells where the wheel has come to rest only if it still has to move there. */
export const wheelsThatTell: Plugin = {
  ...editModule('wheels-that-tell', '/uni-h5.es.js', code =>
    edit(
      code,
      'if (this._position !== i) {\n      this._snapping = true;\n      this.scrollTo(-i);',
      '{\n      this._snapping = this._position !== i;\n      if (this._snapping) this.scrollTo(-i);',
    ),
  ),
  buildStart: () =>
    editView(
      'this._position!==n&&(this._snapping=!0,this.scrollTo(-n),',
      '(this._position!==n&&(this._snapping=!0,this.scrollTo(-n)),',
    ),
}
