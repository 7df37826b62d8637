/// <reference types="vite/client" />
/// <reference types="@dcloudio/types" />

interface ImportMetaEnv {
  readonly VITE_DEPLOYMENT?: 'local' | 'dev' | 'production'
  readonly VITE_SANDBOX_HOST?: string
  readonly VITE_GUEST_TOKEN?: string
}

/** The declared types of all server replies (`ReplySchema`) as JSON. The build replaces this name by the value. */
declare const REPLY_SCHEMA: string

/** Adds `detail` to the events in templates, which Vue types as HTML events. Events of uni-app's elements have it. */
interface Event {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- its type depends on the element
  readonly detail: any
}

declare module '*.vue' {
  import type { DefineComponent } from 'vue'
  const component: DefineComponent<object, object, unknown>
  export default component
}
