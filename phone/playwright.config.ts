import { defineConfig } from '@playwright/test'
import browserBuild from '../playwright.config'

/** Roads through what no phone has, by the beginnings of their names. */
const onlyInBrowsers = [
  // a notice's address, opened in a second browser
  'says? the same (by its address alone|to a new phone)',
  // a line to type addresses in, and a history that can be turned back before a page is there
  'whatever address is typed',
  // the title of the window
  'of /.* opens what it names',
  'nobody comes back to a reset that is done, however fast',
  // the container's router, which makes attributes of what an address says; phones have a road of their own
  'no name in a link becomes an attribute',
  // sites around the app, inside of it or in a second tab
  'a foreign page inside the app commands nothing',
  'an upload is never a web page',
  "one user's form is not sent as another's who signs in beside it",
  'a page of others opens no form',
]

/** The same roads through the phone package: npx playwright test -c phone */
export default defineConfig(browserBuild, {
  testDir: '../e2e',
  globalSetup: './build.ts',
  // beside the browser's roads, which empty theirs
  outputDir: '../dist/phone-results',
  // a computer's screen, keys and mouse
  testIgnore: 'window.spec.ts',
  grepInvert: new RegExp(onlyInBrowsers.join('|')),
  // what one road leaves in the storage of files, the next would find
  use: { reuseContext: false },
  projects: [
    { name: 'phone', use: { phone: 'os=Android' } as object },
    { name: 'older phone', use: { phone: 'os=iOS' } as object },
  ],
})
