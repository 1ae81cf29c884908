// What `npm test` runs: types, style, unit tests and browser tests, one total at the end.
import { spawn } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { installPackages } from './prepare.mjs'

installPackages()

const reports = mkdtempSync(join(tmpdir(), 'velora-reports-'))
const unitReport = join(reports, 'unit.json')
const browserReport = join(reports, 'browser.json')

const total = { passed: 0, failed: 0 }
/** What failed and why, told once more at the end: nobody searches thousands of lines for it. */
const failures = []
/** What passed only when it was repeated: a fault that shows itself now and then, to be looked into. */
const repeated = []

// Both kinds of tests wait for what they test: beside each other they would run out of time on a small machine.
const [isReady] = await Promise.all([
  prepareBrowser(),
  check('Types', 'tsc'),
  check('Style', 'biome', 'ci', '--error-on-warnings'),
  tests('Unit tests', unitTotals, [
    ...['vitest', 'run', '--reporter=default', '--reporter=json'],
    `--outputFile=${unitReport}`,
  ]),
])
await inBrowser(isReady)

rmSync(reports, { recursive: true, force: true })
const tell = (mark, { name, reason }) => console.log(`\n${mark} ${name}\n${reason.slice(0, 1500)}`)
for (const test of repeated) tell('↻ Passed only when repeated:', test)
for (const test of failures) tell('✗', test)
console.log(`\n${total.passed} passed, ${total.failed} failed`)
process.exit(total.failed ? 1 : 0)

async function prepareBrowser() {
  const steps = await Promise.all([
    succeeds('', calling('prepare.mjs', 'buildClient'), true),
    succeeds('', calling('browser.mjs', 'installBrowser'), true),
  ])
  return steps.every(Boolean)
}

async function inBrowser(isReady) {
  if (isReady)
    return tests('Browser tests', browserTotals, ['playwright', 'test', '--reporter=list,json'], true)
  total.failed++
  failures.push({ name: 'Browser tests', reason: 'The client or its browser is missing: see above.' })
}

async function check(title, ...command) {
  if (await succeeds(title, installed(command))) total.passed++
  else {
    total.failed++
    failures.push({ name: title, reason: 'See its own output above.' })
  }
}

/** A run that breaks off counts as a failure, whatever it reported until then. */
async function tests(title, totals, command, isLive = false) {
  const succeeded = await succeeds(title, installed(command), isLive)
  const { passed, failed, flaky } = totals()
  total.passed += passed
  total.failed += failed.length || (succeeded ? 0 : 1)
  failures.push(...failed)
  repeated.push(...flaky)
  if (!succeeded && !failed.length) failures.push({ name: title, reason: 'The run broke off.' })
}

function installed(command) {
  return ['npx', '--no-install', ...command]
}

/** A function of this folder in a process of its own: both wait for what they start. */
function calling(file, name) {
  const code = `import('./scripts/${file}').then(steps => steps.${name}())`
  return [process.execPath, '-e', code]
}

/** What runs beside others is heard as a whole, once it has ended; `isLive` speaks at once. */
function succeeds(title, [command, ...args], isLive = false) {
  const heading = title && `\n— ${title}\n`
  if (isLive) process.stdout.write(heading)
  const child = spawn(command, args, {
    stdio: isLive ? 'inherit' : ['ignore', 'pipe', 'pipe'],
    shell: process.platform === 'win32' && command === 'npx',
    env: { ...process.env, PLAYWRIGHT_JSON_OUTPUT_NAME: browserReport },
  })
  const said = [Buffer.from(heading)]
  for (const stream of [child.stdout, child.stderr]) stream?.on('data', part => said.push(part))
  return new Promise(resolve => {
    child.once('error', error => said.push(Buffer.from(`${error.message}\n`)))
    child.once('close', status => {
      if (!isLive) process.stdout.write(Buffer.concat(said))
      resolve(status === 0)
    })
  })
}

function unitTotals() {
  const { numPassedTests: passed = 0, testResults = [] } = read(unitReport)
  const withReasons = ({ name, assertionResults }, state) =>
    assertionResults
      .filter(test => test.status === state && test.failureMessages.length > 0)
      .map(test => ({ name: `${name} › ${test.fullName}`, reason: test.failureMessages.join('\n') }))
  const failed = testResults.flatMap(file => {
    const tests = withReasons(file, 'failed')
    return file.status === 'failed' && !tests.length ? { name: file.name, reason: file.message } : tests
  })
  return { passed, failed, flaky: testResults.flatMap(file => withReasons(file, 'passed')) }
}

function browserTotals() {
  const { stats: { expected = 0, flaky = 0 } = {}, suites = [] } = read(browserReport)
  const specs = suites.flatMap(specsOf)
  const ended = outcome =>
    specs
      .filter(({ tests }) => tests.some(({ status }) => status === outcome))
      .map(({ file, title, tests }) => ({
        name: `${file} › ${title}`,
        reason: tests
          .flatMap(test => test.results.map(result => result.error?.message ?? result.status))
          .join('\n'),
      }))
  return { passed: expected + flaky, failed: ended('unexpected'), flaky: ended('flaky') }
}

function specsOf({ specs = [], suites = [] }) {
  return [...specs, ...suites.flatMap(specsOf)]
}

function read(report) {
  try {
    return JSON.parse(readFileSync(report, 'utf8'))
  } catch {
    return {}
  }
}
