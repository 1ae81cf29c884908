import { broadcast } from './broadcast'
import { currentTenant, type Visit, wantsJson } from './context'
import type { Guard } from './guards'
import { filtered, type ListOptions, paginated, sentFilters } from './lists'
import type { Collection, New, Stored } from './records'
import { back, page, type RedirectReply, redirect } from './replies'
import { del, get, post, put, type Route, type RouteOptions, singular, urlOf } from './routes'
import { type Rule, type Rules, validate } from './validation'

type Action = 'index' | 'create' | 'store' | 'show' | 'edit' | 'update' | 'destroy'
type Props = Record<string, unknown>

export type ResourceOptions<T extends Stored> = ListOptions<T> & {
  records: Collection<T>
  /** `accounts/areas/Area` names the screens AreaList, AreaCreate, AreaEdit and AreaShow. */
  screens?: string
  permission?: string
  /** Where an action needs another permission than the rest. */
  permissions?: Partial<Record<Action, string>>
  guard?: Guard<unknown>
  /** All but `show` unless said otherwise. */
  only?: Action[]
  rules: { [Field in (keyof T & string) | `${string}.${string}`]?: readonly Rule<unknown>[] }
  labels?: Record<string, string>
  /** The toasts after a write. */
  texts?: { stored?: string; updated?: string; destroyed?: string }
  /** `linked` for the flat form, `rows => rows` for the whole list; `paginated` unless said otherwise. */
  shape?: (rows: readonly T[]) => unknown
  /** What goes out for a record, such as the record with its area. */
  show?: (record: T) => object
  /** Further props of the list, and of both forms. */
  listProps?: () => Props
  formProps?: () => Props
  /** What the screens call their props: `areas` and `area` for the resource "areas". */
  props?: { list: string; record: string }
  /** Changes or refuses (`throw refused('…')`) what is about to be stored. */
  saving?: (values: Partial<T>, record: T | undefined) => Partial<T>
  /** Refuses a deletion. */
  removing?: (record: T) => void
  /** What else a write sets off. */
  saved?: (record: T, action: 'stored' | 'updated' | 'destroyed') => void
  /** `Area` tells the company's open screens with `.AreaEvent` that a record changed. */
  event?: string
}

/** The usual routes of a collection: list, forms, and the writes behind them. */
export function resource<T extends Stored>(name: string, options: ResourceOptions<T>): Route[] {
  const { records, screens = '', texts = {}, show = (record: T) => record } = options
  const only = options.only ?? ['index', 'create', 'store', 'edit', 'update', 'destroy']
  const last = name.split('.').at(-1)!
  const names = options.props ?? { list: last.replaceAll('-', '_'), record: singular(last) }
  const path = name
    .split('.')
    .map(part => `/${part}`)
    .join('')
  const one = `${path}/{${names.record}}`

  const shaped = (rows: readonly T[]) => {
    const list = (options.shape ?? paginated)(rows)
    if (Array.isArray(list)) return list.map(show)
    const { data, ...place } = list as { data: T[] }
    return { data: data.map(show), ...place }
  }

  const asked = ({ params }: Visit<unknown>) => records.findOrFail(params[names.record])

  const valid = (record?: T) => {
    const values = validate(options.rules as Rules, { labels: options.labels, record }) as Partial<T>
    return options.saving?.(values, record) ?? values
  }

  const done = (visit: Visit<unknown>, record: T, action: 'stored' | 'updated' | 'destroyed') => {
    options.saved?.(record, action)
    if (options.event) {
      broadcast(`empresa.${currentTenant()}`, `.${options.event}Event`, { id: record.id, accion: action })
    }
    const message = texts[action] ?? 'Los cambios se guardaron correctamente.'
    if (wantsJson(visit)) return { success: true, message, [names.record]: show(record) }
    const reply = toList().with({ success: message })
    return action === 'stored' ? reply.withProps({ created: record }) : reply
  }

  /** A list that was written from keeps its filters and its page. */
  const toList = (): RedirectReply => {
    const origin = back()
    const list = urlOf(`${name}.index`)
    return origin.url.split('?')[0] === list ? origin : redirect(`${name}.index`)
  }

  const at = (action: Action, path: string): RouteOptions<unknown> => ({
    path,
    permission: options.permissions?.[action] ?? options.permission,
    guard: options.guard,
  })

  const routes: Record<Action, () => Route> = {
    index: () =>
      get(`${name}.index`, at('index', path), visit => {
        const rows = shaped(filtered(records.all(), options))
        if (wantsJson(visit)) return rows
        return page(`${screens}List`, {
          [names.list]: rows,
          filters: sentFilters(),
          ...options.listProps?.(),
        })
      }),
    create: () =>
      get(`${name}.create`, at('create', `${path}/create`), () =>
        page(`${screens}Create`, options.formProps?.()),
      ),
    store: () =>
      post(`${name}.store`, at('store', path), visit =>
        done(visit, records.create(valid() as New<T>), 'stored'),
      ),
    show: () =>
      get(`${name}.show`, at('show', one), visit => {
        const record = show(asked(visit))
        return wantsJson(visit) ? record : page(`${screens}Show`, { [names.record]: record })
      }),
    edit: () =>
      get(`${name}.edit`, at('edit', `${one}/edit`), visit =>
        page(`${screens}Edit`, { [names.record]: show(asked(visit)), ...options.formProps?.() }),
      ),
    update: () =>
      put(`${name}.update`, at('update', one), visit => {
        const record = asked(visit)
        return done(visit, records.update(record.id, valid(record)), 'updated')
      }),
    destroy: () =>
      del(`${name}.destroy`, at('destroy', one), visit => {
        const record = asked(visit)
        options.removing?.(record)
        return done(visit, records.remove(record.id), 'destroyed')
      }),
  }
  return only.map(action => routes[action]())
}
