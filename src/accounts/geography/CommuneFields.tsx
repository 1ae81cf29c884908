/*
 * Turns a commune into the values of its form and draws the inputs for them. The values live with
 * the caller: the inputs show `fields` and pass edits up through `onChange`. What can be edited
 * depends on the state of the form, as sending locks the inputs and a lost connection locks the
 * region.
 */
import { useId } from 'react'
import type { RegionChoice } from '@/accounts/geography/CityFields'
import type { Commune } from '@/shell/places/geography'
import { Checkbox } from '@/ui/Checkbox'
import { Field, Input, NativeSelect } from '@/ui/Field'

type CommuneFormFields = {
  /**
   * '' means no region. The select's text is made a number on the way in, and an empty choice goes
   * from 0 back to ''.
   */
  region_id: number | ''
  nombre: string
  codigo: string
  estado: boolean
}

/**
 * Missing values become empty text, so the inputs have a value from the start. A new commune is
 * active, and `??` keeps a stored `false` as it is.
 */
export function fieldsOf(commune?: Commune): CommuneFormFields {
  return {
    region_id: commune?.region_id ?? '',
    nombre: commune?.nombre ?? '',
    codigo: commune?.codigo ?? '',
    estado: commune?.estado ?? true,
  }
}

type CommuneFieldsProps = {
  /**
   * The country is left out because nothing here narrows the regions by it; a full `RegionChoice`
   * fits as well.
   */
  regiones: Omit<RegionChoice, 'id_pais'>[]
  fields: CommuneFormFields
  errors: Partial<Record<keyof CommuneFormFields, string>>
  onChange: (changes: Partial<CommuneFormFields>) => void
  busy: boolean
  /**
   * Locks the region select alone when false; the other inputs are locked by `busy` and stay open
   * offline.
   */
  isOnline: boolean
}

export function CommuneFields({ regiones, fields, errors, onChange, busy, isOnline }: CommuneFieldsProps) {
  const activeId = useId()
  return (
    <>
      <Field label="Región" required error={errors.region_id}>
        <NativeSelect
          value={fields.region_id}
          onChange={event => onChange({ region_id: Number(event.target.value) || '' })}
          placeholder="Seleccionar región"
          options={regiones.map(({ id, numero_romano, nombre }) => ({
            value: id,
            label: `${numero_romano ?? ''} - ${nombre}`,
          }))}
          disabled={busy || !isOnline}
        />
      </Field>
      <Field label="Nombre de la Comuna" required error={errors.nombre}>
        <Input
          value={fields.nombre}
          onChange={event => onChange({ nombre: event.target.value })}
          placeholder="Ej: Santiago"
          disabled={busy}
        />
      </Field>
      <Field label="Código" error={errors.codigo}>
        <Input
          value={fields.codigo}
          onChange={event => onChange({ codigo: event.target.value })}
          placeholder="Código opcional"
          disabled={busy}
        />
      </Field>
      <div className="flex items-center gap-2">
        <Checkbox
          id={activeId}
          checked={fields.estado}
          onCheckedChange={estado => onChange({ estado })}
          disabled={busy}
        />
        <label htmlFor={activeId} className="font-medium">
          Comuna activa
        </label>
      </div>
    </>
  )
}
