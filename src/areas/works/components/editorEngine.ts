/** On the web the editor element loads its engine from a foreign address unless the page has it already. The phone has an engine of its own. */
// #ifdef H5
// @ts-expect-error: the package has no types
import Quill from 'quill'

Object.assign(window, { Quill })
// #endif
export {}
