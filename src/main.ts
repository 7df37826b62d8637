import { createSSRApp } from 'vue'
import App from './App.vue'
import { pageMixin } from './app/pageMixin'
// #ifdef H5
import { watchBrowserBackButton } from './platform/backButton'
// most visits start with the home tab, so it is part of the app's first script
import HomeTab from './pages/first/first.vue'
import {
  ignoreAccidentalTaps,
  ignoreForeignMessages,
  adaptToDesktopFrame,
  reloadOnUrlChange,
  reloadOnUserChange,
} from './platform/browserWindow'
// #endif
import ContactButton from './domain/mall/ContactButton.vue'

export function createApp() {
  // #ifdef H5
  reloadOnUrlChange()
  watchBrowserBackButton()
  ignoreForeignMessages()
  ignoreAccidentalTaps()
  reloadOnUserChange()
  adaptToDesktopFrame()
  // #endif
  const app = createSSRApp(App)
  app.use(pageMixin)
  // #ifdef H5
  // registered so that the build keeps the import
  app.component('HomeTab', HomeTab)
  // #endif
  // eslint-disable-next-line vue/multi-word-component-names -- pages use this name
  app.component('Contact', ContactButton)
  return { app }
}
