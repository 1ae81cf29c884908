// What `npm test` runs: types, style, unit tests and browser tests, one total at the end.
import { spawnSync } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { installBrowser } from './browser.mjs'
import { buildClient, installPackages } from './prepare.mjs'

installPackages()
buildClient()
installBrowser()

const reports = mkdtempSync(join(tmpdir(), 'velora-reports-'))
const unitReport = join(reports, 'unit.json')
const browserReport = join(reports, 'browser.json')

const total = { passed: 0, failed: 0 }
check('Types', 'tsc')
check('Style', 'biome', 'ci', '--error-on-warnings')
tests(
  'Unit tests',
  unitTotals,
  'vitest',
  'run',
  '--reporter=default',
  '--reporter=json',
  `--outputFile=${unitReport}`,
)
tests('Browser tests', browserTotals, 'playwright', 'test', '--reporter=list,json')

rmSync(reports, { recursive: true, force: true })
console.log(`\n${total.passed} passed, ${total.failed} failed`)
process.exit(total.failed ? 1 : 0)

function check(title, ...command) {
  if (succeeds(title, command)) total.passed++
  else total.failed++
}

/** A run that breaks off counts as a failure, whatever it reported until then. */
function tests(title, totals, ...command) {
  const succeeded = succeeds(title, command)
  const { passed, failed } = totals()
  total.passed += passed
  total.failed += failed || (succeeded ? 0 : 1)
}

function succeeds(title, [command, ...args]) {
  console.log(`\n— ${title}`)
  const { status } = spawnSync('npx', ['--no-install', command, ...args], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
    env: { ...process.env, PLAYWRIGHT_JSON_OUTPUT_NAME: browserReport },
  })
  return status === 0
}

function unitTotals() {
  const { numPassedTests = 0, numFailedTests = 0 } = read(unitReport)
  return { passed: numPassedTests, failed: numFailedTests }
}

function browserTotals() {
  const { expected = 0, flaky = 0, unexpected = 0 } = read(browserReport).stats ?? {}
  return { passed: expected + flaky, failed: unexpected }
}

function read(report) {
  try {
    return JSON.parse(readFileSync(report, 'utf8'))
  } catch {
    return {}
  }
}
