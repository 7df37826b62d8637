// The framework's side of the logic, as the native container holds it: what the package expects to find.
import uniRuntime from '@dcloudio/uni-app-plus/dist/uni.runtime.esm.js'
import { initApp } from '@dcloudio/uni-app-plus/dist/uni.vue.js'
import * as Vue from 'vue'

/** The container's Vue prepares the app (page hooks, errors) and registers it when it is mounted. */
function createApp(...given) {
  const app = Vue.createVueApp(...given)
  initApp(app)
  const { mount } = app
  app.mount = (at) => {
    const instance = mount(at)
    uniRuntime.__registerApp(instance)
    return instance
  }
  return app
}

globalThis.Vue = { ...Vue, createVueApp: createApp, createApp, createSSRApp: createApp }
Object.assign(globalThis, uniRuntime)
