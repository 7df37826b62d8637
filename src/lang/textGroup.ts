type LocalizedText = readonly [zh: string | undefined, en: string | undefined]

/** The same texts in both languages. */
export interface TextGroup<Texts = Record<string, string>> {
  zh: Texts
  en: Texts
}

/**
 * Creates a group of texts, written side by side as `key: [Chinese, English]`. A text that exists in one language only
 * is missing in the other, and the template shows nothing there.
 */
export function createTextGroup<Rows extends Record<string, LocalizedText>>(
  rows: Rows,
): TextGroup<{ [Key in keyof Rows]: string }> {
  const pick = (language: 0 | 1) =>
    Object.fromEntries(
      Object.entries(rows).flatMap(([key, texts]) =>
        texts[language] === undefined ? [] : [[key, texts[language]]],
      ),
    ) as { [Key in keyof Rows]: string }
  return { zh: pick(0), en: pick(1) }
}
