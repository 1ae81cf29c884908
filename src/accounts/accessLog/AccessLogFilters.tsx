/*
 * Draws the panel that narrows the access log by event, result, user and days. It holds no values
 * of its own: each control reads from the shared `list` and writes its choice back there. The
 * names used in the controls are those in `NARROWING`, by which the page tells whether the panel
 * is in use, so a new filter has to be added in both places.
 */
import type { EventTypes } from '@/accounts/accessLog/entry'
import type { UserChoice } from '@/accounts/model/users'
import { peopleOptions } from '@/lib/people'
import { DayInput } from '@/shell/lists/DaysFilter'
import type { ServerList } from '@/shell/lists/useServerList'
import { Field, NativeSelect } from '@/ui/Field'

/** The filters of the panel, beside the search. */
export const NARROWING = ['event', 'success', 'user_id', 'from', 'to']

type AccessLogFiltersProps = { list: ServerList; users: UserChoice[]; eventTypes: EventTypes }

export function AccessLogFilters({ list, users, eventTypes }: AccessLogFiltersProps) {
  // Gives a select its value and its handler under one name, to be spread into it.
  // `filter('event')` reads `list.value('event')` and, on a change to 'login', calls
  // `list.choose({ event: 'login' })`.
  const filter = (name: string) => ({
    value: list.value(name),
    // The brackets make the content of `name` the key; without them the filter would be called
    // "name".
    onChange: (event: { target: { value: string } }) => list.choose({ [name]: event.target.value }),
  })
  return (
    <div className="card grid grid-cols-2 gap-3 p-4 lg:grid-cols-5">
      <Field label="Evento">
        <NativeSelect
          {...filter('event')}
          placeholder="Todos"
          options={Object.entries(eventTypes).map(([value, label]) => ({ value, label }))}
        />
      </Field>
      <Field label="Resultado">
        <NativeSelect
          {...filter('success')}
          placeholder="Todos"
          options={[
            { value: '1', label: 'Éxito' },
            { value: '0', label: 'Fallo' },
          ]}
        />
      </Field>
      <Field label="Usuario" className="max-lg:col-span-full">
        <NativeSelect {...filter('user_id')} placeholder="Todos" options={peopleOptions(users)} />
      </Field>
      <Field label="Desde">
        <div className="flex">
          <DayInput name="Desde" value={list.value('from')} onChange={from => list.choose({ from })} />
        </div>
      </Field>
      <Field label="Hasta">
        <div className="flex">
          <DayInput name="Hasta" value={list.value('to')} onChange={to => list.choose({ to })} />
        </div>
      </Field>
    </div>
  )
}
