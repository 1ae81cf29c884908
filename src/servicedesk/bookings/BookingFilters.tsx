/*
 * Shows the filter card of the booking calendar: five drop-downs and a button that empties them.
 * It keeps no state of its own. The chosen values come in as strings, and each choice sends the
 * complete new set of values to the parent, which hands it back for the next render. Region and
 * commune hang together, since a chosen region shortens the list of communes.
 */
import { Funnel } from 'lucide-react'
import { bookingStates } from '@/servicedesk/model/booking'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, NativeSelect } from '@/ui/Field'

type BookingFilter = 'id_proveedor' | 'id_region' | 'id_comuna' | 'id_tecnico' | 'estado'
export type BookingFilterValues = Partial<Record<BookingFilter, string>>
export type Named = { id: number; nombre: string }
export type Commune = Named & { id_region: number | string }
export type Technician = { id: number; name: string }

type BookingFiltersProps = {
  filtros: BookingFilterValues
  setFiltros: (filters: BookingFilterValues) => void
  proveedores: Named[]
  regiones: Named[]
  comunas: Commune[]
  tecnicos: Technician[]
}

/**
 * The ids stay numbers here, while the chosen values are strings, so comparisons in this component
 * go through String().
 */
const choices = (places: Named[]) => places.map(({ id, nombre }) => ({ value: id, label: nombre }))

export function BookingFilters(props: BookingFiltersProps) {
  const { filtros, setFiltros, proveedores, regiones, comunas, tecnicos } = props
  // An empty region lets each commune through. Otherwise both sides are compared as text, because
  // id_region may come as 7 or as '7'.
  const isIn = (region: string) => (commune: Commune) => !region || String(commune.id_region) === region
  // Works on a copy, so the values the parent holds are untouched. With commune 12 of region 5
  // chosen, picking region 7 sends id_region '7' and id_comuna ''; picking region '' keeps commune
  // 12.
  const set = (name: BookingFilter, value: string) => {
    const next = { ...filtros, [name]: value }
    const commune = comunas.find(({ id }) => String(id) === next.id_comuna)
    // It would narrow the list without being among the choices.
    if (name === 'id_region' && commune && !isIn(value)(commune)) next.id_comuna = ''
    setFiltros(next)
  }
  const select = (
    name: BookingFilter,
    label: string,
    all: string,
    options: { value: string | number; label: string }[],
  ) => (
    <Field label={label}>
      <NativeSelect
        value={filtros[name] ?? ''}
        placeholder={all}
        options={options}
        onChange={event => set(name, event.target.value)}
      />
    </Field>
  )
  return (
    <Card
      title={
        <span className="flex items-center gap-2">
          <Funnel className="size-4 text-muted-foreground" aria-hidden /> Filtros
        </span>
      }
      action={
        <Button variant="outline" size="small" onClick={() => setFiltros({})}>
          Limpiar
        </Button>
      }
      className="flex gap-3 overflow-x-auto *:min-w-34 *:flex-1"
    >
      {select('id_proveedor', 'Proveedor', 'Todos', choices(proveedores))}
      {select('id_region', 'Región', 'Todas', choices(regiones))}
      {select('id_comuna', 'Comuna', 'Todas', choices(comunas.filter(isIn(filtros.id_region ?? ''))))}
      {select(
        'id_tecnico',
        'Técnico',
        'Todos',
        tecnicos.map(({ id, name }) => ({ value: id, label: name })),
      )}
      {select('estado', 'Estado', 'Todos', bookingStates.options)}
    </Card>
  )
}
