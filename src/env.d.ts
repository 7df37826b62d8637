/// <reference types="vite/client" />
/// <reference types="@dcloudio/types" />

interface ImportMetaEnv {
  readonly VITE_DEPLOYMENT?: 'local' | 'dev' | 'production'
  readonly VITE_SANDBOX_HOST?: string
  readonly VITE_GUEST_TOKEN?: string
}

/** The `ReplySchema` as JSON, inserted by the build. */
declare const REPLY_SCHEMA: string

/** Templates use the types of HTML elements, but events of the framework's elements also have `detail`. */
interface Event {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- its type depends on the element
  readonly detail: any
}

declare module '*.vue' {
  import type { DefineComponent } from 'vue'
  const component: DefineComponent<object, object, unknown>
  export default component
}
