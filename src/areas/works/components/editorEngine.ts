/** On the web the editor element looks for its engine at a foreign address unless it is there; the phone brings its own. */
// #ifdef H5
// @ts-expect-error: the package has no types
import Quill from 'quill'

Object.assign(window, { Quill })
// #endif
export {}
