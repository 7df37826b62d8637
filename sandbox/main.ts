import { startSandbox } from './server'

const { port } = await startSandbox(Number(process.env.PORT ?? 8080))
console.log(`
  http://localhost:${port}

Two users, password Velmora2026: 13800000001 has orders, bids and coupons; 13800000002 bids against him.
Ctrl+C stops it, and it forgets everything.`)
