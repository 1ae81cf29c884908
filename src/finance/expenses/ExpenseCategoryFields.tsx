/*
 * Renders the extra fields that a category defines and reports an edit as a whole new set of
 * values. The values come from the caller's data, filled up by valuesFor; lists go to
 * ExpenseArrayFieldInput, the two ends of a trip to AddressField and the rest to
 * ExpenseFieldInput. Coordinates of picked places are kept in local state, and once both lead to a
 * distance, an effect writes it into distancia_km through the same setter.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { ExpenseArrayFieldInput } from '@/finance/expenses/ExpenseArrayFieldInput'
import { ExpenseFieldInput, type Person } from '@/finance/expenses/ExpenseFieldInput'
import { type CampoAdicional, type CategoriaGasto, fieldLabel, isTravel } from '@/finance/model/categories'
import { round } from '@/lib/amounts'
import { AddressField } from '@/shell/places/AddressField'
import type { Coordinates } from '@/shell/places/googleMaps'
import { useTripDistance } from '@/shell/places/tripDistance'
import { Card } from '@/ui/Card'
import { Field } from '@/ui/Field'

type Values = Record<string, unknown>

type ExpenseCategoryFieldsProps = {
  categoria?: CategoriaGasto | null
  data: Values
  /**
   * Gets the full set of values with the one change laid over it, not the change alone.
   */
  onChange: (values: Values) => void
  errors?: Record<string, string | undefined>
  usuarios?: readonly Person[]
}

/**
 * Kinds that are not listed here, and fields without a kind, start as ''. The one array is shared
 * by the empty lists, so it must be replaced and not pushed into.
 */
const EMPTY: Record<string, unknown> = { number: 0, boolean: false, array: [] }

/** What a category asks for, each value that is known already in its place. */
export const valuesFor = (fields: readonly CampoAdicional[], data: Values): Values =>
  Object.fromEntries(
    fields.map(({ nombre, tipo }) => [
      nombre,
      data[nombre] || data[nombre] === 0 ? data[nombre] : (EMPTY[tipo ?? ''] ?? ''),
    ]),
  )

/**
 * Hiding leaves the value in the set; it just isn't drawn. The toll needs a real true: 'true' or 1
 * would keep it hidden.
 */
const isHidden = ({ nombre }: CampoAdicional, values: Values) =>
  (nombre === 'servicio_otro_descripcion' && values.tipo_servicio !== 'Otro') ||
  (nombre === 'monto_peaje' && values.tiene_peaje !== true)

type Ends = { direccion_inicio?: Coordinates; direccion_destino?: Coordinates }
const isEnd = (nombre: string): nombre is keyof Ends => /^direccion_(inicio|destino)$/.test(nombre)

/** What an expense tells beyond the usual, as its category asks. Trips find out how far they went. */
export function ExpenseCategoryFields(props: ExpenseCategoryFieldsProps) {
  const { categoria, data, onChange, errors = {}, usuarios } = props
  const fields = categoria?.campos_adicionales ?? []
  // Known values win, including 0: for two number fields, {a: 0, b: null} becomes {a: 0, b: 0},
  // the first kept and the second filled from EMPTY.
  const values = valuesFor(fields, data)
  const set = (nombre: string, value: unknown) => onChange({ ...values, [nombre]: value })

  // A place that was typed over is none, and no distance is asked from it.
  const [ends, setEnds] = useState<Ends>({})
  const [known, setKnown] = useState(categoria?.id)
  // Setting state during render makes React start over before it shows anything, so places picked
  // for one category don't yield a distance for the next.
  if (known !== categoria?.id) {
    setKnown(categoria?.id)
    setEnds({})
  }
  const { distance } = useTripDistance(ends.direccion_inicio ?? null, ends.direccion_destino ?? null, true)
  // An effect event sees the latest values without being a dependency. If the effect depended on
  // `set`, which is new on each render, it would run again after its own write and undo a distance
  // corrected by hand.
  const keepDistance = useEffectEvent((kilometres: number) => set('distancia_km', round(kilometres, 2)))
  useEffect(() => {
    // Nobody drove the straight line.
    if (distance && distance.kilometres > 0 && distance.source !== 'haversine')
      keepDistance(distance.kilometres)
  }, [distance])

  // This return has to stay below the hooks, which React needs in the same order on each render.
  if (!categoria || fields.length === 0) return null
  return (
    <Card title={`Información Específica de ${categoria.nombre}`} className="grid gap-4 phone:grid-cols-2">
      {fields
        .filter(field => field.tipo === 'array' || !isHidden(field, values))
        .map(field => {
          const { nombre, tipo, requerido } = field
          const shared = { field, value: values[nombre], onChange: set, error: errors[nombre], usuarios }
          // The category id in the key remounts the list editor when two categories share a field
          // name.
          if (tipo === 'array')
            return <ExpenseArrayFieldInput key={`${categoria.id} ${nombre}`} {...shared} />
          if (isTravel(categoria) && isEnd(nombre)) {
            return (
              <Field key={nombre} label={fieldLabel(field)} required={requerido} error={errors[nombre]}>
                <AddressField
                  name={nombre}
                  placeholder={field.placeholder || fieldLabel(field)}
                  value={String(values[nombre] ?? '')}
                  onChange={(_, text) => {
                    // The text may no longer name the picked place, so its coordinates go, and
                    // useTripDistance gets null for that end until another place is picked.
                    set(nombre, text)
                    setEnds(now => ({ ...now, [nombre]: undefined }))
                  }}
                  onPlaceSelected={({ location }) => setEnds(now => ({ ...now, [nombre]: location }))}
                />
              </Field>
            )
          }
          return (
            <div key={nombre} className={tipo === 'textarea' ? 'col-span-full' : undefined}>
              <ExpenseFieldInput {...shared} />
            </div>
          )
        })}
    </Card>
  )
}
