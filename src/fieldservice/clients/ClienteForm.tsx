/*
 * Draws the form for a field service client, new or existing, and sends it as POST or PUT.
 * `fieldsOf` turns the record into form values, mostly strings, which the inputs edit through
 * `change`; `submit` then picks the route by whether a client was given. The CRM contact and the
 * CRM company exclude each other: choosing one empties the other in the same change.
 */
import { Head } from '@inertiajs/react'
import { Building2 } from 'lucide-react'
import type { FieldServiceClientRecord } from '@/fieldservice/model/clients'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, Textarea } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

type Choice = { id: number; nombre: string }
/**
 * With no `cliente` the form creates one. Missing lists of contacts or companies count as empty,
 * which leaves each picker with its "none" choice.
 */
export type ClienteFormProps = {
  cliente?: FieldServiceClientRecord
  contactos?: Choice[]
  empresas?: Choice[]
}

/**
 * Inputs and pickers work on strings, so ids and coordinates are converted: 7 becomes '7', null
 * becomes ''. `??` matters here: a latitude of 0 stays '0' and an inactive client's `false` is
 * kept, where `||` would lose both. A new client starts active.
 */
const fieldsOf = (client?: FieldServiceClientRecord) => ({
  contacto_id: String(client?.contacto_id ?? ''),
  empresa_id: String(client?.empresa_id ?? ''),
  nombre: client?.nombre ?? '',
  direccion: client?.direccion ?? '',
  telefono: client?.telefono ?? '',
  email: client?.email ?? '',
  latitud: String(client?.latitud ?? ''),
  longitud: String(client?.longitud ?? ''),
  horario_atencion: client?.horario_atencion ?? '',
  instrucciones_acceso: client?.instrucciones_acceso ?? '',
  activo: client?.activo ?? true,
})
/**
 * Leaves out `activo`, the one boolean, because the `text` helper binds its field to a text
 * input's value.
 */
type TextField = Exclude<keyof ReturnType<typeof fieldsOf>, 'activo'>

/**
 * Puts an empty value first so that a link can be undone. Ids become strings to match the form's
 * values: a row with id 7 is selected by '7'.
 */
const choices = (none: string, rows: readonly Choice[]) => [
  { value: '', label: none },
  ...rows.map(({ id, nombre }) => ({ value: String(id), label: nombre })),
]

export function ClienteForm({ cliente, contactos = [], empresas = [] }: ClienteFormProps) {
  const empresa = useTenantId()
  // The pair under `together` matches the pickers below, where setting one of the two fields
  // empties the other.
  const form = useWriteForm(() => fieldsOf(cliente), {
    of: cliente?.id,
    together: [['contacto_id', 'empresa_id']],
    isEdit: cliente !== undefined,
  })
  const { fields, errors, change, send, busy } = form
  const list = route('fieldservice.clientes.index', empresa)
  const title = cliente ? 'Editar Cliente' : 'Nuevo Cliente'
  const submit = () =>
    cliente
      ? send('PUT', route('fieldservice.clientes.update', { empresa, cliente: cliente.id }))
      : send('POST', route('fieldservice.clientes.store', empresa))
  // Builds a labelled input bound to one field by name. `more` is spread last, so it can add
  // attributes such as `type` and would also replace `value` or `onChange` if it held them. The
  // label's required mark depends on the name, but the input's own `required` has to come in
  // through `more`, as it does for `nombre`.
  const text = (name: TextField, label: string, more: object = {}) => (
    <Field label={label} error={errors[name]} required={name === 'nombre'}>
      <Input value={fields[name]} onChange={event => change({ [name]: event.target.value })} {...more} />
    </Field>
  )
  // Picking contact '5' while company '9' is set yields contact '5' and company ''. Picking
  // "Ninguno" changes the contact alone, so clearing one side doesn't touch the other. Both values
  // go into a single `change` call, so no state in between holds two links.
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={
            cliente ? `Modificando: ${cliente.nombre}` : 'Registra un nuevo cliente para Field Service'
          }
          icon={<Building2 />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={title} />
      <FormCard
        waiting={form.waiting}
        title="Información del Cliente"
        browserChecks
        draft={form.draft}
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={cliente ? 'Actualizar Cliente' : 'Crear Cliente'}
            busyText="Guardando..."
            busy={busy}
          />
        }
      >
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Contacto CRM (opcional)" error={errors.contacto_id}>
            <SearchableSelect
              value={fields.contacto_id}
              placeholder="Seleccionar contacto"
              options={choices('Ninguno', contactos)}
              onValueChange={contacto_id =>
                change(contacto_id ? { contacto_id, empresa_id: '' } : { contacto_id })
              }
            />
          </Field>
          <Field label="Empresa CRM (opcional)" error={errors.empresa_id}>
            <SearchableSelect
              value={fields.empresa_id}
              placeholder="Seleccionar empresa"
              options={choices('Ninguna', empresas)}
              onValueChange={empresa_id =>
                change(empresa_id ? { empresa_id, contacto_id: '' } : { empresa_id })
              }
            />
          </Field>
        </div>
        {text('nombre', 'Nombre del Cliente', { required: true })}
        <Field label="Dirección" required error={errors.direccion}>
          <Textarea
            rows={3}
            required
            value={fields.direccion}
            onChange={event => change({ direccion: event.target.value })}
          />
        </Field>
        <div className="grid gap-4 phone:grid-cols-2">
          {text('telefono', 'Teléfono', { type: 'tel' })}
          {text('email', 'Email', { type: 'email' })}
          {text('latitud', 'Latitud', { type: 'number', step: 'any', placeholder: '-33.4489' })}
          {text('longitud', 'Longitud', { type: 'number', step: 'any', placeholder: '-70.6693' })}
        </div>
        {text('horario_atencion', 'Horario de Atención', { placeholder: 'Ej: Lun-Vie 9:00-18:00' })}
        <Field label="Instrucciones de Acceso" error={errors.instrucciones_acceso}>
          <Textarea
            rows={3}
            placeholder="Información importante para el técnico..."
            value={fields.instrucciones_acceso}
            onChange={event => change({ instrucciones_acceso: event.target.value })}
          />
        </Field>
        <CheckboxField
          label="Cliente activo"
          checked={fields.activo}
          onCheckedChange={activo => change({ activo })}
        />
      </FormCard>
    </AppLayout>
  )
}
