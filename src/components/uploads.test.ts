import { beforeEach, expect, test, vi } from 'vitest'
import { choosePictures, smallPicture, uploadFile } from '@/platform/media'
import { useUploads } from './uploads'

vi.mock('@/platform/media')

let sent: Record<string, { resolve(url?: string): void; reject(): void }>
beforeEach(() => {
  sent = {}
  vi.mocked(smallPicture).mockImplementation(({ path }) => Promise.resolve(path))
  vi.mocked(uploadFile).mockImplementation(
    (path) => new Promise((resolve, reject) => (sent[path] = { resolve, reject })),
  )
})
const pick = (...paths: string[]) =>
  vi.mocked(choosePictures).mockResolvedValueOnce(paths.map((path) => ({ path, name: path })))
const settle = () => new Promise((resolve) => setTimeout(resolve))

test('addresses stay with their pictures, whichever comes first and whatever is removed', async () => {
  const uploads = useUploads({ max: 4 })
  pick('a', 'b', 'c')
  await uploads.add()
  sent.c.resolve('/c.jpg')
  sent.a.resolve('/a.jpg')
  await settle()
  uploads.remove(uploads.items[0])
  expect(uploads.urls).toEqual(['/c.jpg'])

  let ready = false
  void uploads.settled().then(() => (ready = true))
  await settle()
  expect(ready).toBe(false)
  sent.b.resolve('/b.jpg')
  await settle()
  expect([ready, uploads.urls]).toEqual([true, ['/b.jpg', '/c.jpg']])
})

test('a failed picture stays without an address and can be sent again', async () => {
  const uploads = useUploads({ max: 4 })
  pick('a', 'b')
  await uploads.add()
  sent.a.reject()
  sent.b.resolve(undefined)
  await uploads.settled()
  expect(uploads.items.map(({ state }) => state)).toEqual(['failed', 'failed'])
  expect(uni.showModal).toHaveBeenCalledOnce()

  void uploads.retry(uploads.items[0])
  sent.a.resolve('/a.jpg')
  await uploads.settled()
  expect(uploads.urls).toEqual(['/a.jpg'])
})

test('no more are taken than there is room for', async () => {
  const uploads = useUploads({ max: 2 })
  uploads.reset(['/old.jpg'])
  pick('a', 'b')
  await uploads.add()
  expect(vi.mocked(choosePictures)).toHaveBeenLastCalledWith(1)
  expect(uploads.items.map(({ local }) => local)).toEqual(['/old.jpg', 'a'])
  await uploads.add()
  expect(uni.showToast).toHaveBeenCalledWith(expect.objectContaining({ title: '只能上传2张图片' }))
})
