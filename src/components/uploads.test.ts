import { beforeEach, expect, test, vi } from 'vitest'
import { pickPictures, makeThumbnail, uploadFile } from '@/platform/media'
import { session } from '@/utils/session'
import { useUploads } from './uploads'

vi.mock('@/platform/media')

/** The uploads in progress, by file path. The test ends them with `resolve` or `reject`. */
let pendingUploads: Record<string, { resolve(url: string): void; reject(error: Error): void }>
beforeEach(() => {
  pendingUploads = {}
  vi.mocked(makeThumbnail).mockImplementation(({ path }) => Promise.resolve(path))
  vi.mocked(uploadFile).mockImplementation(
    (path) => new Promise((resolve, reject) => (pendingUploads[path] = { resolve, reject })),
  )
})
const mockPickedPictures = (...paths: string[]) =>
  vi.mocked(pickPictures).mockResolvedValueOnce(paths.map((path) => ({ path, name: path })))
const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve))

test('assigns each URL to the right picture if uploads finish in another order than they started', async () => {
  const uploads = useUploads({ max: 4 })
  mockPickedPictures('a', 'b', 'c')
  await uploads.add()
  pendingUploads.c.resolve('/c.jpg')
  pendingUploads.a.resolve('/a.jpg')
  await waitForUpdates()
  uploads.remove(uploads.items[0])
  expect(uploads.urls).toEqual(['/c.jpg'])

  let areAllSettled = false
  void uploads.waitUntilSettled().then(() => (areAllSettled = true))
  await waitForUpdates()
  expect(areAllSettled).toBe(false)
  pendingUploads.b.resolve('/b.jpg')
  await waitForUpdates()
  expect([areAllSettled, uploads.urls]).toEqual([true, ['/b.jpg', '/c.jpg']])
})

test('lets the user retry failed uploads', async () => {
  const uploads = useUploads({ max: 4 })
  mockPickedPictures('a', 'b')
  await uploads.add()
  pendingUploads.a.reject(new Error('上传失败：文件已损坏'))
  pendingUploads.b.reject(new Error('上传失败'))
  await uploads.waitUntilSettled()
  expect(uploads.items.map(({ state }) => state)).toEqual(['failed', 'failed'])
  expect(uni.showModal).toHaveBeenCalledOnce()
  expect(uni.showModal).toHaveBeenCalledWith(expect.objectContaining({ content: '上传失败：文件已损坏' }))

  void uploads.retry(uploads.items[0])
  pendingUploads.a.resolve('/a.jpg')
  await uploads.waitUntilSettled()
  expect(uploads.urls).toEqual(['/a.jpg'])
})

test('says why an upload has failed when offering to send the form without the file', async () => {
  const uploads = useUploads({ max: 4 })
  mockPickedPictures('a')
  await uploads.add()
  void uploads.confirmReady()
  pendingUploads.a.reject(new Error('上传失败：文件已损坏'))
  await waitForUpdates()
  expect(uni.showModal).toHaveBeenCalledOnce()
  expect(uni.showModal).toHaveBeenCalledWith(
    expect.objectContaining({ title: '还没有传完', content: expect.stringContaining('文件已损坏') }),
  )
})

test('reports a second failure after offering to send the form without the file', async () => {
  const uploads = useUploads({ max: 4 })
  mockPickedPictures('a')
  await uploads.add()
  pendingUploads.a.reject(new Error('上传失败'))
  await uploads.waitUntilSettled()
  void uploads.confirmReady()
  await waitForUpdates()
  void uploads.retry(uploads.items[0])
  pendingUploads.a.reject(new Error('上传失败：文件已损坏'))
  await uploads.waitUntilSettled()
  expect(uni.showModal).toHaveBeenLastCalledWith(expect.objectContaining({ content: '上传失败：文件已损坏' }))
})

test('does not send a form for the next user if its author signs out during an upload', async () => {
  session.start({ token: 'token of user 7', userInfo: { userId: 7 } })
  const uploads = useUploads({ max: 4 })
  mockPickedPictures('a')
  await uploads.add()
  const isReady = uploads.confirmReady()
  session.clear()
  session.start({ token: 'token of user 8', userInfo: { userId: 8 } })
  pendingUploads.a.resolve('/a.jpg')
  expect(await isReady).toBe(false)
})

test('does not accept more pictures than the maximum', async () => {
  const uploads = useUploads({ max: 2 })
  uploads.reset(['/old.jpg'])
  mockPickedPictures('a', 'b')
  await uploads.add()
  expect(vi.mocked(pickPictures)).toHaveBeenLastCalledWith(1)
  expect(uploads.items.map(({ path }) => path)).toEqual(['/old.jpg', 'a'])
  await uploads.add()
  expect(uni.showToast).toHaveBeenCalledWith(expect.objectContaining({ title: '只能上传2张图片' }))
})

test('does not mistake a saved picture for a video if its host name contains ".dat"', () => {
  const uploads = useUploads({ max: 2, allowVideos: true })
  uploads.reset(['https://files.data.cn/ink.jpg', 'https://files.data.cn/ink.mp4'])
  expect(uploads.items.map(({ isVideo }) => isVideo)).toEqual([false, true])
})
