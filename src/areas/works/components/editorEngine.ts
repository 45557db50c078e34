/**
 * In the browser, the `editor` element loads its engine from a foreign server, unless `window.Quill` exists. So this file sets it. The
 * phone has an engine of its own.
 */
// #ifdef H5
// @ts-expect-error: the package has no types
import Quill from 'quill'

Object.assign(window, { Quill })
// #endif
export {}
