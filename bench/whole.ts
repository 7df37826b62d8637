import { execSync } from 'node:child_process'
import { cpSync, existsSync, mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join, relative, resolve } from 'node:path'
import { startSandbox } from '../e2e/browser'
import { routes } from '../src/app/routes'
import type { Bench, Result } from './measure'
import { start } from './start'

/** A page of its own file, script and style, as small as one can be. */
const trivialPage = (path: string) => `<template>
  <view class="page">${path}</view>
</template>

<script lang="ts">
import { defineComponent } from 'vue'

export default defineComponent({ data: () => ({ path: '${path}' }) })
</script>

<style scoped>
.page {
  padding: 8px;
}
</style>
`

/** Builds the app as it will be once every registered page has its file; gives the folder of the result. */
export function buildWhole(): string {
  const root = mkdtempSync(join(tmpdir(), 'whole-'))
  const left = new Set(['node_modules', 'dist', '.git', 'test-results'])
  cpSync('.', root, { recursive: true, filter: (file) => !left.has(relative('.', file)) })
  symlinkSync(resolve('node_modules'), join(root, 'node_modules'))
  for (const path of Object.keys(routes)) {
    const file = join(root, 'src', `${path}.vue`)
    if (existsSync(file)) continue
    mkdirSync(dirname(file), { recursive: true })
    writeFileSync(file, trivialPage(path))
  }
  execSync('npx uni build -p h5', { cwd: root, env: { ...process.env, UNI_OUTPUT_DIR: undefined } })
  return root
}

export async function benchWhole({ browser }: Bench): Promise<Result[]> {
  const root = buildWhole()
  const whole = await startSandbox({ ...process.env, APP_DIR: join(root, 'dist/build/h5') })
  try {
    const { loaded } = await start(browser, `${whole.base}/#/pages/first/first`)
    return [{ name: 'the same with every registered page', value: loaded / 1000, unit: 'kB', limit: 180 }]
  } finally {
    whole.stop()
    rmSync(root, { recursive: true })
  }
}
