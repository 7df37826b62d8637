import { getCurrentInstance, watch } from 'vue'
import { closeOnBack, type Page } from '@/platform/backButton'
import { isBrowser } from '@/platform/host'

/** Makes the back button call `close` instead of leaving the page while `isOpen` returns true. */
export function useCloseOnBack(isOpen: () => boolean, close: () => void) {
  // on phones, the root of all components on a page is the page itself
  const page = isBrowser ? undefined : (getCurrentInstance()!.root.proxy as unknown as Page)
  watch(isOpen, (isOpenNow, _, onCleanup) => isOpenNow && onCleanup(closeOnBack(close, { page })), {
    immediate: true,
  })
}
