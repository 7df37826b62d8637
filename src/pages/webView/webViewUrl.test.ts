import { expect, test } from 'vitest'
import { settings } from '@/settings'
import { parseWebViewPath, getExternalHostLabel, toAppPagePath } from './webViewUrl'

const pagePath = '/pages/webView/webView'

test.each([
  [
    'extracts the title and a URL that is not encoded',
    '?url=https://vr.test/hall?room=3&token=ab&title=3d',
    'https://vr.test/hall?room=3&token=ab',
    '3d',
  ],
  [
    'extracts the title and an encoded URL',
    `?url=${encodeURIComponent('https://vr.test/?a=1&b=2')}&title=AR`,
    'https://vr.test/?a=1&b=2',
    'AR',
  ],
  [
    'extracts a URL that is encoded twice',
    `?url=${encodeURIComponent(encodeURIComponent('https://vr.test/?a=1&title=b'))}`,
    'https://vr.test/?a=1&title=b',
    '',
  ],
  ['extracts the URL if there is no title', '?url=https://vr.test/?a=1&b=2', 'https://vr.test/?a=1&b=2', ''],
  [
    'extracts the title and a URL that has a title parameter itself',
    '?url=https://vr.test/?title=x&b=2&title=y',
    'https://vr.test/?title=x&b=2',
    'y',
  ],
  ['extracts the title even if there is no URL', '?title=%E5%B1%95', undefined, '展'],
  ['returns an empty title if there is neither a URL nor a title', '', undefined, ''],
  ['discards a `javascript:` URL', '?url=javascript://%250aalert(1)&title=x', undefined, 'x'],
])('parseWebViewPath %s', (_, query, url, title) => {
  expect(parseWebViewPath(pagePath + query)).toEqual(url === undefined ? { title } : { url, title })
})

test.each([
  ['contains only the host', 'https://evil.test/gift?title=Velmora', 'evil.test'],
  ['ignores a user name that looks like the host', `https://${settings.serverHost}@evil.test/`, 'evil.test'],
  ['treats a backslash as the end of the host', `https://evil.test\\@${settings.serverHost}/`, 'evil.test'],
  ['finds the host after additional slashes', 'https:///EVIL.test', 'evil.test'],
  [
    'encodes a Cyrillic letter that looks like a Latin one',
    'https://www.velm\u043era.example/',
    'www.velm%D0%BEra.example',
  ],
  [
    'shortens a long host at its start',
    'https://www.velmora.example.sign-in.evil.test/',
    '….example.sign-in.evil.test',
  ],
  ["is empty for the platform's museum website", settings.externalPages.museum, ''],
  ["is empty for the app's own server", `http://${settings.serverHost}/uploads/a.jpg`, ''],
])('the label of an external page %s', (_, url, label) => expect(getExternalHostLabel(url)).toBe(label))

test.each([
  ['/#/pages/goods/goods?id=1', '/pages/goods/goods?id=1'],
  ['/index.html?phone#/pages/cart/cart', '/pages/cart/cart'],
  ['\\\\#/pages/cart/cart', '/pages/cart/cart'],
  ['', '/pages/first/first'],
])('toAppPagePath maps the path %j to the page %j, but only on the host of the app', (path, page) => {
  expect(toAppPagePath(`http://${location.host}${path}`)).toBe(page)
  expect(toAppPagePath(`http://evil.test${path}`)).toBe(undefined)
})

test('toAppPagePath finds no app page for a URL outside of the app', () => {
  expect(toAppPagePath(`http://${location.host}/outside/about`)).toBe(undefined)
  expect(toAppPagePath('http://evil.test/outside/about')).toBe(undefined)
})
