// The framework runtime, which the native container provides to the app logic.
import uniRuntime from '@dcloudio/uni-app-plus/dist/uni.runtime.esm.js'
import { initApp } from '@dcloudio/uni-app-plus/dist/uni.vue.js'
import * as Vue from 'vue'

/** Adds the framework's page hooks and error handling to a Vue app, and registers the app when it is mounted. */
function createApp(...args) {
  const app = Vue.createVueApp(...args)
  initApp(app)
  const { mount } = app
  app.mount = (container) => {
    const instance = mount(container)
    uniRuntime.__registerApp(instance)
    return instance
  }
  return app
}

globalThis.Vue = { ...Vue, createVueApp: createApp, createApp, createSSRApp: createApp }
Object.assign(globalThis, uniRuntime)
