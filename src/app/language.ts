import type { Group } from '@/lang/pack'
import { globalData } from './globalData'

const isChinese = () => globalData.language === 'zh'

/** The texts of a group in the app's language, for a page's `lang`. */
export const texts = <Key extends string>(group: Group<Key>): Record<Key, string> =>
  isChinese() ? group.zh : group.en

/** One of two literal texts that belong to a single page. */
export const inLanguage = <Text>(zh: Text, en: Text): Text => (isChinese() ? zh : en)

/** Sets the title of the page's bar from its pair of titles. */
export const titlePage = (zh: string, en: string) => globalData.modifiyNav(inLanguage(zh, en))
