import { startSandbox } from './server'

const { port } = await startSandbox(Number(process.env.PORT ?? 8080))
// behind the compiler this one serves the app as it was last built
if (!process.env.SANDBOX_PORT) console.log(`\n  http://localhost:${port}`)
console.log(`
Two users, password Velmora2026: 13800000001 has orders, bids and coupons; 13800000002 bids against him.
Ctrl+C stops it, and it forgets everything.`)
