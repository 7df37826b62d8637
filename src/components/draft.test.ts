import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'

vi.mock('@/platform/media', () => ({}))

/** The app as it starts: nothing in memory. */
async function started() {
  vi.resetModules()
  const { openDraft } = await import('./draft')
  const { useUploads } = await import('./uploads')
  return (text = '', photo = '') =>
    openDraft('draft', { form: { text }, urls: { photos: photo ? [photo] : [] } }, () => ({
      photos: useUploads({ max: 9 }),
    }))
}

beforeEach(() => uni.removeStorageSync('draft'))

test('what is written outlives the page and the app, until it is sent or its writer signs out', async () => {
  let open = await started()
  const { form, files } = open()
  form.text = '青花，底足完好'
  files.photos.reset(['/uploads/1.jpg'])
  await nextTick()
  expect(open().form).toBe(form)

  open = await started()
  const again = open()
  expect([again.form.text, again.files.photos.urls]).toEqual(['青花，底足完好', ['/uploads/1.jpg']])

  uni.removeStorageSync('draft')
  again.form.text = '迟到的照片'
  await nextTick()
  expect(uni.getStorageSync('draft')).toBeFalsy()
  const next = open()
  expect([next.form.text, next.files.photos.urls]).toEqual(['', []])

  next.form.text = '另一件'
  next.clear()
  await nextTick()
  expect((await started())().form.text).toBe('')
})

test('it never covers what has been changed elsewhere since', async () => {
  let open = await started()
  open('旧说明', '/1.jpg').form.text = '旧说明，改了一半'
  await nextTick()
  expect(open('旧说明', '/1.jpg').form.text).toBe('旧说明，改了一半')
  expect(open('新说明', '/2.jpg').form.text).toBe('新说明')
  open = await started()
  const { form, files } = open('更新的说明', '/3.jpg')
  expect([form.text, files.photos.urls]).toEqual(['更新的说明', ['/3.jpg']])
})
