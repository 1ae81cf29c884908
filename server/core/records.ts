import { nowIso } from './clock'
import { currentTenant } from './context'
import { afterAnyWrite, type Change, type Hear, whenAnySaved } from './data/changes'
import { Table } from './data/table'
import { notFound } from './refusals'

type Stamps = 'created_at' | 'updated_at'
export type Stored = { id: number }
export type New<T> = Omit<T, 'id' | Stamps> & { id?: number; created_at?: string; updated_at?: string }
/** A record as it is kept: with the times of its creation and last change. */
export type Saved<T> = T & Record<Stamps, string>
export type Condition<T> = Partial<T> | ((record: T) => boolean)
type Id = number | string

export type CollectionOptions<T> = {
  /** The field that holds the company's id, where the record itself has one. */
  tenant?: keyof T & string
  /** For catalogues that all companies share, such as countries. */
  shared?: boolean
  /** Values of a new record that the caller leaves out. */
  defaults?: Partial<T>
}

/** Records are frozen: change them through `update`, which also stores them. */
export class Collection<T extends Stored> {
  constructor(
    private readonly table: Table<T>,
    private readonly scope: 'current' | 'everywhere' | number,
  ) {}

  get name(): string {
    return this.table.name
  }

  /** The records of the company in whose name the request runs, in the order of their ids. */
  all(): readonly Saved<T>[] {
    return this.table.list(this.tenant())
  }

  where(condition: Condition<T>): Saved<T>[] {
    return this.all().filter(matcher(condition))
  }

  first(condition: Condition<T>): Saved<T> | undefined {
    return this.all().find(matcher(condition))
  }

  count(condition?: Condition<T>): number {
    return condition ? this.where(condition).length : this.all().length
  }

  find(id: Id | null | undefined): Saved<T> | undefined {
    const row = this.table.get(Number(id))
    const tenant = this.tenant()
    return row && (tenant === null || row.tenant === tenant) ? row.record : undefined
  }

  /** Ends the request with 404 when there is no such record. */
  findOrFail(id: Id | null | undefined): Saved<T> {
    const record = this.find(id)
    if (!record) throw notFound()
    return record
  }

  create(values: New<T>): Saved<T> {
    const { defaults, tenant: field } = this.table.options
    const tenant = field ? Number((values as Partial<T>)[field] ?? this.tenant()) : this.tenant()
    if (tenant === null && !this.table.options.shared) {
      throw new Error(`A new record of "${this.table.name}" needs a company.`)
    }
    if (values.id !== undefined && this.table.get(values.id))
      throw new Error(`"${this.table.name}" has a record ${values.id} already.`)
    const at = nowIso()
    return this.table.put(values.id ?? this.table.nextId(), tenant, {
      ...defaults,
      ...values,
      ...(field && { [field]: tenant }),
      created_at: values.created_at ?? at,
      updated_at: values.updated_at ?? at,
    })
  }

  /** For what there is one of for each id, such as a person's last password: the new one takes the place of the old. */
  replace(values: New<T> & { id: number }): Saved<T> {
    if (this.table.get(values.id)) this.remove(values.id)
    return this.create(values)
  }

  update(id: Id, changes: Partial<T>): Saved<T> {
    const record = this.findOrFail(id)
    const { tenant } = this.table.get(record.id)!
    const field = this.table.options.tenant
    const moved = field && changes[field] !== undefined ? Number(changes[field]) : tenant
    return this.table.put(record.id, moved, { ...record, updated_at: nowIso(), ...changes })
  }

  remove(id: Id): Saved<T> {
    const record = this.findOrFail(id)
    this.table.delete(record.id)
    return record
  }

  /** Hears of every record of this kind while it's written, whoever writes it: what belongs to it follows at once. */
  whenSaved(hear: (change: Change<Saved<T>>) => void) {
    whenAnySaved(hear as unknown as Hear, this.name)
  }

  /** Hears once of each that a request wrote, after all that it wrote. */
  afterWrite(rule: (change: Change<Saved<T>>) => void) {
    afterAnyWrite(rule as unknown as Hear, this.name)
  }

  /** The same collection in the name of another company. */
  of(tenant: number): Collection<T> {
    return new Collection(this.table, tenant)
  }

  /** The same collection across all companies. */
  get everywhere(): Collection<T> {
    return new Collection(this.table, 'everywhere')
  }

  private tenant(): number | null {
    if (this.table.options.shared || this.scope === 'everywhere') return null
    return this.scope === 'current' ? currentTenant() : this.scope
  }
}

const tables = new Map<string, Table<Stored>>()

export const isCollection = (name: string) => tables.has(name)

/** The records of one kind, each belonging to a company. Every call with the same name gives the same records. */
export function collection<T extends Stored>(
  name: string,
  options: CollectionOptions<T> = {},
): Collection<T> {
  const known = tables.get(name) as Table<T> | undefined
  const table = known ?? new Table<T>(name, {})
  Object.assign(table.options, options)
  tables.set(name, table as unknown as Table<Stored>)
  return new Collection(table, 'current')
}

/** Whatever any area keeps: for rules about all that names a certain record. */
export const allCollections = (): Collection<Stored>[] =>
  [...tables.values()].map(table => new Collection(table, 'current'))

function matcher<T>(condition: Condition<T>): (record: T) => boolean {
  if (typeof condition === 'function') return condition
  const wanted = Object.entries(condition) as [keyof T, unknown][]
  return record => wanted.every(([field, value]) => record[field] === value)
}
