/*
 * Holds the values of a region form and the inputs that edit them. fieldsOf turns a region, or
 * nothing, into starting values; RegionFields shows the values and reports an edit through
 * onChange. It keeps no state of its own, so whoever uses it has to store the change and pass the
 * fields back in.
 */
import type { Country, Region } from '@/shell/places/geography'
import { capitals } from '@/ui/capitals'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * As much of a country as a select needs: the id as the value and the name as the label.
 */
export type CountryChoice = Pick<Country, 'id' | 'nombre_pais'>
export type RegionFormFields = {
  /**
   * The empty string means that no country is chosen. A select hands back text, so its handler
   * goes through Number: '7' becomes 7, while '' becomes 0 and then '' again.
   */
  id_pais: number | ''
  nombre: string
  codigo: string
  numero_romano: string
  tipo_nombre: string
  estado: boolean
}

/** What countries call their first-level divisions. */
const DIVISIONS = [
  { value: 'Región', label: 'Región (Chile)' },
  { value: 'Provincia', label: 'Provincia (Argentina, Ecuador)' },
  { value: 'Estado', label: 'Estado (México, Brasil, USA)' },
  { value: 'Departamento', label: 'Departamento (Colombia, Perú)' },
  { value: 'Comunidad', label: 'Comunidad Autónoma (España)' },
]

/**
 * Only null and undefined give way to the defaults: a region with estado false stays inactive, and
 * an empty tipo_nombre stays empty. Without a region the kind is 'Región' and the switch is on.
 */
export function fieldsOf(region?: Region): RegionFormFields {
  return {
    id_pais: region?.id_pais ?? '',
    nombre: region?.nombre ?? '',
    codigo: region?.codigo ?? '',
    numero_romano: region?.numero_romano ?? '',
    tipo_nombre: region?.tipo_nombre ?? 'Región',
    estado: region?.estado ?? true,
  }
}

type RegionFieldsProps = {
  paises: CountryChoice[]
  fields: RegionFormFields
  /**
   * Keyed by the same names as the fields; a field without a problem has no entry.
   */
  errors: Partial<Record<keyof RegionFormFields, string>>
  /**
   * Gets just what changed, for example { nombre: 'Pica' }. The receiver has to merge it, since
   * putting it in place of all the fields would lose the others.
   */
  onChange: (changes: Partial<RegionFormFields>) => void
  disabled: boolean
}

export function RegionFields({ paises, fields, errors, onChange, disabled }: RegionFieldsProps) {
  return (
    <>
      <Field label="País" required error={errors.id_pais}>
        <NativeSelect
          value={fields.id_pais}
          onChange={event => onChange({ id_pais: Number(event.target.value) || '' })}
          placeholder="Seleccionar país"
          options={paises.map(({ id, nombre_pais }) => ({ value: id, label: nombre_pais }))}
          disabled={disabled}
        />
      </Field>
      <Field label="Nombre" required error={errors.nombre}>
        <Input
          value={fields.nombre}
          onChange={event => onChange({ nombre: event.target.value })}
          placeholder="Ej: Región Metropolitana de Santiago"
          disabled={disabled}
        />
      </Field>
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Código" error={errors.codigo}>
          <Input
            value={fields.codigo}
            onChange={event => onChange({ codigo: capitals(event) })}
            placeholder="Ej: RM, BA, CDMX"
            maxLength={10}
            disabled={disabled}
          />
        </Field>
        <Field
          label={<WithHint hint="(opcional, solo Chile)">Número Romano</WithHint>}
          hint="Solo aplica para regiones de Chile"
          error={errors.numero_romano}
        >
          <Input
            value={fields.numero_romano}
            onChange={event => onChange({ numero_romano: capitals(event) })}
            placeholder="Ej: XIII"
            maxLength={10}
            disabled={disabled}
          />
        </Field>
      </div>
      <Field
        label={<WithHint hint="(cómo se llama esta división)">Tipo</WithHint>}
        error={errors.tipo_nombre}
      >
        <NativeSelect
          value={fields.tipo_nombre}
          onChange={event => onChange({ tipo_nombre: event.target.value })}
          placeholder="Seleccionar tipo"
          options={DIVISIONS}
          disabled={disabled}
        />
      </Field>
      <SwitchField
        label="Región activa"
        checked={fields.estado}
        onCheckedChange={estado => onChange({ estado })}
        error={errors.estado}
        disabled={disabled}
      />
    </>
  )
}

/**
 * Puts the hint in smaller type after the text, within the same label.
 */
function WithHint({ hint, children }: { hint: string; children: string }) {
  return (
    <>
      {children} <span className="font-normal text-xs">{hint}</span>
    </>
  )
}
