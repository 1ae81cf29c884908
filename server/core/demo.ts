import { asTenant } from './context'
import { quietly } from './data/changes'
import { database, databaseChanged, inFile } from './data/database'
import { today } from './days'
import { demoFiles } from './request/discover'
import { type Role, roles } from './staff'
import { storedWith, transaction } from './transaction'

/** Companies, users and roles come before whatever belongs to them. */
const FIRST = ['server/accounts/demo.ts', 'server/accounts/']
/** What every company begins with takes no id that a record of the story has. */
const LAST = 'server/accounts/companies/demo.ts'

/** Most of the demo's story happens in this company. */
export const DEMO_COMPANY = 2

/** Runs every area's `demo.ts` that this database hasn't seen yet. `isToReturn`: tests will want it back as it was. */
export async function prepareDemo({ isToReturn = false } = {}) {
  const isNew = database().get('SELECT name FROM settings') === null
  for (const { file, fill } of await demos()) {
    if (wasFilled(file)) continue
    try {
      transaction(() => {
        quietly(() => asTenant(DEMO_COMPANY, fill))
        storedWith(db => db.run('INSERT INTO settings (name, value) VALUES (?, ?)', [`demo:${file}`, '1']))
      })
    } catch (error) {
      console.error(`${file} is left out:`, error)
    }
  }
  if (isNew && isToReturn) keepCopy()
}

const COPIED_ON = 'demo copied on'

/** Filled tables are copied back sooner than filled again, after a restart too. */
function keepCopy() {
  const db = database()
  db.run('INSERT OR REPLACE INTO settings (name, value) VALUES (?, ?)', [COPIED_ON, today()])
  for (const table of TABLES) {
    db.exec(`DROP TABLE IF EXISTS fresh_${table}; CREATE TABLE fresh_${table} AS SELECT * FROM ${table}`)
  }
}

/** The demo's dates are those of its day: after midnight it is filled anew. */
function hasCopyOfToday(): boolean {
  const db = database()
  if (db.get("SELECT name FROM sqlite_master WHERE name = 'fresh_settings'") === null) return false
  const copied = db.get('SELECT value FROM fresh_settings WHERE name = ?', [COPIED_ON])
  return copied?.value === today()
}

async function demos() {
  const files = await demoFiles()
  const rank = (file: string) => (file === LAST ? -1 : FIRST.filter(start => file.startsWith(start)).length)
  return files
    .sort((a, b) => rank(b.file) - rank(a.file))
    .map(({ file, default: fill }) => ({ file, fill: fill as () => void }))
}

const wasFilled = (file: string) =>
  database().get('SELECT value FROM settings WHERE name = ?', [`demo:${file}`]) !== null

const TABLES = ['records', 'last_ids', 'settings']

/** Throws away what was done since and begins the demo again. */
export async function resetDemo() {
  const db = database()
  const isKept = hasCopyOfToday()
  inFile(() => {
    db.exec('DELETE FROM replies')
    for (const table of TABLES) {
      db.exec(`DELETE FROM ${table}`)
      if (isKept) db.exec(`INSERT INTO ${table} SELECT * FROM fresh_${table}`)
    }
  })
  databaseChanged()
  await prepareDemo({ isToReturn: true })
}

/** Adds an area's permissions to a role of the demo company. */
export function grant(roleName: string, permissions: string[]) {
  const role = roleNamed(roleName)
  roles.update(role.id, { permissions: [...new Set([...role.permissions, ...permissions])] })
}

function roleNamed(name: string): Role {
  return roles.first({ name }) ?? roles.create({ name, permissions: [] })
}
