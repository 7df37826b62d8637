import { mkdir, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { iconFontSheet } from './iconfont.mjs'
import { pictures } from './pictures.mjs'

const root = fileURLToPath(new URL('..', import.meta.url))
const DENSITY = 3

/** Flat drawings fit into a palette; soft shades would show its steps. */
async function render(file, { svg }) {
  const image = sharp(Buffer.from(svg), { density: 72 * DENSITY })
  const bytes = file.endsWith('.jpg')
    ? image.flatten({ background: '#ffffff' }).jpeg({ quality: 88 })
    : image.png({ palette: !/Gradient|Blur/.test(svg), quality: 92, effort: 10, compressionLevel: 9 })
  await mkdir(dirname(file), { recursive: true })
  await writeFile(file, await bytes.toBuffer())
}

const files = Object.entries(pictures).flatMap(([folder, drawings]) =>
  Object.entries(drawings).map(([name, drawing]) => [join(root, 'src/static', folder, name), drawing]),
)
await Promise.all(files.map(([file, drawing]) => render(file, drawing)))
await writeFile(join(root, 'src/styles/iconfont.css'), await iconFontSheet())
console.log(`${files.length} pictures and the icon font drawn`)
