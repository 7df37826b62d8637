import { startSandbox } from './server'

const { port } = await startSandbox(Number(process.env.PORT ?? 8080))
console.log(`Velmora: http://localhost:${port}`)
console.log('13800000001 / Velmora2026 (second user: 13800000002)')
