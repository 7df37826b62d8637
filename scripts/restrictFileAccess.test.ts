import { expect, test } from 'vitest'
import { isForbiddenFile } from './restrictFileAccess'

const projectFolder = process.cwd()

test.each([
  '/@fs/etc/passwd',
  '/@fs/etc/passwd?raw??',
  '//@fs//%65tc/passwd',
  '/%40fs/etc/passwd',
  '/@id//etc/passwd',
  '/etc/passwd?import',
  '/src/%2e%2e/%2e%2e/etc/passwd',
  '/@id/x/../../notes.txt?import&raw',
  `/@fs${projectFolder}/${'../'.repeat(9)}etc/passwd`,
])('detects that %s is a file outside the project', (url) => expect(isForbiddenFile(url)).toBe(true))

test.each([
  '/.env.local',
  '/.git/config?raw',
  `/@fs${projectFolder}/.git/config`,
  '/src/%2eenv',
  '/node_modules/.package-lock.json',
  '/node_modules/.vite/../../.env',
])('detects %s as a request for a hidden file', (url) => expect(isForbiddenFile(url)).toBe(true))

test.each([
  ['a source file by its absolute path', `/@fs${projectFolder}/src/main.ts`],
  ['a source file by its path in the project', '/src/main.ts'],
  ['a package that Vite has prepared', '/node_modules/.vite/deps/vue.js?v=1'],
  ['a module that Vite provides', '/@vite/client'],
  ['the start page', '/'],
])('the development server allows requests for %s', (_, url) => expect(isForbiddenFile(url)).toBe(false))
