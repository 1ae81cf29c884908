/*
 * Ties the contents of the local database to one owner, whose name is kept in `_settings`.
 * `claimFor` compares it with the newcomer's; where they differ, `changeHands` only reads and
 * collects statements, and these run in one transaction with the new name.
 */
import type { BaseAdapter } from './baseAdapter'
import { UNSENT } from './conditions'
import { isModuleTable } from './schema'
import { nameList, placeholders, quoteName, type Row, type SqlValue, type Statement } from './values'

const OWNER = 'owner'

export type Owner = { userId?: number; empresaId?: number | null }

export async function currentOwner(adapter: BaseAdapter): Promise<string | undefined> {
  const row = await adapter.findOne('_settings', { key: OWNER })
  return row?.value as string | undefined
}

/**
 * User 1 in company 5 is '1/5', without a company '1/'; null and undefined count as the same.
 */
export const ownerName = ({ userId, empresaId }: Owner) => `${userId}/${empresaId ?? ''}`

/**
 * The device has one database, whoever signs in. The unsent rows of the person before are put away, neither
 * shown nor sent, until that person returns; everything else is emptied and comes anew from the server.
 */
export async function claimFor(adapter: BaseAdapter, owner: Owner): Promise<void> {
  const name = ownerName(owner)
  const before = await currentOwner(adapter)
  if (before === name) return
  // Without an earlier owner nothing is moved or emptied: the rows already here become the
  // newcomer's.
  const statements = before ? await changeHands(adapter, before, name) : []
  await adapter.executeTransaction([
    ...statements,
    { sql: 'INSERT OR REPLACE INTO _settings (key, value) VALUES (?, ?)', params: [OWNER, name] },
  ])
}

async function changeHands(adapter: BaseAdapter, before: string, after: string): Promise<Statement[]> {
  const statements: Statement[] = []
  const tables = await adapter.execute(`SELECT name FROM sqlite_master WHERE type = 'table'`)
  for (const table of tables.map(({ name }) => String(name)).filter(isModuleTable)) {
    for (const row of await adapter.execute(`SELECT * FROM ${quoteName(table)} WHERE ${UNSENT}`)) {
      statements.push({
        sql: 'INSERT INTO _held_rows (owner, table_name, record) VALUES (?, ?, ?)',
        params: [before, table, JSON.stringify(row)],
      })
    }
    statements.push({ sql: `DELETE FROM ${quoteName(table)}` })
  }
  // The tables are empty now. With the old times kept, a pull would ask only for later changes and
  // miss the older records.
  statements.push({ sql: `DELETE FROM _settings WHERE key LIKE 'last_sync_%'` })

  const held = await adapter.execute('SELECT table_name, record FROM _held_rows WHERE owner = ?', [after])
  // These inserts have to stand after the deletions above, which would otherwise wipe the returned
  // rows. Each record brings its own column names.
  for (const { table_name, record } of held) {
    const row = JSON.parse(String(record)) as Row
    const names = Object.keys(row)
    statements.push({
      sql: `INSERT INTO ${quoteName(String(table_name))} (${nameList(names)}) VALUES (${placeholders(names)})`,
      params: Object.values(row) as SqlValue[],
    })
  }
  // Left in place, the same rows would be inserted a second time at this owner's next return.
  statements.push({ sql: 'DELETE FROM _held_rows WHERE owner = ?', params: [after] })
  return statements
}
