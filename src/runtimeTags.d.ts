/** A tag of the runtime's own, which templates name without an import. It takes what its documentation says. */
type RuntimeTag = import('vue').FunctionalComponent<Record<string, unknown>>

declare module 'vue' {
  export interface GlobalComponents {
    editor: RuntimeTag
    'movable-area': RuntimeTag
    'movable-view': RuntimeTag
    picker: RuntimeTag
    'rich-text': RuntimeTag
    'scroll-view': RuntimeTag
    slider: RuntimeTag
    swiper: RuntimeTag
    'swiper-item': RuntimeTag
    'web-view': RuntimeTag
  }
  /** A `view` is one for the type check: browsers know such a tag from drawings. */
  interface SVGAttributes {
    onLongpress?: (event: unknown) => void
  }
}
export {}
