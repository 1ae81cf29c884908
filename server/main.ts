import { createServer } from './core/server'

const { PORT, DATA_DIR, BUILD_DIR, VELORA_DEV, VELORA_CONTROL } = process.env

const server = await createServer({
  port: Number(PORT ?? 8000),
  dataDir: DATA_DIR,
  buildDir: BUILD_DIR,
  dev: VELORA_DEV === '1',
  control: VELORA_CONTROL === '1',
})
console.log(`Velora: ${server.url}`)

const stop = () => void server.close().then(() => process.exit(0))
process.once('SIGINT', stop)
process.once('SIGTERM', stop)
