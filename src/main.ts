import { createSSRApp } from 'vue'
import App from './App.vue'
import { pageMixin } from './app/pageMixin'

export function createApp() {
  const app = createSSRApp(App)
  app.mixin(pageMixin)
  return { app }
}
