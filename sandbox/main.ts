import { startSandbox } from './server'

const { port } = await startSandbox(Number(process.env.PORT ?? 8080))
// `npm run dev` sets SANDBOX_PORT, and serves the app at another URL. This server only has the last build of the app
if (!process.env.SANDBOX_PORT) console.log(`\nVelmora is running at http://localhost:${port}`)
console.log(`
Demo users (password: Velmora2026):
  13800000001  has orders, bids and coupons
  13800000002  can bid against the first user

Press Ctrl+C to stop. All data is kept in memory and will be lost.`)
