// What `npm start` and `npm run dev` run. It may be the first thing on a new machine, so it needs nothing but Node.
import { spawn, spawnSync } from 'node:child_process'
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))

const isDev = process.argv.includes('--dev')
const buildDir = process.env.BUILD_DIR ?? 'dist'

if (!arePackagesCurrent()) {
  console.log('Instalando paquetes…')
  run('npm', [existsSync('node_modules') ? 'install' : 'ci', '--no-audit', '--no-fund'])
}
if (
  !isDev &&
  newest(['src', 'vite.config.ts', 'package-lock.json']) > newest([join(buildDir, 'manifest.json')])
) {
  console.log('Construyendo el cliente…')
  run(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn'])
}
serve()

/** The installed packages are those of the lock file. Optional ones may be missing: they belong to other systems. */
function arePackagesCurrent() {
  const installed = readLock('node_modules/.package-lock.json')
  return Object.entries(readLock('package-lock.json')).every(
    ([path, { version, optional, devOptional }]) =>
      path === '' || installed[path]?.version === version || ((optional || devOptional) && !installed[path]),
  )
}

function readLock(file) {
  return existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : {}
}

/** The time of the last change below these paths, 0 where there is nothing. Folders tell of deleted files. */
function newest(paths) {
  const times = paths.map(path => {
    const found = statSync(path, { throwIfNoEntry: false })
    if (!found?.isDirectory()) return found?.mtimeMs ?? 0
    return Math.max(found.mtimeMs, newest(readdirSync(path).map(name => join(path, name))))
  })
  return Math.max(0, ...times)
}

function run(command, args) {
  const { status, error } = spawnSync(command, args, {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  if (status === 0) return
  if (error) console.error(error.message)
  process.exit(status ?? 1)
}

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
