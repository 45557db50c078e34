import { onHide, onLoad, onReady, onShow } from '@dcloudio/uni-app'
import {
  createCommentVNode,
  createElementBlock,
  Fragment,
  getCurrentInstance,
  h,
  nextTick,
  openBlock,
  ref,
  shallowRef,
} from 'vue'
import type { ComponentOptions } from 'vue'
import { createPageLayers } from '@/utils/pages/layers'
import { isMessageBannerHidden } from '@/services/messages/messageSocket'
import { handlePageReady } from '@/services/session/firstPage'
import { onOtherUserSignIn } from '@/services/session/signals'
import { decodeUrlPart } from '@/utils/pages/buildURL'
import Gate from './Gate.vue'
import Gone from './Gone.vue'
import PageFrame from './PageFrame.vue'
import PageLayer from './PageLayer.vue'

interface Options {
  /**
   * Only users who are logged in may see the page. If `login` is a text, it tells the user why he has to log in. The page is created once
   * the user has logged in.
   */
  login?: true | string
  /** Only administrators of the partner programme may see the page. */
  admin?: true
  /**
   * The page is opened with data of one user, so another user can't see it. If `ofUser` is a name, this only applies when the query has a
   * field with this name.
   */
  ofUser?: true | string
  /** The page signs users in. It stays as it is when another user signs in, because he has done so on this page. */
  signsIn?: true
  /** Whether new messages are shown over the page. */
  messages: boolean
  /** The props that belong to the address of the page, from its entry in `routes.ts`. */
  props?: object
}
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
 * Ends the content of the page when another user signs in, as if the page had been closed: `ended` is called, and the returned ref is
 * false. It is true again as soon as the page is on the screen, so that the content begins anew.
 */
function useContentOfOneUser(ended: () => void) {
  const page = getCurrentInstance() as unknown as { onUnload?: (() => void)[] }
  const isThere = ref(true)
  let isShown = true
  // waits until the old content is gone and the runtime has finished showing the page
  const begin = () =>
    nextTick(() => {
      isThere.value ||= isShown
    })
  onShow(() => {
    isShown = true
    begin()
  })
  onHide(() => {
    isShown = false
  })
  onOtherUserSignIn(() => {
    page.onUnload?.forEach(run => run())
    isThere.value = false
    ended()
    begin()
  })
  return isThere
}

/**
 * Turns a component into a page as the runtime needs it: adds the `PageLayer`, and keeps the parameters of the page's address from becoming
 * HTML attributes. A page with the prop `query` is created once the query is known. Every page is created again for another user.
 */
export function asPage(
  page: ComponentOptions,
  { login, admin, ofUser, signsIn, messages, props }: Options,
): ComponentOptions {
  const takesQuery = !!page.props && 'query' in page.props
  const needs = admin && 'admin'
  const title = login === true ? undefined : login
  return {
    inheritAttrs: false,
    setup() {
      createPageLayers()
      decodeQuery()
      onReady(handlePageReady)
      onShow(() => {
        isMessageBannerHidden.value = !messages
      })
      const query = shallowRef<Record<string, string>>()
      onLoad((opened = {}) => {
        query.value = opened
      })
      const isLocked = ref(false)
      const lock = () => {
        isLocked.value = ofUser === true || !!(ofUser && query.value?.[ofUser])
      }
      const isThere = signsIn ? ref(true) : useContentOfOneUser(lock)

      const content = () => (takesQuery ? query.value && h(page, { ...props, query: query.value }) : h(page, props))
      function shown() {
        if (!isThere.value) return
        if (isLocked.value) return h(PageFrame, null, () => h(Gone, { icon: 'i-lucide-lock', title: '无权限访问' }))
        return login ? h(Gate, { title, needs }, content) : content()
      }
      // Builds the nodes as a compiled template would. With a plain array of nodes, Vue would lose elements when it updates the page.
      return () => {
        openBlock()
        const nodes = [shown() ?? createCommentVNode('', true), h(PageLayer, { messages })]
        return createElementBlock(Fragment, null, nodes, STABLE_FRAGMENT)
      }
    },
  }
}
