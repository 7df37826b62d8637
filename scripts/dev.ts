/** Starts the sandbox and the development server, which compiles pages on request and reloads them after changes. */
import { spawn } from 'node:child_process'
import { createServer } from 'node:net'

const port = Number(process.env.PORT ?? 8080)
const env = { ...process.env, SANDBOX_PORT: String(port + 1) }

const isPortFree = (port: number) =>
  new Promise<boolean>((resolve) => {
    const server = createServer().once('error', () => resolve(false))
    server.listen(port, '127.0.0.1', () => server.close(() => resolve(true)))
  })
for (const requiredPort of [port, port + 1]) {
  if (await isPortFree(requiredPort)) continue
  console.error(`Port ${requiredPort} is already in use. Choose another one: PORT=${port + 10} npm run dev`)
  process.exit(1)
}

// the programs are started without npx, because npx doesn't forward the stop signal to them
const childProcesses = [
  spawn('node_modules/.bin/tsx', ['sandbox/main.ts'], {
    env: { ...env, PORT: String(port + 1) },
    stdio: 'inherit',
  }),
  spawn('node_modules/.bin/uni', ['-p', 'h5', '--port', String(port), '--strictPort'], {
    env,
    stdio: 'inherit',
  }),
]
const stopAll = () => childProcesses.forEach((child) => child.kill())
childProcesses.forEach((child) => child.on('exit', stopAll))
process.on('SIGINT', stopAll)
process.on('SIGTERM', stopAll)
