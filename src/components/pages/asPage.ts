import { onLoad, onShow } from '@dcloudio/uni-app'
import { createCommentVNode, createElementBlock, Fragment, getCurrentInstance, h, openBlock, shallowRef } from 'vue'
import type { ComponentOptions, VNode } from 'vue'
import { beginLayers } from '@/utils/pages/layers'
import { isQuiet } from '@/services/messages/messageSocket'
import { decode } from '@/utils/pages/buildURL'
import Gate from './Gate.vue'
import PageLayer from './PageLayer.vue'

interface Options {
  /** What the login is for; the page begins once somebody is signed in, and anew for another user. */
  login?: true | string
  /** Only administrators of the partner programme may see it. */
  admin?: true
  /** New messages show over the page. */
  messages: boolean
  /** What the address itself says to the page. */
  props?: object
}
type Render = (...args: unknown[]) => unknown
const STABLE = 64

const decoded = (query: Record<string, string>) =>
  Object.fromEntries(Object.entries(query).map(([name, value]) => [name, decode(value)]))
/** The phone's runtime leaves a page's query encoded, the browser's does not: here it is decoded before anybody reads it. */
function decodeQuery() {
  // #ifndef H5
  const { $page } = getCurrentInstance()!.proxy as unknown as { $page: { options: Record<string, string> } }
  Object.assign($page.options, decoded($page.options))
  // #endif
}

/**
 * The component of a page as the runtime shows it: with what lies over every page, and without its address as attributes.
 * A page with the prop `query` is made once the query is known.
 */
export function asPage(page: ComponentOptions, { login, admin, messages, props }: Options): ComponentOptions {
  // as a compiled template would write it: a bare array makes Vue mix up two ways of updating, and it loses elements
  const over = (render: Render) =>
    function (this: unknown, ...args: unknown[]) {
      openBlock()
      const shown = (render.apply(this, args) as VNode | undefined) ?? createCommentVNode('', true)
      return createElementBlock(Fragment, null, [shown, h(PageLayer, { messages })], STABLE)
    }
  function begin() {
    beginLayers()
    decodeQuery()
    onShow(() => {
      isQuiet.value = !messages
    })
  }
  const takesQuery = !!page.props && 'query' in page.props
  if (login || props || takesQuery) {
    const needs = admin && 'admin'
    const title = login === true ? undefined : login
    return {
      inheritAttrs: false,
      setup() {
        begin()
        const query = shallowRef<object>()
        if (takesQuery) {
          onLoad((opened = {}) => {
            query.value = opened
          })
        }
        const content = () => (takesQuery ? query.value && h(page, { ...props, query: query.value }) : h(page, props))
        return over(() => (login ? h(Gate, { title, needs }, content) : content()))
      },
    }
  }
  const { setup, render } = page
  return {
    ...page,
    inheritAttrs: false,
    ...(render && { render: over(render as Render) }),
    // also for a page that is but a template: its pieces read the query
    setup(...args: Parameters<NonNullable<typeof setup>>) {
      begin()
      const made: unknown = setup?.apply(undefined as never, args)
      return typeof made === 'function' ? over(made as Render) : made
    },
  }
}
