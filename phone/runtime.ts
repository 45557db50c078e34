/** The part of the phone's SDK that runs beside the app in the engine without a browser: its Vue, and `uni`. */
import * as vue from 'vue'
// @ts-expect-error it has no types
import * as native from '@dcloudio/uni-app-vue/dist/nvue.runtime.esm.prod.js'
// @ts-expect-error it has no types
import { initApp } from '@dcloudio/uni-app-plus/dist/uni.vue.js'
// @ts-expect-error nor has this
import sdk from '@dcloudio/uni-app-plus/dist/uni.runtime.esm.js'

/** The app that is mounted is the phone's app: only then pages can open. */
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
/** A page that the phone draws without a web view takes the place that the SDK has kept for it. */
function createPageApp(page: vue.Component, { __pageId, __pageRoot }: NativePage) {
  const place = sdk.getCurrentPages().find((page: { $page: { id: number } }) => page.$page.id === __pageId)
  const app = native.createApp(page)
  const { mount } = app
  app.mount = () => {
    const instance = mount(__pageRoot)
    place.__setup(instance, place)
    const call = (hook: string) =>
      instance.$[hook]?.forEach((run: (query: object) => void) => run(instance.$page.options))
    ;['onLoad', 'onShow', 'onReady'].forEach(call)
    instance.$getAppWebview().addEventListener('close', () => {
      call('onUnload')
      app.unmount()
    })
  }
  return app
}

export const Vue = { ...vue, createVueApp }
export const NativeVue = { ...native, createPageApp }
export const { uni, getApp, getCurrentPages, UniServiceJSBridge, __definePage, __registerApp, __registerPage } = sdk
