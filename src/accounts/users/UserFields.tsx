/*
 * Holds the fields that the forms for creating and editing a user share, along with their starting
 * values. fieldsOf turns a user, or none, into form values; UserFields draws them and reports each
 * edit through onChange as a partial change. The values live in the calling form, while the list
 * of countries is kept here, because both the document field and the location selector read it.
 */
import { useState } from 'react'
import type { UserKind, UserRecord, UserState } from '@/accounts/model/users'
import { DocumentField } from '@/accounts/users/DocumentField'
import { KindChoice } from '@/accounts/users/KindChoice'
import { counted } from '@/lib/format'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import type { Country } from '@/shell/places/geography'
import { LocationSelector } from '@/shell/places/LocationSelector'
import { Card } from '@/ui/Card'
import { Field, Input } from '@/ui/Field'
import { MultiSelectSearch } from '@/ui/pickers/MultiSelectSearch'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

/** What both forms can choose from. */
export type UserChoices = {
  /**
   * Names, in the same form in which the chosen roles are kept.
   */
  roles?: string[]
  /** Roles that permit more than the present user's own, and who gives them. */
  rolesAjenos?: { cantidad: number; los_da: string[] }
  cargos?: { id: number; nombre_cargo: string }[]
  paises?: Country[]
}

/**
 * The extra columns may be missing or null; fieldsOf treats both alike.
 */
export type EditedUser = UserRecord & {
  id_cargo?: number | null
  id_pais?: number | null
  id_region?: number | null
  id_ciudad?: number | null
  direccion?: string | null
}

/**
 * Without a user it gives the values of an empty form, with one those of the stored record. Since
 * missing texts become empty strings, the inputs are controlled from the first render.
 */
export function fieldsOf(user?: EditedUser) {
  // A date input accepts only year, month and day, so "2024-03-05T00:00:00Z" is cut to
  // "2024-03-05". Roles are reduced to their names, which is what the picker offers. A missing id
  // stays null and doesn't become 0 or an empty string.
  return {
    nombre: user?.nombre ?? '',
    apellido: user?.apellido ?? '',
    email_corporativo: user?.email_corporativo ?? '',
    telefono_corporativo: user?.telefono_corporativo ?? '',
    numero_documento: user?.numero_documento ?? '',
    fecha_ingreso: user?.fecha_ingreso?.slice(0, 10) ?? '',
    tipo_usuario: user?.tipo_usuario ?? ('colaborador' as UserKind),
    estado_usuario: user?.estado_usuario ?? ('Activo' as UserState),
    id_cargo: user?.id_cargo ?? null,
    id_pais: user?.id_pais ?? null,
    id_region: user?.id_region ?? null,
    id_ciudad: user?.id_ciudad ?? null,
    direccion: user?.direccion ?? '',
    roles: user?.roles?.map(({ name }) => name) ?? [],
  }
}

/**
 * Derived from fieldsOf, so a field added there is at once part of the values, the errors and the
 * changes.
 */
type UserFormFields = ReturnType<typeof fieldsOf>

type UserFieldsProps = UserChoices & {
  fields: UserFormFields
  errors: Partial<Record<keyof UserFormFields, string>>
  /**
   * Gets just the fields that changed; the caller has to merge them into the rest.
   */
  onChange: (changes: Partial<UserFormFields>) => void
}

/** Why a role may be missing among those that can be chosen. */
function wordOnOthers({ cantidad, los_da }: NonNullable<UserChoices['rolesAjenos']>): string {
  // With no such roles the hint ends after its first sentence.
  if (!cantidad) return ''
  const [first, second] = los_da
  // Names at most two people: A, B and C give "A, B u otro administrador", A and B give "A o B".
  // An empty list gives an empty string, which the last line replaces with "un administrador".
  const who = los_da.length > 2 ? `${first}, ${second} u otro administrador` : los_da.join(' o ')
  const what = counted(cantidad, 'rol permite más que los tuyos', 'roles permiten más que los tuyos')
  // Begins with a full stop because it continues the hint under the roles field, which has none of
  // its own.
  return `. ${what}: ${who ? `los da ${who}` : 'los da un administrador'}`
}

/**
 * The defaults let a page leave out any of the lists; the pickers are then empty and no roles of
 * others are mentioned.
 */
export function UserFields({
  roles = [],
  rolesAjenos = { cantidad: 0, los_da: [] },
  cargos = [],
  paises = [],
  fields,
  errors,
  onChange,
}: UserFieldsProps) {
  // Used for the location selector alone; the other fields can be filled in offline.
  const { isOnline } = useOnlineStatus()
  // Starts from the prop and is then replaced through onPaisesUpdate. The document field looks up
  // the person's country in this same list, so both must be given the state and not the prop. As
  // an initial value, paises is read on the first render only.
  const [countries, setCountries] = useState(paises)
  // The job picker works with strings, the form with a number or null. Null is shown as the empty
  // option; on the way back "7" becomes 7, and the empty string becomes 0 and thereby null.
  // Choosing another country changes id_pais, from which the document field takes its label,
  // placeholder and format. Each location callback reports its own id and leaves the other two
  // alone.
  return (
    <>
      <Card title="Persona" className="grid gap-4 phone:grid-cols-2">
        <Field label="Nombre" required error={errors.nombre}>
          <Input value={fields.nombre} onChange={event => onChange({ nombre: event.target.value })} />
        </Field>
        <Field label="Apellido" required error={errors.apellido}>
          <Input value={fields.apellido} onChange={event => onChange({ apellido: event.target.value })} />
        </Field>
        <Field
          label="Correo corporativo"
          required
          hint="Con este correo inicia sesión"
          error={errors.email_corporativo}
        >
          <Input
            type="email"
            autoComplete="off"
            value={fields.email_corporativo}
            onChange={event => onChange({ email_corporativo: event.target.value })}
          />
        </Field>
        <Field label="Teléfono corporativo" error={errors.telefono_corporativo}>
          <Input
            type="tel"
            autoComplete="off"
            placeholder="+56 9 1234 5678"
            value={fields.telefono_corporativo}
            onChange={event => onChange({ telefono_corporativo: event.target.value })}
          />
        </Field>
        <DocumentField
          countries={countries}
          country={fields.id_pais}
          value={fields.numero_documento}
          onChange={numero_documento => onChange({ numero_documento })}
          error={errors.numero_documento}
        />
      </Card>

      <Card title="Trabajo" className="grid gap-4 phone:grid-cols-2">
        <div className="col-span-full">
          <KindChoice value={fields.tipo_usuario} onChange={tipo_usuario => onChange({ tipo_usuario })} />
        </div>
        <Field label="Cargo" error={errors.id_cargo}>
          <SearchableSelect
            options={[
              { value: '', label: 'Sin cargo' },
              ...cargos.map(cargo => ({ value: String(cargo.id), label: cargo.nombre_cargo })),
            ]}
            value={String(fields.id_cargo ?? '')}
            onValueChange={id => onChange({ id_cargo: Number(id) || null })}
            aria-label="Cargo"
            searchPlaceholder="Buscar cargo..."
          />
        </Field>
        <Field label="Fecha de ingreso" error={errors.fecha_ingreso}>
          <Input
            type="date"
            value={fields.fecha_ingreso}
            onChange={event => onChange({ fecha_ingreso: event.target.value })}
          />
        </Field>
        <Field
          label="Roles"
          hint={`Deciden qué ve y qué puede hacer${wordOnOthers(rolesAjenos)}`}
          error={errors.roles}
          className="col-span-full"
        >
          <MultiSelectSearch
            options={roles}
            value={fields.roles}
            onValueChange={chosen => onChange({ roles: chosen })}
            placeholder="Sin rol: solo verá la página de inicio"
            searchPlaceholder="Buscar rol..."
            maxDisplay={4}
            aria-label="Roles"
          />
        </Field>
      </Card>

      <Card title="Ubicación" className="flex flex-col gap-4">
        <LocationSelector
          paises={countries}
          idPais={fields.id_pais}
          idRegion={fields.id_region}
          idCiudad={fields.id_ciudad}
          onPaisChange={id_pais => onChange({ id_pais })}
          onRegionChange={id_region => onChange({ id_region })}
          onCiudadChange={id_ciudad => onChange({ id_ciudad })}
          onPaisesUpdate={setCountries}
          disabled={!isOnline}
          errors={errors}
        />
        <Field label="Dirección" error={errors.direccion}>
          <Input value={fields.direccion} onChange={event => onChange({ direccion: event.target.value })} />
        </Field>
      </Card>
    </>
  )
}
