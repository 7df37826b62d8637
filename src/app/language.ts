import type { Group } from '@/lang/pack'
import { retitleRoutes } from '@/platform/navigationBar'
import { globalData } from './globalData'
import type { RouteRecord } from './routes'

export const isChinese = () => globalData.language === 'zh'

/** The texts of a group in the app's language, for a page's `texts`. */
export const textsFor = <Key extends string>(group: Group<Key>): Record<Key, string> =>
  isChinese() ? group.zh : group.en

/** One of two literal texts that belong to a single page. */
export const localized = <Text>(zh: Text, en: Text): Text => (isChinese() ? zh : en)

/** Pages take their titles from the registry: in English once this has been called. */
export async function useEnglishTitles() {
  const { routes } = await import('./routes')
  const titles = Object.entries<RouteRecord>(routes).map(([path, { en }]) => [path, en])
  retitleRoutes(Object.fromEntries(titles))
}

/** A title that the registry cannot know, as it depends on what the page has learnt. */
export const setPageTitle = (zh: string, en: string) => globalData.modifiyNav(localized(zh, en))
