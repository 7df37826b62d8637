import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'

/** The user picks one picture, whose upload never ends. */
vi.mock('@/platform/media', () => ({
  pickPictures: async () => [{ path: '/vase.jpg', name: 'vase.jpg' }],
  makeThumbnail: async () => '',
  uploadFile: () => new Promise(() => undefined),
}))

/** Restarts the app, so that only stored data remains. Returns a function that opens a draft. */
async function restartApp() {
  vi.resetModules()
  const { openDraft } = await import('./draft')
  const { useUploads } = await import('./uploads')
  return (text = '', photo = '') =>
    openDraft('draft', { form: { text }, urls: { photos: photo ? [photo] : [] } }, () => ({
      photos: useUploads({ max: 9 }),
    }))
}

beforeEach(() => uni.removeStorageSync('draft'))

test('keeps a draft when the app restarts, until the form is sent or the user signs out', async () => {
  let openDraft = await restartApp()
  const { form, files } = openDraft()
  form.text = '青花，底足完好'
  files.photos.reset(['/uploads/1.jpg'])
  await nextTick()
  expect(openDraft().form).toBe(form)

  openDraft = await restartApp()
  const restoredDraft = openDraft()
  expect([restoredDraft.form.text, restoredDraft.files.photos.urls]).toEqual([
    '青花，底足完好',
    ['/uploads/1.jpg'],
  ])

  // signing out removes the stored draft
  uni.removeStorageSync('draft')
  restoredDraft.form.text = '迟到的照片'
  await nextTick()
  expect(uni.getStorageSync('draft')).toBeFalsy()
  const nextUserDraft = openDraft()
  expect([nextUserDraft.form.text, nextUserDraft.files.photos.urls]).toEqual(['', []])

  nextUserDraft.form.text = '另一件'
  nextUserDraft.clear()
  await nextTick()
  expect((await restartApp())().form.text).toBe('')
})

test('does not send a form that the user has opened again during an upload', async () => {
  const openDraft = await restartApp()
  const { photos } = openDraft().files
  await photos.add()
  const isReady = photos.confirmReady()
  openDraft()
  expect(await isReady).toBe(false)
  expect(uni.showToast).toHaveBeenCalledOnce()
})

test('discards a draft if the edited post has since changed on the server', async () => {
  let openDraft = await restartApp()
  openDraft('旧说明', '/1.jpg').form.text = '旧说明，改了一半'
  await nextTick()
  expect(openDraft('旧说明', '/1.jpg').form.text).toBe('旧说明，改了一半')
  expect(openDraft('新说明', '/2.jpg').form.text).toBe('新说明')
  openDraft = await restartApp()
  const { form, files } = openDraft('更新的说明', '/3.jpg')
  expect([form.text, files.photos.urls]).toEqual(['更新的说明', ['/3.jpg']])
})
