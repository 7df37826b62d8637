import { expect, test } from 'vitest'
import { settings } from '@/settings'
import { addressIn, foreignHost, pageOfApp } from './address'

const page = '/pages/webView/webView'

test.each([
  [
    'as it is',
    '?url=https://vr.test/hall?room=3&token=ab&title=3d',
    'https://vr.test/hall?room=3&token=ab',
    '3d',
  ],
  [
    'encoded',
    `?url=${encodeURIComponent('https://vr.test/?a=1&b=2')}&title=AR`,
    'https://vr.test/?a=1&b=2',
    'AR',
  ],
  [
    'encoded twice',
    `?url=${encodeURIComponent(encodeURIComponent('https://vr.test/?a=1&title=b'))}`,
    'https://vr.test/?a=1&title=b',
    '',
  ],
  ['without a title', '?url=https://vr.test/?a=1&b=2', 'https://vr.test/?a=1&b=2', ''],
  [
    'with its own title inside',
    '?url=https://vr.test/?title=x&b=2&title=y',
    'https://vr.test/?title=x&b=2',
    'y',
  ],
  ['without an address', '?title=%E5%B1%95', undefined, '展'],
  ['bare', '', undefined, ''],
  ['that is a script', '?url=javascript://%250aalert(1)&title=x', undefined, 'x'],
])('an address %s', (_, query, url, title) => {
  expect(addressIn(page + query)).toEqual(url === undefined ? { title } : { url, title })
})

test.each([
  ['https://evil.test/gift?title=Velmora', 'evil.test'],
  [`https://${settings.serverUrl}@evil.test/`, 'evil.test'],
  [`https://evil.test\\@${settings.serverUrl}/`, 'evil.test'],
  ['https:///EVIL.test', 'evil.test'],
  ['https://www.velm\u043era.example/', 'www.velm%D0%BEra.example'],
  ['https://www.velmora.example.sign-in.evil.test/', '….example.sign-in.evil.test'],
  [settings.outside.museum, ''],
  [`http://${settings.serverUrl}/uploads/a.jpg`, ''],
])('%s is called "%s"', (address, name) => expect(foreignHost(address)).toBe(name))

test.each([
  ['/#/pages/goods/goods?id=1', '/pages/goods/goods?id=1'],
  ['/index.html?phone#/pages/cart/cart', '/pages/cart/cart'],
  ['\\\\#/pages/cart/cart', '/pages/cart/cart'],
  ['', '/pages/first/first'],
  ['/outside/about', undefined],
])('the own address %s is the page %s', (address, page) => {
  expect(pageOfApp(`http://${location.host}${address}`)).toBe(page)
  expect(pageOfApp(`http://evil.test${address}`)).toBe(undefined)
})
