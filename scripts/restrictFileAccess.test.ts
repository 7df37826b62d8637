import { expect, test } from 'vitest'
import { isOutsideProject } from './restrictFileAccess'

const here = process.cwd()

test.each([
  ['/@fs/etc/passwd', true],
  ['/@fs/etc/passwd?raw??', true],
  ['//@fs//%65tc/passwd', true],
  ['/%40fs/etc/passwd', true],
  ['/@id//etc/passwd', true],
  ['/etc/passwd?import', true],
  ['/src/%2e%2e/%2e%2e/etc/passwd', true],
  ['/@id/x/../../notes.txt?import&raw', true],
  [`/@fs${here}/${'../'.repeat(9)}etc/passwd`, true],
  [`/@fs${here}/src/main.ts`, false],
  ['/src/main.ts', false],
  ['/@vite/client', false],
  ['/', false],
])('the compiler keeps %s to itself: %s', (url, isKept) => expect(isOutsideProject(url)).toBe(isKept))
