import { onLoad, onShow } from '@dcloudio/uni-app'
import { createCommentVNode, createElementBlock, Fragment, getCurrentInstance, h, openBlock, shallowRef } from 'vue'
import type { ComponentOptions, VNode } from 'vue'
import { createPageLayers } from '@/utils/pages/layers'
import { isMessageBannerHidden } from '@/services/messages/messageSocket'
import { decodeUrlPart } from '@/utils/pages/buildURL'
import Gate from './Gate.vue'
import PageLayer from './PageLayer.vue'

interface Options {
  /**
   * Only users who are logged in may see the page. If `login` is a text, it tells the user why he has to log in. The page is created once
   * the user has logged in, and created again for another user.
   */
  login?: true | string
  /** Only administrators of the partner programme may see the page. */
  admin?: true
  /** Whether new messages are shown over the page. */
  messages: boolean
  /** The props that belong to the address of the page, from its entry in `routes.ts`. */
  props?: object
}
type Render = (...args: unknown[]) => unknown
const STABLE_FRAGMENT = 64

const decoded = (query: Record<string, string>) =>
  Object.fromEntries(Object.entries(query).map(([name, value]) => [name, decodeUrlPart(value)]))
/**
 * On a phone, the runtime passes the parameters of a page on in encoded form. So they are decoded here, before the page reads them. In a
 * browser, the runtime has already decoded them.
 */
function decodeQuery() {
  // #ifndef H5
  const { $page } = getCurrentInstance()!.proxy as unknown as { $page: { options: Record<string, string> } }
  Object.assign($page.options, decoded($page.options))
  // #endif
}

/**
 * Turns a component into a page as the runtime needs it: adds the `PageLayer`, and keeps the parameters of the page's address from becoming
 * HTML attributes. A page with the prop `query` is created once the query is known.
 */
export function asPage(page: ComponentOptions, { login, admin, messages, props }: Options): ComponentOptions {
  // Builds the nodes as a compiled template would. With a plain array of nodes, Vue would lose elements when it updates the page.
  const withPageLayer = (render: Render) =>
    function (this: unknown, ...args: unknown[]) {
      openBlock()
      const shown = (render.apply(this, args) as VNode | undefined) ?? createCommentVNode('', true)
      return createElementBlock(Fragment, null, [shown, h(PageLayer, { messages })], STABLE_FRAGMENT)
    }
  function beginPage() {
    createPageLayers()
    decodeQuery()
    onShow(() => {
      isMessageBannerHidden.value = !messages
    })
  }
  const takesQuery = !!page.props && 'query' in page.props
  if (login || props || takesQuery) {
    const needs = admin && 'admin'
    const title = login === true ? undefined : login
    return {
      inheritAttrs: false,
      setup() {
        beginPage()
        const query = shallowRef<object>()
        if (takesQuery) {
          onLoad((opened = {}) => {
            query.value = opened
          })
        }
        const content = () => (takesQuery ? query.value && h(page, { ...props, query: query.value }) : h(page, props))
        return withPageLayer(() => (login ? h(Gate, { title, needs }, content) : content()))
      },
    }
  }
  const { setup, render } = page
  return {
    ...page,
    inheritAttrs: false,
    ...(render && { render: withPageLayer(render as Render) }),
    // Every page needs this `setup`, even if the page's component has none: `beginPage` decodes the query, which the components inside the
    // page read.
    setup(...args: Parameters<NonNullable<typeof setup>>) {
      beginPage()
      const result: unknown = setup?.apply(undefined as never, args)
      return typeof result === 'function' ? withPageLayer(result as Render) : result
    },
  }
}
