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
  /** The type check treats the runtime's tag `view` as the SVG element `view`. So the events of the tag are declared here. */
  interface SVGAttributes {
    onLongpress?: (event: unknown) => void
  }
}
export {}
