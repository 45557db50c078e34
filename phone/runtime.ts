/** The part of the phone's SDK that runs beside the app's logic, in an engine without browser functions: Vue and `uni`. */
import * as vue from 'vue'
// @ts-expect-error this module has no types
import * as native from '@dcloudio/uni-app-vue/dist/nvue.runtime.esm.prod.js'
// @ts-expect-error this module has no types
import { initApp } from '@dcloudio/uni-app-plus/dist/uni.vue.js'
// @ts-expect-error this module has no types
import sdk from '@dcloudio/uni-app-plus/dist/uni.runtime.esm.js'

/** Creates the app as Vue does, and registers it with the SDK when it is mounted. Without that, the SDK opens no page. */
function createVueApp(root: vue.Component) {
  const app = vue.createApp(root)
  initApp(app)
  const { mount } = app
  app.mount = container => {
    const instance = mount(container)
    sdk.__registerApp(instance)
    return instance
  }
  return app
}

interface NativePage {
  __pageId: number
  __pageRoot: object
}
/**
 * Creates a page that the phone draws without a web view. The SDK has already added an entry for the page to its list; mounting the page
 * completes that entry.
 */
function createPageApp(page: vue.Component, { __pageId, __pageRoot }: NativePage) {
  const pageEntry = sdk.getCurrentPages().find((page: { $page: { id: number } }) => page.$page.id === __pageId)
  const app = native.createApp(page)
  const { mount } = app
  app.mount = () => {
    const instance = mount(__pageRoot)
    pageEntry.__setup(instance, pageEntry)
    const callHook = (hook: string) =>
      instance.$[hook]?.forEach((run: (query: object) => void) => run(instance.$page.options))
    ;['onLoad', 'onShow', 'onReady'].forEach(callHook)
    instance.$getAppWebview().addEventListener('close', () => {
      callHook('onUnload')
      app.unmount()
    })
  }
  return app
}

export const Vue = { ...vue, createVueApp }
export const NativeVue = { ...native, createPageApp }
export const { uni, getApp, getCurrentPages, UniServiceJSBridge, __definePage, __registerApp, __registerPage } = sdk
