import { createElementBlock, Fragment, h, openBlock, type ComponentOptions, type VNode } from 'vue'
import Gate from './Gate.vue'
import PageLayer from './PageLayer.vue'

interface Options {
  /** What the login is for; the page begins once somebody is signed in, and anew for another user. */
  login?: true | string
  /** Only administrators of the partner programme may see it. */
  admin?: true
  /** New messages show over the page. */
  messages: boolean
}
type Render = (...args: unknown[]) => unknown
const STABLE = 64

/** The component of a page as the runtime shows it: with what lies over every page, and without its address as attributes. */
export function asPage(page: ComponentOptions, { login, admin, messages }: Options): ComponentOptions {
  // as a compiled template would write it: a bare array makes Vue mix up two ways of updating, and it loses elements
  const over = (render: Render) =>
    function (this: unknown, ...args: unknown[]) {
      openBlock()
      return createElementBlock(Fragment, null, [render.apply(this, args) as VNode, h(PageLayer, { messages })], STABLE)
    }
  if (login) {
    const needs = admin && 'admin'
    const title = login === true ? undefined : login
    return { inheritAttrs: false, setup: () => over(() => h(Gate, { title, needs }, () => h(page))) }
  }
  const { setup, render } = page
  return {
    ...page,
    inheritAttrs: false,
    ...(render && { render: over(render as Render) }),
    ...(setup && {
      setup(...args: Parameters<typeof setup>) {
        const made: unknown = setup.apply(undefined as never, args)
        return typeof made === 'function' ? over(made as Render) : made
      },
    }),
  }
}
