// What `npm run bench` runs: every measurement in bench/, one figure a line; names choose some of them.
import { spawnSync } from 'node:child_process'
import { installBrowser } from './browser.mjs'
import { buildClient, installPackages } from './prepare.mjs'

installPackages()
buildClient()
installBrowser()
const { status } = spawnSync(
  process.execPath,
  ['--import', 'tsx', 'bench/run.ts', ...process.argv.slice(2)],
  { stdio: 'inherit' },
)
process.exit(status ?? 1)
