import { createSSRApp } from 'vue'
import App from './App.vue'
import { pageMixin } from './app/pageMixin'
// #ifdef H5
// nearly every visit begins with it: it comes with the app's own script
import HomeTab from './pages/first/first.vue'
import {
  ignoreAccidentalTaps,
  ignoreForeignMessages,
  runInDesktopFrame,
  reloadOnUrlChange,
  reloadOnUserChange,
} from './platform/browserWindow'
// #endif
import ContactButton from './domain/mall/ContactButton.vue'

export function createApp() {
  // #ifdef H5
  reloadOnUrlChange()
  ignoreForeignMessages()
  ignoreAccidentalTaps()
  reloadOnUserChange()
  runInDesktopFrame()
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
