// What `npm start` and `npm run dev` run. It may be the first thing on a new machine.
import { spawn } from 'node:child_process'
import { buildClient, installPackages } from './prepare.mjs'

const isDev = process.argv.includes('--dev')

installPackages()
if (!isDev) buildClient()
serve()

function serve() {
  const args = isDev
    ? [
        'node_modules/tsx/dist/cli.mjs',
        'watch',
        '--clear-screen=false',
        '--include',
        'server/**/*.ts',
        'server/main.ts',
      ]
    : ['--import', 'tsx', 'server/main.ts']
  const env = isDev ? { ...process.env, VELORA_DEV: '1' } : process.env
  const server = spawn(process.execPath, args, { stdio: 'inherit', env })
  // Ctrl+C reaches the server too: this process only waits for its clean end.
  process.on('SIGINT', () => undefined)
  process.on('SIGTERM', () => server.kill('SIGTERM'))
  server.on('exit', code => process.exit(code ?? 0))
}
