import { h, type ComponentOptions } from 'vue'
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

/** The component of a page as the runtime shows it: with what lies over every page, and without its address as attributes. */
export function asPage(page: ComponentOptions, { login, admin, messages }: Options): ComponentOptions {
  const over = (render: Render) =>
    function (this: unknown, ...args: unknown[]) {
      return [render.apply(this, args), h(PageLayer, { messages })]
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
