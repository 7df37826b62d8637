import { effectScope, reactive, watch } from 'vue'
import type { Uploads } from './uploads'

/** The fields of a form, and the addresses of its files by their names. */
export interface DraftContent<Fields, Name extends string> {
  form: Fields
  urls: Record<Name, string[]>
}

function begin<Fields extends object, Name extends string>(
  key: string,
  start: DraftContent<Fields, Name>,
  files: Record<Name, Uploads>,
) {
  const origin = JSON.stringify(start)
  const names = Object.keys(files) as Name[]
  const form = reactive({ ...start.form }) as Fields
  const urls = () =>
    Object.fromEntries(names.map((name) => [name, files[name].urls])) as Record<Name, string[]>
  function fill(written: DraftContent<Fields, Name>) {
    Object.assign(form, written.form)
    for (const name of names) files[name].reset(written.urls[name])
  }
  const kept = uni.getStorageSync(key) as (DraftContent<Fields, Name> & { origin: string }) | ''
  fill(kept && kept.origin === origin ? kept : start)

  const scope = effectScope(true)
  scope.run(() =>
    watch(
      () => ({ form: { ...form }, urls: urls(), origin }),
      // a file may arrive when its owner has signed out
      (content, before) => (!before || uni.getStorageSync(key)) && uni.setStorageSync(key, content),
      { immediate: true },
    ),
  )

  return {
    form,
    files,
    origin,
    /** It has been sent: whoever opens the form next starts over. */
    clear: () => fill(start),
    stop: () => scope.stop(),
  }
}

export type Draft<Fields, Name extends string> = Omit<
  ReturnType<typeof begin<Fields & object, Name>>,
  'origin' | 'stop'
>

const drafts = new Map<string, { origin: string; stop: () => void }>()

/**
 * What somebody has put into a form so far. It outlives its page, together with the files on their way, until it is
 * sent or its owner signs out; one that was begun from something else than `start` counts no more.
 */
export function openDraft<Fields extends object, Name extends string>(
  key: string,
  start: DraftContent<Fields, Name>,
  files: () => Record<Name, Uploads>,
): Draft<Fields, Name> {
  const open = drafts.get(key)
  if (open?.origin === JSON.stringify(start) && uni.getStorageSync(key)) return open as never
  open?.stop()
  const draft = begin(key, start, files())
  drafts.set(key, draft)
  return draft
}
