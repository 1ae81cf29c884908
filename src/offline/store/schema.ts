import { MODULES, type ModuleName, type TableDefinition } from './tables'

export type { ModuleName }

export const MODULE_NAMES = Object.keys(MODULES) as ModuleName[]

/** The tables that are pushed, counted, emptied and exported. */
export const MODULE_TABLES = Object.fromEntries(
  MODULE_NAMES.map(name => [name, MODULES[name].flatMap(table => (table.cacheOnly ? [] : table.name))]),
) as Record<ModuleName, string[]>

export const SYNCED_TABLES = Object.values(MODULE_TABLES).flat()

export const SYSTEM_TABLES = ['_settings', '_sync_queue', '_sync_log']

export const SYSTEM_SCHEMA = [
  `CREATE TABLE IF NOT EXISTS _settings (key TEXT PRIMARY KEY, value TEXT, updated_at TEXT)`,
  `CREATE TABLE IF NOT EXISTS _sync_queue (
    _offline_id TEXT PRIMARY KEY, action_type TEXT NOT NULL, table_name TEXT NOT NULL, record_id TEXT, payload TEXT,
    created_at TEXT NOT NULL, attempts INTEGER DEFAULT 0, last_attempt TEXT, status TEXT DEFAULT 'pending',
    error_message TEXT)`,
  `CREATE TABLE IF NOT EXISTS _sync_log (
    id INTEGER PRIMARY KEY AUTOINCREMENT, module TEXT, action TEXT, records_count INTEGER, status TEXT,
    error_message TEXT, created_at TEXT)`,
  // Unsent rows of the people who used this device before.
  `CREATE TABLE IF NOT EXISTS _held_rows (owner TEXT NOT NULL, table_name TEXT NOT NULL, record TEXT NOT NULL)`,
]

/** Lists that only screens cache here; the server's rows bring their own columns. */
export const SCREEN_CACHES = ['qpl_rendiciones', 'qpl_tickets_proveedor']

/** What every module table has besides the columns of its records. */
export const SYNC_COLUMNS: Record<string, string> = {
  _offline_id: 'TEXT',
  _sync_status: `TEXT DEFAULT 'synced'`,
  _created_at_local: 'TEXT',
  _updated_at_local: 'TEXT',
  _server_updated_at: 'TEXT',
  _server_version: 'TEXT',
  _created_offline: 'INTEGER DEFAULT 0',
  _deleted: 'INTEGER DEFAULT 0',
  // The fields whose values are real, where that isn't all: screens cache rows of which they show a part.
  _known_fields: 'TEXT',
  // A write sent without an answer so far. It is repeated as it was until the server confirms it.
  _unconfirmed: 'TEXT',
  // Why the server didn't take the row as it reads.
  _refusal: 'TEXT',
}

/** Rows deleted on this device are left out of these tables' lists and counts. */
export const WITH_DELETION_MARK = ['fs_tickets', 'fs_clientes', 'crm_empresas', 'crm_contactos', 'crm_deals']

/** Fields by which screens filter and sort, missing in some of the tables. */
const SCREEN_FIELDS = ['empresa_id', 'created_at', 'updated_at']

/** Columns that every module table has, whether its definition names them or not, with their types. */
export const LATER_COLUMNS: [name: string, type: string][] = [
  ...Object.entries(SYNC_COLUMNS),
  ...SCREEN_FIELDS.map((name): [string, string] => [name, '']),
]

const byName = new Map(
  Object.values(MODULES)
    .flat()
    .map(table => [table.name, table]),
)

export const isModuleTable = (name: string) => byName.has(name) || SCREEN_CACHES.includes(name)

export const moduleOf = (table: string) =>
  MODULE_NAMES.find(name => MODULES[name].some(definition => definition.name === table))

/** Keyed by the server's id, which SQLite would make up for a record that has none. */
export const isKeyedById = (name: string) =>
  byName.get(name)?.columns.includes('id INTEGER PRIMARY KEY') ?? false

/** The fields of its records that the server knows. */
export function recordFields(name: string): string[] {
  const columns = byName.get(name)?.columns ?? ''
  return columns
    .replace(/,\s*UNIQUE \(.*\)/, '')
    .split(',')
    .map(column => column.trim().split(' ')[0] ?? '')
    .filter(column => column && !column.startsWith('_'))
}

/** Photos and receipts stay on the device, so a row that points at one can't be sent without it. */
const pointsAtFile = (name: string) =>
  recordFields(name).some(field => /^(archivo|comprobante)_local$/.test(field))

/** Whether a change made without a connection waits in this table until it is sent. */
export const takesOfflineChanges = (name: string) => SYNCED_TABLES.includes(name) && !pointsAtFile(name)

export function buildModuleSchema(modules: string[]): string {
  return modules
    .map(name => name.toLowerCase())
    .filter((name): name is ModuleName => name in MODULES)
    .map(
      name =>
        `\n\n${MODULES[name].map(createTable).join('\n')}\n${MODULES[name].flatMap(createIndexes).join('\n')}`,
    )
    .join('')
}

/** With all that upkeep would add: column after column takes a new device a second. */
export function createTable({ name, columns }: Pick<TableDefinition, 'name' | 'columns'>): string {
  const [own = '', ofTable] = columns.replace(/\s+/g, ' ').split(/, (?=UNIQUE \()/)
  const present = own.split(',').map(column => column.trim().split(' ')[0])
  const further = LATER_COLUMNS.filter(([column]) => !present.includes(column))
  const body = [own, ...further.map(column => column.join(' ').trim()), ...(ofTable ? [ofTable] : [])]
  return `-- ${name}\nCREATE TABLE IF NOT EXISTS ${name} (${body.join(', ')});`
}

const createIndexes = ({ name, indexes = {} }: TableDefinition) =>
  Object.entries(indexes).map(
    ([index, column]) => `CREATE INDEX IF NOT EXISTS ${index} ON ${name} (${column});`,
  )
