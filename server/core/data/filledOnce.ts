import { cpSync, existsSync, mkdtempSync, renameSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { today } from '../days'

/**
 * Where the first server of a test run leaves its demo company. To fill one takes seconds, to copy it none. Its dates
 * are those of the day: after midnight it's filled anew.
 */
const filled = () => process.env.FILLED_DEMO && join(process.env.FILLED_DEMO, today())

/** For the test runner: before the first file, and after the last one. */
export default function setup() {
  const place = mkdtempSync(join(tmpdir(), 'velora-filled-'))
  process.env.FILLED_DEMO = place
  return () => rmSync(place, { recursive: true, force: true })
}

export function takeFilled(dataDir: string): boolean {
  const demo = filled()
  if (!demo || !existsSync(demo)) return false
  cpSync(demo, dataDir, { recursive: true })
  return true
}

/** What belongs to the running server alone. */
const ITS_OWN = /(\.pid|\.lock|-journal)$/

/** Two that began together both have one: the first counts. */
export function leaveFilled(dataDir: string) {
  const demo = filled()
  if (!demo || existsSync(demo)) return
  const own = `${demo}-${process.pid}`
  cpSync(dataDir, own, { recursive: true, filter: path => !ITS_OWN.test(path) })
  try {
    renameSync(own, demo)
  } catch {
    rmSync(own, { recursive: true, force: true })
  }
}
