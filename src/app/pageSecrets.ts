import { onShow } from '@dcloudio/uni-app'
import { openPage, type PagePath } from './openPage'

const handed = new Map<PagePath, unknown>()

/** Opens the next step with what no address may hold, such as codes and passwords. */
export function openWithSecrets(path: PagePath, secrets: object) {
  handed.set(path, secrets)
  openPage(path)
}

/** What the step before has handed to this page; whoever comes without it is led back to that step. */
export function useSecrets<Secrets extends object>(path: PagePath, before: PagePath): Partial<Secrets> {
  const secrets = handed.get(path) as Secrets | undefined
  handed.delete(path)
  onShow(() => {
    if (!secrets) openPage(before, {}, 'replace')
  })
  return secrets ?? {}
}
