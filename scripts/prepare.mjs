// What a new machine lacks: the packages, and the built client. Needs nothing but Node.
import { spawnSync } from 'node:child_process'
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))

export function installPackages() {
  if (arePackagesCurrent()) return
  console.log('Installing packages…')
  run('npm', [existsSync('node_modules') ? 'install' : 'ci', '--no-audit', '--no-fund'])
}

export function buildClient() {
  const built = join(process.env.BUILD_DIR ?? 'dist', 'manifest.json')
  // The build copies these there; clearing away ignored files can leave the client without them.
  const isWhole = existsSync('public/sql-wasm.wasm') && existsSync('public/excalidraw')
  if (isWhole && newest(['src', 'scripts', 'vite.config.ts', 'package-lock.json']) <= newest([built])) return
  console.log('Building the client…')
  run(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn'])
}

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
