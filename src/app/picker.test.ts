import { afterEach, expect, test, vi } from 'vitest'
import { openPicker, returnPicked } from './picker'

vi.mock('@/platform/host', () => ({ isBrowser: false, getLocalHost: () => '' }))

afterEach(() => void vi.useRealTimers())

test('openPicker returns the choice if a phone reports the second tap when the picker is already open', async () => {
  vi.useFakeTimers()
  const pages = [{ route: 'pages/checkout/checkout' }]
  vi.stubGlobal('getCurrentPages', () => pages)
  Object.assign(uni, {
    navigateTo: ({ url }: { url: string }) => pages.push({ route: url.slice(1) }),
    navigateBack: ({ delta }: { delta: number }) => pages.splice(-delta),
  })
  const onChosen = vi.fn()
  const chooseAddress = () => openPicker('address', '/ucenter/pages/ucenter/address/address').then(onChosen)
  void chooseAddress()
  void chooseAddress()
  returnPicked('address', 12)
  await vi.runAllTimersAsync()
  expect(onChosen.mock.calls).toEqual([[12]])
  expect(pages).toHaveLength(1)
})
