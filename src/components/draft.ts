/**
 * Drafts keep the input of forms that were not sent yet.
 *
 * - A draft is stored on the phone until the form is sent or the user signs out, even if the user closes the app.
 * - Uploads continue after the page is closed, and their URLs are added to the draft.
 * - When the user edits existing data and that data has changed on the server, the draft is discarded, so that it can't
 *   overwrite the newer data.
 */
import { effectScope, reactive, watch } from 'vue'
import type { Uploads } from './uploads'

/** The values of a form's fields, and the URLs of its uploads by name. */
export interface DraftContent<Fields, Name extends string> {
  form: Fields
  urls: Record<Name, string[]>
}

function createDraft<Fields extends object, Name extends string>(
  storageKey: string,
  initialContent: DraftContent<Fields, Name>,
  files: Record<Name, Uploads>,
) {
  /**
   * The form's initial content as JSON. A stored draft with another origin is outdated, because the data has changed on
   * the server.
   */
  const origin = JSON.stringify(initialContent)
  const uploadNames = Object.keys(files) as Name[]
  const form = reactive({ ...initialContent.form }) as Fields
  const getUrls = () =>
    Object.fromEntries(uploadNames.map((name) => [name, files[name].urls])) as Record<Name, string[]>
  function setContent(content: DraftContent<Fields, Name>) {
    Object.assign(form, content.form)
    for (const name of uploadNames) files[name].reset(content.urls[name])
  }
  const storedDraft = uni.getStorageSync(storageKey) as (DraftContent<Fields, Name> & { origin: string }) | ''
  setContent(storedDraft && storedDraft.origin === origin ? storedDraft : initialContent)

  const watcherScope = effectScope(true)
  watcherScope.run(() =>
    watch(
      () => ({ form: { ...form }, urls: getUrls(), origin }),
      // signing out removes the stored draft; an upload that finishes later must not store it again
      (content, previousContent) =>
        (!previousContent || uni.getStorageSync(storageKey)) && uni.setStorageSync(storageKey, content),
      { immediate: true },
    ),
  )

  return {
    form,
    files,
    origin,
    /** Resets the form after it was sent. */
    clear: () => setContent(initialContent),
    stop: () => watcherScope.stop(),
  }
}

export type Draft<Fields, Name extends string> = Omit<
  ReturnType<typeof createDraft<Fields & object, Name>>,
  'origin' | 'stop'
>

/** The drafts in memory, by storage key. */
const openDrafts = new Map<string, { origin: string; files: Record<string, Uploads>; stop: () => void }>()

/** Returns the draft with this storage key. Starts a new one if there is none, or if the initial content has changed. */
export function openDraft<Fields extends object, Name extends string>(
  storageKey: string,
  initialContent: DraftContent<Fields, Name>,
  createFiles: () => Record<Name, Uploads>,
): Draft<Fields, Name> {
  const existingDraft = openDrafts.get(storageKey)
  if (existingDraft?.origin === JSON.stringify(initialContent) && uni.getStorageSync(storageKey)) {
    for (const uploads of Object.values(existingDraft.files)) uploads.onReopen()
    return existingDraft as never
  }
  existingDraft?.stop()
  const draft = createDraft(storageKey, initialContent, createFiles())
  openDrafts.set(storageKey, draft)
  return draft
}
