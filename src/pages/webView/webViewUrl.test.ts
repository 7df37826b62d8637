import { expect, test } from 'vitest'
import { settings } from '@/settings'
import { parseWebViewPath, getExternalHostLabel, toAppPage } from './webViewUrl'

const pagePath = '/pages/webView/webView'

test.each([
  [
    'is not encoded',
    '?url=https://vr.test/hall?room=3&token=ab&title=3d',
    'https://vr.test/hall?room=3&token=ab',
    '3d',
  ],
  [
    'is encoded',
    `?url=${encodeURIComponent('https://vr.test/?a=1&b=2')}&title=AR`,
    'https://vr.test/?a=1&b=2',
    'AR',
  ],
  [
    'is encoded twice',
    `?url=${encodeURIComponent(encodeURIComponent('https://vr.test/?a=1&title=b'))}`,
    'https://vr.test/?a=1&title=b',
    '',
  ],
  ['has no title after it', '?url=https://vr.test/?a=1&b=2', 'https://vr.test/?a=1&b=2', ''],
  [
    'contains a title parameter itself',
    '?url=https://vr.test/?title=x&b=2&title=y',
    'https://vr.test/?title=x&b=2',
    'y',
  ],
  ['is missing', '?title=%E5%B1%95', undefined, '展'],
  ['and the title are missing', '', undefined, ''],
  ['is a script', '?url=javascript://%250aalert(1)&title=x', undefined, 'x'],
])('extracts URL and title if the URL %s', (_, query, url, title) => {
  expect(parseWebViewPath(pagePath + query)).toEqual(url === undefined ? { title } : { url, title })
})

test.each([
  ['https://evil.test/gift?title=Velmora', 'evil.test'],
  [`https://${settings.serverUrl}@evil.test/`, 'evil.test'],
  [`https://evil.test\\@${settings.serverUrl}/`, 'evil.test'],
  ['https:///EVIL.test', 'evil.test'],
  ['https://www.velm\u043era.example/', 'www.velm%D0%BEra.example'],
  ['https://www.velmora.example.sign-in.evil.test/', '….example.sign-in.evil.test'],
  [settings.externalPages.museum, ''],
  [`http://${settings.serverUrl}/uploads/a.jpg`, ''],
])('getExternalHostLabel(%j) is %j', (url, label) => expect(getExternalHostLabel(url)).toBe(label))

test.each([
  ['/#/pages/goods/goods?id=1', '/pages/goods/goods?id=1'],
  ['/index.html?phone#/pages/cart/cart', '/pages/cart/cart'],
  ['\\\\#/pages/cart/cart', '/pages/cart/cart'],
  ['', '/pages/first/first'],
  ['/outside/about', undefined],
])('toAppPage maps the path %j to the page %j only on the host of the app', (path, page) => {
  expect(toAppPage(`http://${location.host}${path}`)).toBe(page)
  expect(toAppPage(`http://evil.test${path}`)).toBe(undefined)
})
