import { expect, test, vi } from 'vitest'
import { shareCard } from './share'

vi.mock('./host', () => ({ isBrowser: false, getLocalHost: () => '' }))

test('shareCard sends a thumbnail to WeChat, which rejects large pictures', () => {
  uni.share = vi.fn()
  void shareCard({ title: '', path: '', imageUrl: 'https://files.test/bowl.jpg' })
  expect(uni.share).toHaveBeenCalledWith(
    expect.objectContaining({ imageUrl: 'https://files.test/bowl.jpg?x-oss-process=style/m-size' }),
  )
})
