/*
 * Creates a new Vue app for each call and leaves mounting to the caller.
 */
import { createSSRApp } from 'vue'
import App from './App.vue'

export function createApp() {
  const app = createSSRApp(App)
  return { app }
}
