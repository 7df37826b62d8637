type Texts = readonly [zh: string | undefined, en: string | undefined]

export type Group<Key extends string = string> = { zh: Record<Key, string>; en: Record<Key, string> }

/** A group of texts, Chinese and English side by side; a text that one language lacks shows nothing. */
export function pack<Key extends string>(rows: Record<Key, Texts>): Group<Key> {
  const pick = (place: 0 | 1) =>
    Object.fromEntries(
      Object.entries<Texts>(rows).flatMap(([key, texts]) =>
        texts[place] === undefined ? [] : [[key, texts[place]]],
      ),
    ) as Record<Key, string>
  return { zh: pick(0), en: pick(1) }
}
