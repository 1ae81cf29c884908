import type { Collection, New, Stored } from '../../core/records'
import { del, get, post, put, type Route } from '../../core/routes'
import { type Rules, validate } from '../../core/validation'
import { answered } from './connection'

type CatalogueOptions<Entry extends Stored> = {
  permission: string
  records: Collection<Entry>
  /** What the addresses call an entry's id. */
  param: string
  rules: Rules
  /** The names under which entries are written, where they differ from the list's. */
  writes?: string
  can?: ('update' | 'destroy')[]
  sent?: (entry: Entry) => unknown
}

const LABELS = { name: 'nombre', description: 'descripción', channel: 'canal' }

/** A list that the call centre keeps, with the ways to add to it, change it and take from it. */
export function catalogue<Entry extends Stored>(
  name: string,
  {
    permission,
    records,
    param,
    rules,
    writes = name,
    can = [],
    sent = entry => entry,
  }: CatalogueOptions<Entry>,
): Route[] {
  const one = `/${writes.replaceAll('.', '/')}/{${param}}`
  const idIn = (params: Record<string, string>) => records.findOrFail(params[param]).id
  const routes = [
    get(
      name,
      { permission },
      answered(() => records.all().map(sent)),
    ),
    post(
      `${writes}.store`,
      { permission },
      answered(() => sent(records.create(validate(rules, { labels: LABELS }) as New<Entry>))),
    ),
  ]
  if (can.includes('update')) {
    routes.push(
      put(
        `${writes}.update`,
        { path: one, permission },
        answered(({ params }) => {
          const record = records.findOrFail(params[param])
          return sent(
            records.update(record.id, validate(rules, { record, labels: LABELS }) as Partial<Entry>),
          )
        }),
      ),
    )
  }
  if (can.includes('destroy')) {
    routes.push(
      del(
        `${writes}.destroy`,
        { path: one, permission },
        answered(({ params }) => void records.remove(idIn(params))),
      ),
    )
  }
  return routes
}
