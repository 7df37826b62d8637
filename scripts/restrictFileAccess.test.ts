import { expect, test } from 'vitest'
import { isOutsideProject } from './restrictFileAccess'

const projectFolder = process.cwd()

test.each([
  ['an absolute path', '/@fs/etc/passwd'],
  ['an absolute path with a query', '/@fs/etc/passwd?raw??'],
  ['a path with double slashes and encoded letters', '//@fs//%65tc/passwd'],
  ['an encoded prefix', '/%40fs/etc/passwd'],
  ['an absolute module id', '/@id//etc/passwd'],
  ['an import without a prefix', '/etc/passwd?import'],
  ['encoded parent folders', '/src/%2e%2e/%2e%2e/etc/passwd'],
  ['parent folders in a module id', '/@id/x/../../notes.txt?import&raw'],
  ['parent folders after the project folder', `/@fs${projectFolder}/${'../'.repeat(9)}etc/passwd`],
])('detects a URL outside of the project: %s', (_, url) => expect(isOutsideProject(url)).toBe(true))

test.each([
  ['an absolute path', `/@fs${projectFolder}/src/main.ts`],
  ['a source file', '/src/main.ts'],
  ['a module of the development server', '/@vite/client'],
  ['the start page', '/'],
])('allows a URL inside the project: %s', (_, url) => expect(isOutsideProject(url)).toBe(false))
