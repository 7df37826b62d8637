/** The app with quick reloads: the sandbox, and before it the compiler that serves pages as they are asked for. */
import { spawn } from 'node:child_process'
import { createServer } from 'node:net'

const port = Number(process.env.PORT ?? 8080)
const env = { ...process.env, SANDBOX_PORT: String(port + 1) }

const isFree = (port: number) =>
  new Promise<boolean>((resolve) => {
    const trial = createServer().once('error', () => resolve(false))
    trial.listen(port, '127.0.0.1', () => trial.close(() => resolve(true)))
  })
for (const one of [port, port + 1]) {
  if (await isFree(one)) continue
  console.error(`Port ${one} is taken. PORT=${port + 10} npm run dev uses others.`)
  process.exit(1)
}

// npx would not pass on that they are to stop
const children = [
  spawn('node_modules/.bin/tsx', ['sandbox/main.ts'], {
    env: { ...env, PORT: String(port + 1) },
    stdio: 'inherit',
  }),
  spawn('node_modules/.bin/uni', ['-p', 'h5', '--port', String(port), '--strictPort'], {
    env,
    stdio: 'inherit',
  }),
]
const stop = () => children.forEach((child) => child.kill())
children.forEach((child) => child.on('exit', stop))
process.on('SIGINT', stop)
process.on('SIGTERM', stop)
