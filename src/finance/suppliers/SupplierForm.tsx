/*
 * Draws the form of a supplier and writes it to the server, with POST for a new one and PUT for an
 * existing one. Whether proveedor is given decides this, and with it the titles, the button's
 * words, the way back and the placeholders. useWriteForm holds the values, which begin as fieldsOf
 * gives them; the inputs report edits through change and find their errors under the same field
 * name. Sending goes through submit, which does nothing while there is no connection.
 */
import { Head } from '@inertiajs/react'
import { Building2, Globe, type LucideIcon, MapPin } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { Proveedor } from '@/finance/model/suppliers'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import type { Country } from '@/shell/places/geography'
import { LocationSelector } from '@/shell/places/LocationSelector'
import { Card } from '@/ui/Card'
import { CheckboxField } from '@/ui/Checkbox'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { Field, Input, Textarea } from '@/ui/Field'

/**
 * Missing texts become '', so the inputs are controlled from the first render on. The place ids
 * keep null for nothing chosen. A new supplier begins as active, and since ?? replaces only null
 * and undefined, a stored false stays false.
 */
const fieldsOf = (supplier?: Proveedor) => ({
  razon_social: supplier?.razon_social ?? '',
  nombre_fantasia: supplier?.nombre_fantasia ?? '',
  rut: supplier?.rut ?? '',
  giro: supplier?.giro ?? '',
  activo: supplier?.activo ?? true,
  nombre_contacto: supplier?.nombre_contacto ?? '',
  email: supplier?.email ?? '',
  telefono: supplier?.telefono ?? '',
  sitio_web: supplier?.sitio_web ?? '',
  direccion: supplier?.direccion ?? '',
  id_pais: supplier?.id_pais ?? null,
  id_region: supplier?.id_region ?? null,
  id_ciudad: supplier?.id_ciudad ?? null,
  notas: supplier?.notas ?? '',
})

const heading = (name: string, Icon: LucideIcon) => (
  <span className="flex items-center gap-2">
    <Icon className="size-4 text-muted-foreground" aria-hidden /> {name}
  </span>
)

/**
 * The fields that text can bind to an input. activo is a boolean and the id_ keys, such as
 * id_pais, hold an id or null, so they are left out. A further field that isn't text has to be
 * excluded here too.
 */
type TextField = Exclude<keyof ReturnType<typeof fieldsOf>, 'activo' | `id_${string}`>

type SupplierFormProps = { proveedor?: Proveedor; paises?: Country[] }

/** One form for both pages; only a new supplier is shown what to write. */
export function SupplierForm({ proveedor, paises: known = [] }: SupplierFormProps) {
  const { isOnline } = useOnlineStatus()
  // LocationSelector replaces this list through onPaisesUpdate, so it is state and not the prop
  // itself. useState reads known on the first render only; a later change of the prop has no
  // effect here.
  const [paises, setPaises] = useState(known)
  const form = useWriteForm(() => fieldsOf(proveedor), { isEdit: proveedor !== undefined })
  const { fields, errors, change, send, busy, waiting } = form
  // Used for both the header's back action and the cancel link: an edit leads back to the
  // supplier's own page, a new supplier to the list.
  const backHref = proveedor
    ? route('finanzas.proveedores.show', proveedor.id)
    : route('finanzas.proveedores.index')
  // Binds value, error and change to one key. It is called as a function and not used as a
  // component: a component type made anew in each render would remount its input, and the focus
  // would be lost while typing. more is spread last, so it can add or replace attributes, as the
  // email field does with its type.
  const text = (name: TextField, label: string, example?: string, more: object = {}) => (
    <Field label={label} error={errors[name]} required={name === 'razon_social'}>
      <Input
        value={fields[name]}
        placeholder={proveedor ? undefined : example}
        onChange={event => change({ [name]: event.target.value })}
        {...more}
      />
    </Field>
  )
  const section = (name: string, icon: LucideIcon, children: ReactNode) => (
    <Card title={heading(name, icon)} className="grid gap-4 phone:grid-cols-2">
      {children}
    </Card>
  )
  const submit = () => {
    // The button is disabled by the same flag; this check also covers whatever else may call
    // onSubmit.
    if (!isOnline) return
    // The outcome isn't awaited or read here: complaints about fields reach the page through
    // errors.
    void (proveedor
      ? send('PUT', route('finanzas.proveedores.update', proveedor.id))
      : send('POST', route('finanzas.proveedores.store')))
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title={proveedor ? `Editar: ${proveedor.razon_social}` : 'Nuevo Proveedor'}
          icon={<Building2 />}
          badge={<ConnectionBadge isOnline={isOnline} online="En línea" offline="Sin conexión" />}
          actions={[backAction(backHref)]}
        />
      }
    >
      <Head title={proveedor ? `Editar Proveedor: ${proveedor.razon_social}` : 'Nuevo Proveedor'} />
      <FormCard
        draft={form.draft}
        waiting={waiting}
        browserChecks
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={backHref}
            submitText={proveedor ? 'Guardar Cambios' : 'Crear Proveedor'}
            busyText="Guardando..."
            busy={busy}
            disabled={!isOnline}
          />
        }
      >
        {section(
          'Información Principal',
          Building2,
          <>
            {text('razon_social', 'Razón Social', 'Ej: Distribuidora XYZ SpA')}
            {text('nombre_fantasia', 'Nombre Fantasía', 'Nombre comercial')}
            {text('rut', 'RUT', 'Ej: 76.123.456-7')}
            {text('giro', 'Giro', 'Actividad económica')}
            {proveedor && (
              <CheckboxField
                label="Proveedor activo"
                checked={fields.activo}
                onCheckedChange={activo => change({ activo })}
              />
            )}
          </>,
        )}
        {section(
          'Información de Contacto',
          Globe,
          <>
            {text('nombre_contacto', 'Nombre Contacto', 'Persona de contacto')}
            {text('email', 'Email', 'ventas@proveedor.cl', { type: 'email' })}
            {text('telefono', 'Teléfono', '+56 9 1234 5678')}
            {text('sitio_web', 'Sitio Web', 'https://www.proveedor.cl')}
          </>,
        )}
        <Card title={heading('Dirección', MapPin)} className="flex flex-col gap-4">
          {text('direccion', 'Dirección', 'Calle, número, oficina...')}
          <LocationSelector
            paises={paises}
            idPais={fields.id_pais}
            idRegion={fields.id_region}
            idCiudad={fields.id_ciudad}
            onPaisChange={id_pais => change({ id_pais })}
            onRegionChange={id_region => change({ id_region })}
            onCiudadChange={id_ciudad => change({ id_ciudad })}
            onPaisesUpdate={setPaises}
            errors={errors}
            disabled={!isOnline}
          />
        </Card>
        <Card title="Notas adicionales">
          <Textarea
            rows={3}
            aria-label="Notas adicionales"
            value={fields.notas}
            placeholder={proveedor ? undefined : 'Notas internas sobre este proveedor...'}
            onChange={event => change({ notas: event.target.value })}
          />
          {errors.notas && (
            <p role="alert" className="text-error-ink text-xs">
              {errors.notas}
            </p>
          )}
        </Card>
      </FormCard>
    </AppLayout>
  )
}
