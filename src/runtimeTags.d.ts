/** A tag that the runtime defines, so that templates can use it without an import. Its attributes aren't checked. */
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
  /** The type check takes `view` for the SVG element of that name. */
  interface SVGAttributes {
    onLongpress?: (event: unknown) => void
  }
}
export {}
