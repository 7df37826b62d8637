import type { TextGroup } from '@/lang/textGroup'
import { retitleRoutes } from '@/platform/navigationBar'
import { globalData } from './globalData'
import type { RouteRecord } from './routes'

export const isChinese = () => globalData.language === 'zh'

export const textsFor = <Texts>(group: TextGroup<Texts>): Texts => (isChinese() ? group.zh : group.en)

/** Picks the text in the app's language, for texts that are used in one place only. */
export const localized = <Text>(zh: Text, en: Text): Text => (isChinese() ? zh : en)

export async function useEnglishTitles() {
  const { routes } = await import('./routes')
  const titles = Object.entries<RouteRecord>(routes).map(([path, { englishTitle }]) => [path, englishTitle])
  retitleRoutes(Object.fromEntries(titles))
}

/** Sets the title of the current page, for titles that depend on loaded data. Fixed titles belong in `routes`. */
export const setPageTitle = (zh: string, en: string) => globalData.setPageTitle(localized(zh, en))
