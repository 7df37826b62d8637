import { expect, test } from 'vitest'
import { isOutsideProject } from './restrictFileAccess'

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
])('detects that %s is a file outside the project', (url) => expect(isOutsideProject(url)).toBe(true))

test.each([
  ['a source file by its absolute path', `/@fs${projectFolder}/src/main.ts`],
  ['a source file by its path in the project', '/src/main.ts'],
  ['a module of the development server', '/@vite/client'],
  ['the start page', '/'],
])('the development server allows requests for %s', (_, url) => expect(isOutsideProject(url)).toBe(false))
