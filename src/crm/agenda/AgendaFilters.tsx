/*
 * Draws the filters of the agenda as one fieldset of selects, ticks and day inputs. It holds no
 * values itself: a control reads its own from `list` by the name of the filter and writes a change
 * back with `list.choose`. An empty string stands for a filter that is not set, whatever the
 * control. Disabling the fieldset disables the native controls inside it at once.
 */
import { DayInput } from '@/shell/lists/DaysFilter'
import type { ServerList } from '@/shell/lists/useServerList'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, NativeSelect } from '@/ui/Field'

const PRIORITIES = { alta: '🔴 Alta', media: '🟡 Media', baja: '🟢 Baja' }
/**
 * Stands for no filter within the selects alone. It is turned into an empty string on the way out,
 * and an empty value is shown as this option on the way in.
 */
const ALL = 'todos'

type AgendaFiltersProps = {
  list: ServerList
  states: Record<string, string>
  kinds: Record<string, string>
  disabled: boolean
}

export function AgendaFilters({ list, states, kinds, disabled }: AgendaFiltersProps) {
  // Choosing `alta` under Prioridad calls `list.choose({ prioridad: 'alta' })`; going back to the
  // first option calls it with `{ prioridad: '' }`. The option for all comes first because objects
  // keep the order in which text keys were added. Keys that look like whole numbers would jump
  // ahead of it.
  const select = (name: string, label: string, all: string, words: Record<string, string>) => (
    <Field label={label}>
      <NativeSelect
        value={list.value(name) || ALL}
        onChange={({ target }) => list.choose({ [name]: target.value === ALL ? '' : target.value })}
        options={Object.entries({ [ALL]: all, ...words }).map(([value, text]) => ({ value, label: text }))}
      />
    </Field>
  )
  // A tick is kept as `1`, and unticking clears the filter instead of storing a value for no.
  const tick = (name: string, label: string) => (
    <CheckboxField
      label={label}
      checked={list.value(name) === '1'}
      onCheckedChange={checked => list.choose({ [name]: checked ? '1' : '' })}
    />
  )
  // The `name` given to `DayInput` is the Spanish label, not the name of the filter; that one is
  // used just to read and write `list`. The visible label is hidden from screen readers.
  const day = (name: string, label: string) => (
    <div className="flex flex-col gap-1.5">
      <span className="font-medium text-muted-foreground" aria-hidden>
        {label}
      </span>
      <div className="flex">
        <DayInput name={label} value={list.value(name)} onChange={value => list.choose({ [name]: value })} />
      </div>
    </div>
  )
  return (
    <fieldset
      disabled={disabled}
      className="grid min-w-0 grid-cols-[repeat(auto-fit,minmax(10rem,1fr))] gap-3.5 phone:flex phone:flex-wrap phone:items-end"
    >
      <legend className="sr-only">Filtros de Búsqueda</legend>
      {select('estado', 'Estado', 'Todos los estados', states)}
      {select('tipo_tarea', 'Tipo', 'Todos los tipos', kinds)}
      {select('prioridad', 'Prioridad', 'Todas las prioridades', PRIORITIES)}
      <hr className="col-span-full border-border phone:h-auto phone:self-stretch phone:border-l" />
      <div className="flex flex-col gap-2 max-phone:col-span-full phone:gap-0.5">
        <p className="font-medium text-muted-foreground">Mostrar también:</p>
        <div className="flex flex-col gap-2 phone:gap-0.5">
          {tick('mostrar_completadas', '✅ Tareas completadas')}
          {tick('mostrar_vencidas', '⏰ Tareas vencidas')}
        </div>
      </div>
      {day('fecha_inicio', 'Fecha Desde')}
      {day('fecha_fin', 'Fecha Hasta')}
      <Button variant="outline" className="col-span-full phone:flex-1" onClick={list.clear}>
        Limpiar filtros
      </Button>
    </fieldset>
  )
}
