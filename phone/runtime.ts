/** The part of the phone's SDK that runs beside the app in the engine without a browser: its Vue, and `uni`. */
import * as vue from 'vue'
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

export const Vue = { ...vue, createVueApp }
export const { uni, getApp, getCurrentPages, UniServiceJSBridge, __definePage, __registerApp, __registerPage } = sdk
