/// <reference types="vite/client" />
/// <reference types="@dcloudio/types" />

interface ImportMetaEnv {
  readonly VITE_DEPLOYMENT?: 'local' | 'dev' | 'production'
  readonly VITE_SANDBOX_HOST?: string
  readonly VITE_GUEST_TOKEN?: string
}

/** `Forms` of all declared replies as JSON, written by the build. */
declare const REPLY_FORMS: string

/** Views take the container's elements for those of a browser; their events carry values here. */
interface Event {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each element has its own
  readonly detail: any
}

declare module '*.vue' {
  import type { DefineComponent } from 'vue'
  const component: DefineComponent<object, object, unknown>
  export default component
}
