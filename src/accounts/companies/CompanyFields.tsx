/*
 * Turns a company into form values and draws the inputs that edit them, for both the creation and
 * the edit page. State stays with the page: an edit leaves through `onChange` as a partial object
 * and comes back in `fields`. The place selects work as a chain in which the country decides the
 * regions and the region decides the cities, so a choice higher up empties what lies below it.
 */
import type { Company } from '@/accounts/model/companies'
import { useLookup } from '@/lib/useLookup'
import { LogoField } from '@/shell/files/LogoField'
import { type Country, type PlaceChoice, placeOptions } from '@/shell/places/geography'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect } from '@/ui/Field'

/**
 * Without a company it gives the blank form, with the state 'Activo'. Ids become strings because
 * select elements work with string values: 7 turns into '7', while null turns into '' and not into
 * 'null', thanks to the `??` inside the call. The logo starts as null even for a company that has
 * one, since this key carries a new file and not the stored address.
 */
export function fieldsOf(company?: Company) {
  return {
    nombre_empresa: company?.nombre_empresa ?? '',
    razon_social: company?.razon_social ?? '',
    ruc_empresa: company?.ruc_empresa ?? '',
    telefono_empresa: company?.telefono_empresa ?? '',
    email_empresa: company?.email_empresa ?? '',
    direccion_empresa: company?.direccion_empresa ?? '',
    id_pais: String(company?.id_pais ?? ''),
    id_region: String(company?.id_region ?? ''),
    id_ciudad: String(company?.id_ciudad ?? ''),
    sitio_web: company?.sitio_web ?? '',
    logo_empresa: null as File | null,
    estado_empresa: company?.estado_empresa ?? 'Activo',
  }
}

/**
 * Follows the return value above, so the cast on the logo is what lets a `File` be assigned to
 * that key later.
 */
type CompanyFormFields = ReturnType<typeof fieldsOf>

type CompanyFieldsProps = {
  countries: Country[]
  fields: CompanyFormFields
  errors: Partial<Record<keyof CompanyFormFields, string>>
  /**
   * May carry several keys at once. `PlaceFields` counts on them being applied together, so that
   * no render pairs a new country with an old region.
   */
  onChange: (changes: Partial<CompanyFormFields>) => void
  isOnline: boolean
  /** The logo that the company has already. */
  logo?: string | null
}

/**
 * No input here edits `estado_empresa`; it stays in the fields with the value that `fieldsOf` gave
 * it.
 */
export function CompanyFields({ countries, fields, errors, onChange, isOnline, logo }: CompanyFieldsProps) {
  return (
    <>
      <Card title="Empresa" className="grid gap-4 phone:grid-cols-2">
        <Field label="Nombre de la empresa" required error={errors.nombre_empresa}>
          <Input
            value={fields.nombre_empresa}
            onChange={event => onChange({ nombre_empresa: event.target.value })}
          />
        </Field>
        <Field label="Razón social" error={errors.razon_social}>
          <Input
            value={fields.razon_social}
            onChange={event => onChange({ razon_social: event.target.value })}
          />
        </Field>
        <Field label="RUT de la empresa" required error={errors.ruc_empresa}>
          <Input
            value={fields.ruc_empresa}
            placeholder="Ej: 76.123.456-0"
            onChange={event => onChange({ ruc_empresa: event.target.value })}
          />
        </Field>
        <Field label="Sitio web" error={errors.sitio_web}>
          <Input
            type="url"
            value={fields.sitio_web}
            placeholder="https://"
            onChange={event => onChange({ sitio_web: event.target.value })}
          />
        </Field>
        <LogoField
          label="Logo"
          alt="Logo elegido"
          value={fields.logo_empresa}
          stored={logo}
          error={errors.logo_empresa}
          onChange={logo_empresa => onChange({ logo_empresa })}
          className="col-span-full"
        />
      </Card>
      <Card title="Contacto y ubicación" className="grid gap-4 phone:grid-cols-2">
        <Field label="Teléfono" error={errors.telefono_empresa}>
          <Input
            type="tel"
            value={fields.telefono_empresa}
            onChange={event => onChange({ telefono_empresa: event.target.value })}
          />
        </Field>
        <Field label="Correo electrónico" error={errors.email_empresa}>
          <Input
            type="email"
            value={fields.email_empresa}
            onChange={event => onChange({ email_empresa: event.target.value })}
          />
        </Field>
        <PlaceFields
          countries={countries}
          fields={fields}
          errors={errors}
          onChange={onChange}
          isOnline={isOnline}
        />
        <Field label="Dirección" error={errors.direccion_empresa} className="col-span-full">
          <Input
            value={fields.direccion_empresa}
            onChange={event => onChange({ direccion_empresa: event.target.value })}
          />
        </Field>
      </Card>
    </>
  )
}

type PlaceFieldsProps = Omit<CompanyFieldsProps, 'logo'>

/** Each choice lists what lies within it, as long as the server can be asked. */
function PlaceFields({ countries, fields, errors, onChange, isOnline }: PlaceFieldsProps) {
  // Each lookup depends on its own parent id alone. A company opened with country '1' and region
  // '5' can therefore ask for its regions and its cities at the same time, without waiting for one
  // list before the other.
  const { id_pais, id_region, id_ciudad } = fields
  // Without a connection or a country the address is null, so no route is built from an empty id.
  // The same holds for the cities and their region.
  const regions = useLookup<PlaceChoice[]>(isOnline && id_pais ? route('regiones.by-pais', id_pais) : null)
  const cities = useLookup<PlaceChoice[]>(
    isOnline && id_region ? route('ciudades.by-region', id_region) : null,
  )
  // Picking a country sends the country plus '' for region and city, and picking a region sends
  // the region plus '' for the city. Without those resets the form could submit a city that
  // belongs to a region no longer chosen. A select whose list is absent or empty is disabled,
  // which also covers the time before its parent is chosen.
  return (
    <div className="col-span-full grid gap-4 phone:grid-cols-3">
      <Field label="País" required error={errors.id_pais}>
        <NativeSelect
          value={id_pais}
          placeholder="Seleccionar país"
          options={placeOptions(countries)}
          onChange={event => onChange({ id_pais: event.target.value, id_region: '', id_ciudad: '' })}
        />
      </Field>
      <Field label="Región" error={errors.id_region}>
        <NativeSelect
          value={id_region}
          placeholder={regions.loading ? 'Cargando...' : 'Seleccionar región'}
          options={placeOptions(regions.data ?? [])}
          disabled={!regions.data?.length}
          onChange={event => onChange({ id_region: event.target.value, id_ciudad: '' })}
        />
      </Field>
      <Field label="Ciudad" error={errors.id_ciudad}>
        <NativeSelect
          value={id_ciudad}
          placeholder={cities.loading ? 'Cargando...' : 'Seleccionar ciudad'}
          options={placeOptions(cities.data ?? [])}
          disabled={!cities.data?.length}
          onChange={event => onChange({ id_ciudad: event.target.value })}
        />
      </Field>
    </div>
  )
}
