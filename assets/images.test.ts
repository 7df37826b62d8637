/*
 * Guards the images under src in two ways: static paths quoted in the sources must exist on disk,
 * and png or jpg files, apart from those in ancientArt, must differ in content. Both tests gather
 * the offenders and compare that list with an empty one, so a failure prints the files concerned.
 */
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'

const sourceFiles = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((file) => /\.(vue|ts|json|s?css)$/.test(file) && !file.startsWith('static'))
  .map((file) => join('src', file))

it('the repository contains every image file that the app refers to', () => {
  // The pattern stops at a $, so a path such as static/icon-${n}.png yields no match.
  const missingImages = sourceFiles.flatMap((file) =>
    [...readFileSync(file, 'utf8').matchAll(/['"`(]\/?(static\/[^'"`()$\s]+\.\w+)/g)]
      .map(([, path]) => path)
      .filter((path) => !existsSync(join('src', path)))
      .map((path) => `${file}: ${path}`),
  )
  expect(missingImages).toEqual([])
})

it('no two image files have the same content', () => {
  const filesByHash = new Map<string, string[]>()
  for (const file of readdirSync('src', { recursive: true, encoding: 'utf8' })) {
    // the tab bar of the ancient art mall has its own copies of some icons
    if (!/\.(png|jpg)$/.test(file) || /^ancientArt/.test(file)) continue
    const hash = createHash('md5')
      .update(readFileSync(join('src', file)))
      .digest('hex')
    filesByHash.set(hash, [...(filesByHash.get(hash) ?? []), file])
  }
  expect([...filesByHash.values()].filter(({ length }) => length > 1)).toEqual([])
})
