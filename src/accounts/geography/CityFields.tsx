/*
 * Turns a city into the values of its form and draws the inputs for them. The inputs keep no
 * state: they show the `fields` they are given and report edits through `onChange`. Country and
 * region hang together, as the chosen country narrows the regions on offer and a change of country
 * clears the region.
 */
import type { CountryChoice } from '@/accounts/geography/RegionFields'
import type { City, Region } from '@/shell/places/geography'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

export type RegionChoice = Pick<Region, 'id' | 'id_pais' | 'nombre' | 'numero_romano'>
type CityFormFields = {
  /**
   * '' means that nothing is chosen. The select hands back text: '3' becomes 3, while '' becomes 0
   * and then '' again through `|| ''`.
   */
  id_pais: number | ''
  id_region: number | ''
  nombre_ciudad: string
  estado: boolean
}

/**
 * Without a city the fields are blank and `estado` is true. `??` lets a stored `false` through,
 * where `||` would switch a retired city on again.
 */
export function fieldsOf(city?: City): CityFormFields {
  return {
    id_pais: city?.id_pais ?? '',
    id_region: city?.id_region ?? '',
    nombre_ciudad: city?.nombre_ciudad ?? '',
    estado: city?.estado ?? true,
  }
}

type CityFieldsProps = {
  paises: CountryChoice[]
  regiones: RegionChoice[]
  fields: CityFormFields
  errors: Partial<Record<keyof CityFormFields, string>>
  /**
   * Carries just the fields that changed, so the receiver has to merge them into the rest.
   */
  onChange: (changes: Partial<CityFormFields>) => void
}

export function CityFields({ paises, regiones, fields, errors, onChange }: CityFieldsProps) {
  // Compares strictly, so the chosen country must be a number like `id_pais`; the text '3' would
  // match no region. With '' the list is empty, and the region select is disabled.
  const regionsOfCountry = regiones.filter(region => region.id_pais === fields.id_pais)
  return (
    <>
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="País" required error={errors.id_pais}>
          <NativeSelect
            value={fields.id_pais}
            onChange={event => onChange({ id_pais: Number(event.target.value) || '', id_region: '' })}
            placeholder="Seleccionar país"
            options={paises.map(({ id, nombre_pais }) => ({ value: id, label: nombre_pais }))}
          />
        </Field>
        <Field label="Región" required error={errors.id_region}>
          <NativeSelect
            value={fields.id_region}
            onChange={event => onChange({ id_region: Number(event.target.value) || '' })}
            placeholder="Seleccionar región"
            options={regionsOfCountry.map(({ id, nombre }) => ({ value: id, label: nombre }))}
            disabled={!fields.id_pais}
          />
        </Field>
      </div>
      <Field label="Nombre de la Ciudad" required error={errors.nombre_ciudad}>
        <Input
          value={fields.nombre_ciudad}
          onChange={event => onChange({ nombre_ciudad: event.target.value })}
          placeholder="Ej: Viña del Mar"
        />
      </Field>
      <SwitchField
        label="Ciudad activa"
        checked={fields.estado}
        onCheckedChange={estado => onChange({ estado })}
        error={errors.estado}
      />
    </>
  )
}
