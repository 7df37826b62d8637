import { onShow } from '@dcloudio/uni-app'
import { openPage, type PagePath } from './openPage'

const secretsByPage = new Map<PagePath, unknown>()

/** Opens a page and passes it data that must not appear in the URL, such as codes and passwords. */
export function openWithSecrets(path: PagePath, secrets: object) {
  secretsByPage.set(path, secrets)
  openPage(path)
}

/**
 * Returns the data passed by `openWithSecrets`. If there is none, for example because the page was opened by its URL,
 * the previous step opens instead.
 */
export function useSecrets<Secrets extends object>(path: PagePath, previousStep: PagePath): Partial<Secrets> {
  const secrets = secretsByPage.get(path) as Secrets | undefined
  secretsByPage.delete(path)
  onShow(() => {
    if (!secrets) openPage(previousStep, {}, 'replace')
  })
  return secrets ?? {}
}
