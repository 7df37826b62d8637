import { expect, test } from 'vitest'
import { isOutsideProject } from './restrictFileAccess'

const projectFolder = process.cwd()

test.each([
  ['an absolute path after `/@fs`', '/@fs/etc/passwd'],
  ['an absolute path after `/@fs` and a query', '/@fs/etc/passwd?raw??'],
  ['double slashes and an encoded letter', '//@fs//%65tc/passwd'],
  ['`/@fs` with an encoded `@`', '/%40fs/etc/passwd'],
  ['an absolute path after `/@id/`', '/@id//etc/passwd'],
  ['an absolute path without a prefix', '/etc/passwd?import'],
  ['encoded `..` segments', '/src/%2e%2e/%2e%2e/etc/passwd'],
  ['`..` segments after `/@id/`', '/@id/x/../../notes.txt?import&raw'],
  ['`..` segments after the path of the project folder', `/@fs${projectFolder}/${'../'.repeat(9)}etc/passwd`],
])('detects a request for a file outside the project folder if the URL contains %s', (_, url) =>
  expect(isOutsideProject(url)).toBe(true),
)

test.each([
  ['a source file by its absolute path', `/@fs${projectFolder}/src/main.ts`],
  ['a source file by its path in the project', '/src/main.ts'],
  ['a module of the development server', '/@vite/client'],
  ['the start page', '/'],
])('allows a request for %s', (_, url) => expect(isOutsideProject(url)).toBe(false))
