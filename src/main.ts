import { createSSRApp } from 'vue'
import App from './App.vue'
import { pageMixin } from './app/pageMixin'
// #ifdef H5
// nearly every visit begins with it: it comes with the app's own script
import HomeTab from './pages/first/first.vue'
import {
  deafenButtons,
  hearNoStrangers,
  showInWindow,
  startVisitsAnew,
  stayWithUser,
} from './platform/visits'
// #endif
import ContactButton from './domain/mall/ContactButton.vue'

export function createApp() {
  // #ifdef H5
  startVisitsAnew()
  hearNoStrangers()
  deafenButtons()
  stayWithUser()
  showInWindow()
  // #endif
  const app = createSSRApp(App)
  app.use(pageMixin)
  // #ifdef H5
  // the build drops an import that nothing uses
  app.component('HomeTab', HomeTab)
  // #endif
  // eslint-disable-next-line vue/multi-word-component-names -- the pages know it by this name
  app.component('Contact', ContactButton)
  return { app }
}
