import { asTenant } from './context'
import { database, transaction } from './database'
import { demoFiles } from './discover'
import { type Role, roles } from './staff'

const FIRST = 'server/accounts/demo.ts'

/**
 * Runs every area's `demo.ts` that this database hasn't seen yet. Companies and users come first: the others'
 * records belong to them.
 */
export async function prepareDemo() {
  const files = await demoFiles()
  files.sort((a, b) => Number(b.file === FIRST) - Number(a.file === FIRST))
  for (const { file, default: fill } of files) {
    if (wasFilled(file)) continue
    transaction(() => {
      asTenant(DEMO_COMPANY, fill as () => void)
      database().run('INSERT INTO settings (name, value) VALUES (?, ?)', [`demo:${file}`, '1'])
    })
  }
}

/** Most of the demo's story happens in this company. */
export const DEMO_COMPANY = 2

const wasFilled = (file: string) =>
  database().get('SELECT value FROM settings WHERE name = ?', [`demo:${file}`]) !== null

/** Adds an area's permissions to a role of the demo company. */
export function grant(roleName: string, permissions: string[]) {
  const role = roleNamed(roleName)
  roles.update(role.id, { permissions: [...new Set([...role.permissions, ...permissions])] })
}

/** Takes permissions from a role that otherwise holds them all. */
export function withhold(roleName: string, permissions: string[]) {
  const role = roleNamed(roleName)
  roles.update(role.id, { withheld: [...new Set([...(role.withheld ?? []), ...permissions])] })
}

function roleNamed(name: string): Role {
  return roles.first({ name }) ?? roles.create({ name, permissions: [] })
}
