import { broadcast } from './broadcast'
import { currentTenant, type Visit, wantsJson } from './context'
import type { Fields } from './fields'
import { acceptingKept, type FileFields, storeUploads } from './fileFields'
import type { Guard } from './guards'
import { filtered, type ListOptions, type PageOptions, paginated, sentFilters } from './lists'
import type { Collection, New, Stored } from './records'
import { notFound } from './refusals'
import { back, backToList, page, type RedirectReply, redirect } from './replies'
import { del, get, post, put, type Route, type RouteOptions, routeExists, singular, urlOf } from './routes'
import type { StaffUser } from './staff'
import { type Rule, type Rules, validate } from './validation'

type Action = 'index' | 'create' | 'store' | 'show' | 'edit' | 'update' | 'destroy'
type Write = 'stored' | 'updated' | 'destroyed'
type Props = Record<string, unknown>

const USUAL_TEXTS: Record<Write, string> = {
  stored: 'Los cambios se guardaron correctamente.',
  updated: 'Los cambios se guardaron correctamente.',
  destroyed: 'Eliminado correctamente.',
}

export type ResourceOptions<T extends Stored, Person = StaffUser> = ListOptions<T> & {
  records: Collection<T>
  /**
   * `accounts/areas/Area` names the screens AreaList, AreaCreate, AreaEdit and AreaShow; screens with names of
   * their own stand one by one.
   */
  screens?: string | { index?: string; create?: string; edit?: string; show?: string }
  /** One of several is enough. */
  permission?: string | string[]
  /** Where an action needs another permission than the rest. */
  permissions?: Partial<Record<Action, string | string[]>>
  guard?: Guard<Person>
  /** All but `show` unless said otherwise. */
  only?: Action[]
  /** One more, such as `['show']`. */
  also?: Action[]
  /** The route of the page that lists the records, where it isn't the resource's own. */
  listRoute?: string
  /** Where the name's own path doesn't fit. `{empresa}` in it stands for the user's company, and for no other. */
  path?: string
  /** The records above, by their names in `path`: `{ contacto: [contacts, 'contacto_id'] }`. */
  below?: Record<string, readonly [above: Findable, field: keyof T & string]>
  rules: { [Field in (keyof T & string) | `${string}.${string}`]?: readonly Rule<unknown>[] }
  /** Fields for uploads, with the folder that takes them: `{ foto: 'terminales' }`. The record holds the path. */
  files?: FileFields<T>
  labels?: Record<string, string>
  /** The toasts after a write; as functions where they depend on what became of it. */
  texts?: { [Action in Write]?: string | ((record: T, visit: Visit<Person>) => string) }
  /** `linked` for the flat form, `rows => rows` for the whole list; `paginated` unless said otherwise. */
  shape?: (rows: readonly T[], options: PageOptions) => unknown
  /** Rows on a page unless the query says otherwise. */
  pageSize?: number
  /** What goes out for a record, such as the record with its area. */
  show?: (record: T) => object
  /** Further props of the list, of both forms, and of the record's own page. */
  listProps?: (visit: Visit<Person>) => Props
  formProps?: (visit: Visit<Person>, record?: T) => Props
  showProps?: (visit: Visit<Person>, record: T) => Props
  /** What the screens call their props: `areas` and `area` for the resource "areas". */
  props?: { list: string; record: string }
  /** An edit leads to the record's own page, not to the list. */
  showsEdited?: boolean
  /** So does a new record, where work on it goes on right away. */
  showsStored?: boolean
  /** The record's name in its path, where it isn't that of the prop. */
  param?: string
  /** Changes or refuses (`throw refused('…')`) what is about to be stored. */
  saving?: (values: Partial<T>, record: T | undefined, visit: Visit<Person>) => Partial<T>
  /** Refuses a deletion. */
  removing?: (record: T, visit: Visit<Person>) => void
  /** What else a write sets off. */
  saved?: (record: T, action: Write, visit: Visit<Person>) => void
  /** `Area` tells the company's open screens with `.AreaEvent` that a record changed. */
  event?: string
}

type Findable = { findOrFail(id: string | undefined): Stored }

/** The usual routes of a collection: list, forms, and the writes behind them. */
export function resource<T extends Stored, Person = StaffUser>(
  name: string,
  options: ResourceOptions<T, Person>,
): Route[] {
  const { records, texts = {}, below = {}, files, show = (record: T) => record } = options
  const usual: Action[] = options.only ?? ['index', 'create', 'store', 'edit', 'update', 'destroy']
  const actions = [...new Set([...usual, ...(options.also ?? [])])]
  const last = name.split('.').at(-1)!
  const names = options.props ?? { list: last.replaceAll('-', '_'), record: singular(last) }
  const param = options.param ?? names.record
  const path = options.path ?? `/${name.replaceAll('.', '/')}`
  const one = `${path}/{${param}}`
  const screens = screenNames(options.screens ?? '')

  /** The fields by which the records belong to those above them. */
  const held = ({ params }: Visit<Person>) => {
    if (path.includes('{empresa}') && !below.empresa && Number(params.empresa) !== currentTenant()) {
      throw notFound()
    }
    const fields = Object.entries(below).map(([name, [above, field]]) => [
      field,
      above.findOrFail(params[name]).id,
    ])
    return Object.fromEntries(fields) as Partial<T>
  }

  const rows = (visit: Visit<Person>) => {
    const above = held(visit)
    return Object.keys(above).length ? records.where(above) : records.all()
  }

  const asked = (visit: Visit<Person>) => {
    const record = records.findOrFail(visit.params[param])
    const isElsewhere = Object.entries(held(visit)).some(([field, id]) => record[field as keyof T] !== id)
    if (isElsewhere) throw notFound()
    return record
  }

  const shaped = (rows: readonly T[]) => {
    const list = (options.shape ?? paginated)(rows, { size: options.pageSize })
    if (Array.isArray(list)) return list.map((record: T) => show(record))
    const { data, ...place } = list as { data: T[] }
    return { data: data.map(record => show(record)), ...place }
  }

  const valid = async (visit: Visit<Person>, record?: T): Promise<Partial<T>> => {
    const { labels } = options
    const rules = options.rules as Rules
    const accepting = files ? acceptingKept(rules, files, visit.input, record as Fields | undefined) : rules
    const sent = validate(accepting, { labels, record, shown: record && show(record) })
    const values = (files ? await storeUploads(sent, files) : sent) as Partial<T>
    return options.saving?.(values, record, visit) ?? values
  }

  /** Where whoever may store such records can read or correct this one. */
  const pageOf = (visit: Visit<Person>, record: T): string | undefined => {
    const { permissions = {} } = options
    const own = (['show', 'edit'] as const).find(
      action => screens[action] && actions.includes(action) && permissions[action] === permissions.store,
    )
    return own && urlOf(`${name}.${own}`, { ...visit.params, [param]: record.id })
  }

  const done = (visit: Visit<Person>, record: T, action: Write) => {
    options.saved?.(record, action, visit)
    if (action === 'stored') visit.made = pageOf(visit, record)
    if (options.event) {
      broadcast(`empresa.${currentTenant()}`, `.${options.event}Event`, { id: record.id, accion: action })
    }
    const text = texts[action] ?? USUAL_TEXTS[action]
    const message = typeof text === 'function' ? text(record, visit) : text
    if (wantsJson(visit)) return { success: true, message, [names.record]: show(record) }
    const showsIt = action === 'updated' ? options.showsEdited : action === 'stored' && options.showsStored
    const next = showsIt ? redirect(`${name}.show`, { ...visit.params, [param]: record.id }) : toList(visit)
    const reply = next.with({ success: message })
    return action === 'stored' ? reply.withProps({ created: record }) : reply
  }

  const toList = ({ params }: Visit<Person>): RedirectReply => {
    const list = options.listRoute ?? `${name}.index`
    const { [param]: _, ...above } = params
    return routeExists(list) ? backToList(list, above) : back()
  }

  const at = (action: Action, path: string): RouteOptions<Person> => ({
    path,
    permission: options.permissions?.[action] ?? options.permission,
    guard: options.guard,
  })

  const routes: Record<Action, () => Route> = {
    index: () =>
      get(`${name}.index`, at('index', path), visit => {
        const list = shaped(filtered(rows(visit), { fields: Object.keys(options.rules), ...options }))
        if (wantsJson(visit)) return list
        return page(screens.index, {
          [names.list]: list,
          filters: sentFilters(),
          ...options.listProps?.(visit),
        })
      }),
    create: () =>
      get(`${name}.create`, at('create', `${path}/create`), visit => {
        held(visit)
        return page(screens.create, options.formProps?.(visit))
      }),
    store: () =>
      post(`${name}.store`, at('store', path), async visit => {
        const above = held(visit)
        const values = await valid(visit)
        return done(visit, records.create({ ...values, ...above } as New<T>), 'stored')
      }),
    show: () =>
      get(`${name}.show`, at('show', one), visit => {
        const record = asked(visit)
        if (wantsJson(visit)) return show(record)
        return page(screens.show, { [names.record]: show(record), ...options.showProps?.(visit, record) })
      }),
    edit: () =>
      get(`${name}.edit`, at('edit', `${one}/edit`), visit => {
        const record = asked(visit)
        return page(screens.edit, { [names.record]: show(record), ...options.formProps?.(visit, record) })
      }),
    update: () =>
      put(`${name}.update`, at('update', one), async visit => {
        const record = asked(visit)
        return done(visit, records.update(record.id, await valid(visit, record)), 'updated')
      }),
    destroy: () =>
      del(`${name}.destroy`, at('destroy', one), visit => {
        const record = asked(visit)
        options.removing?.(record, visit)
        return done(visit, records.remove(record.id), 'destroyed')
      }),
  }
  return actions.map(action => routes[action]())
}

function screenNames(screens: NonNullable<ResourceOptions<Stored>['screens']>) {
  if (typeof screens !== 'string') return { index: '', create: '', edit: '', show: '', ...screens }
  return {
    index: `${screens}List`,
    create: `${screens}Create`,
    edit: `${screens}Edit`,
    show: `${screens}Show`,
  }
}
