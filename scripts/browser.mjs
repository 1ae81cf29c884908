// Finds the Chromiums for the browser tests, and installs them where there are none.
import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const FULL = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
/** Opens a page in less than half the time, but no push message reaches it. */
const QUICK = ['chromium-headless-shell']

/** The path of an installed Chromium, the quick one if there is one. CHROMIUM names another. */
export const findBrowser = () => process.env.CHROMIUM ?? find(QUICK) ?? find(FULL)

/** The path of a Chromium as people use it. */
export const findFullBrowser = () => process.env.CHROMIUM ?? find(FULL)

export function installBrowser() {
  if (process.env.CHROMIUM || (find(FULL) && find(QUICK))) return
  const isDebianRoot = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')
  if (isDebianRoot) {
    console.log('Installing Chromium…')
    if (run('apt-get', 'update') && run('apt-get', 'install', '-y', 'chromium', ...QUICK)) return
  }
  // The quick one only saves time.
  if (find(FULL)) return
  if (run('npx', '--no-install', 'playwright', 'install', '--with-deps', 'chromium')) return
  throw new Error('No Chromium could be installed. Install one, or set CHROMIUM to its path.')
}

function find(names) {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return folders.flatMap(folder => names.map(name => join(folder, name))).find(path => existsSync(path))
}

function run(command, ...args) {
  return spawnSync(command, args, { stdio: 'inherit', shell: process.platform === 'win32' }).status === 0
}
