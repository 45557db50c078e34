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

  /** Every component passes these attributes on to its root element. When a component declares one of them itself, its own type counts. */
  interface ComponentCustomProps {
    id?: string | number
    hoverClass?: string
    hoverStayTime?: number
    onClick?: unknown
    onLongpress?: unknown
    onTouchend?: unknown
    onTouchcancel?: unknown
  }

  /** The type check treats the runtime's tags `view`, `text` and `image` as SVG elements. Here is what only the runtime's tags have. */
  interface SVGAttributes {
    src?: string
    selectable?: boolean
    'hover-class'?: string
    'hover-stay-time'?: number
    'hover-stop-propagation'?: boolean
    onLongpress?: (event: unknown) => void
    // the values that our scripts in the language renderjs receive
    arrivals?: unknown
    command?: unknown
    enlarged?: unknown
    position?: unknown
    sends?: unknown
    settings?: unknown
    spot?: unknown
  }

  /** Here is what the runtime's tags `input`, `textarea` and `canvas` have in addition to the HTML elements with these names. */
  interface HTMLAttributes {
    'adjust-position'?: boolean
    'auto-height'?: boolean
    'canvas-id'?: string
    'confirm-hold'?: boolean
    'confirm-type'?: 'send' | 'search' | 'next' | 'go' | 'done'
    'cursor-spacing'?: number
    focus?: boolean
    password?: boolean
    'placeholder-class'?: string
    'show-confirm-bar'?: boolean
  }
}
export {}
