type LocalizedText = readonly [zh: string | undefined, en: string | undefined]

export interface TextGroup<Texts = Record<string, string>> {
  zh: Texts
  en: Texts
}

/**
 * Creates a group of texts, written side by side as `key: [Chinese, English]`. If a text is missing in one
 * language, templates show nothing in its place.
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
