/*
 * Shows a customer's company and lets him edit its contact data in place, while the fiscal data
 * stays read-only. One list of field names feeds both the form's starting values and the types,
 * and one helper draws each editable field as text or as input. Saving sends the form with PUT and
 * leaves edit mode only when the write is done; cancelling puts the stored values back.
 */
import { Head } from '@inertiajs/react'
import { Pencil } from 'lucide-react'
import { useState } from 'react'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PortalBuildingIcon } from '@/shell/portal/icons'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input } from '@/ui/Field'

/**
 * Each prefix is joined with a field name to make a property of the company, as in
 * 'contacto_admin_nombre'. A changed prefix changes the names that are read and sent.
 */
const PERSONS = [
  { prefix: 'contacto_admin', title: 'Contacto Administrativo' },
  { prefix: 'contacto_comercial', title: 'Contacto Comercial' },
  { prefix: 'contacto_tecnico', title: 'Contacto Técnico' },
] as const
const PERSON_FIELDS = ['nombre', 'apellido', 'email', 'telefono'] as const

/**
 * Twelve names, from three prefixes and four fields, so a mistyped combination fails to compile.
 */
type PersonField = `${(typeof PERSONS)[number]['prefix']}_${(typeof PERSON_FIELDS)[number]}`
type EditedField = 'telefono' | 'email' | 'sitio_web' | 'direccion' | PersonField

/**
 * The 16 names the form holds: four of the company itself and four for each of the three persons.
 * A new editable field must be listed here too, or the form starts without a value for it.
 */
const EDITED: readonly EditedField[] = [
  'telefono',
  'email',
  'sitio_web',
  'direccion',
  ...PERSONS.flatMap(({ prefix }) => PERSON_FIELDS.map(field => `${prefix}_${field}` as const)),
]

/**
 * Pairs of label and property, in the order shown. The literal types matter, as ReadField takes
 * the property names from here.
 */
const FISCAL = [
  ['Nombre Empresa', 'nombre_empresa'],
  ['RUT', 'rut'],
  ['Razón Social', 'razon_social'],
  ['Giro', 'giro'],
  ['Industria', 'industria'],
  ['Condición IVA', 'condicion_iva'],
  ['Moneda Preferida', 'moneda_preferida'],
  ['Método de Pago', 'metodo_pago'],
] as const

/**
 * These names are only displayed. They are not in EDITED, so they never become part of the form's
 * starting values.
 */
type ReadField = (typeof FISCAL)[number][1] | 'comuna' | 'ciudad_texto' | 'contacto_facturacion'
type PortalCompany = Partial<Record<ReadField | EditedField, string | null>>
type MiEmpresaProps = { empresa?: PortalCompany | null; sinEmpresa?: boolean }

/**
 * Company is a component of its own so that its state and form start only once there is a company
 * to fill them from.
 */
export default function MiEmpresa({ empresa, sinEmpresa }: MiEmpresaProps) {
  return (
    <>
      <Head title="Mi Empresa - Portal de Clientes" />
      {sinEmpresa || !empresa ? (
        <div className="flex flex-col items-center gap-4 py-16 text-center text-muted-foreground">
          <PortalBuildingIcon className="size-14 opacity-30" aria-hidden />
          <p>Tu cuenta aún no está vinculada a una empresa.</p>
        </div>
      ) : (
        <Company company={empresa} />
      )}
    </>
  )
}
MiEmpresa.layout = SoporteClienteLayout

/**
 * An empty string shows the dash as well, not just null or undefined.
 */
const ReadOnlyField = ({ label, value }: { label: string; value?: string | null }) => (
  <div>
    <p className="text-muted-foreground text-xs">{label}</p>
    <p className="wrap-anywhere">{value || '-'}</p>
  </div>
)

/**
 * Switches the whole page between reading and editing with one flag, so all contact fields change
 * together.
 */
function Company({ company }: { company: PortalCompany }) {
  // Only the customer's own choice is kept here. A draft opens the inputs as well, so setting this
  // to false does not end editing while form.draft is still there.
  const [isChosen, setEditing] = useState(false)
  // Builds the starting values from the current company, with null or missing turned into an empty
  // string because the inputs need strings. It is a function so that cancelling can work the
  // values out again from the props of that moment.
  const stored = () =>
    Object.fromEntries(EDITED.map(name => [name, company[name] ?? ''])) as Record<EditedField, string>
  const form = useWriteForm(stored, { isEdit: true })
  // What an earlier visit left is there to be gone on with.
  const editing = isChosen || form.draft !== undefined

  // Called as a plain function, not used as a component: a component defined in here would be a
  // new type on each render, and React would remount the input and lose the focus after every
  // keystroke. While reading, it shows the company's value, not the form's.
  const field = (label: string, name: EditedField, type: 'text' | 'email' | 'url' = 'text') =>
    editing ? (
      <Field label={label} error={form.errors[name]}>
        <Input
          type={type}
          value={form.fields[name]}
          onChange={event => form.change({ [name]: event.target.value })}
        />
      </Field>
    ) : (
      <ReadOnlyField label={label} value={company[name]} />
    )

  // The page stays in edit mode when the outcome isn't done, so the typed values and the messages
  // under the fields remain in view.
  const save = async () => {
    const outcome = await form.send('PUT', route('soporte.cliente.empresa.update'), {
      queuedAs: { title: 'Datos de contacto de tu empresa', href: route('soporte.cliente.empresa.index') },
    })
    if (isDone(outcome)) setEditing(false)
  }

  // Both buttons are disabled while the form is busy, so a save can't be sent twice or cancelled
  // halfway from here.
  return (
    <>
      <header className="flex flex-wrap items-center justify-between gap-3">
        <h1 className="font-semibold text-xl">Mi Empresa</h1>
        {editing ? (
          <div className="flex gap-2">
            <Button
              variant="outline"
              disabled={form.busy}
              onClick={() => {
                // Puts the stored values back before the inputs close; otherwise the abandoned
                // text could turn up at the next edit.
                form.reset(stored)
                setEditing(false)
              }}
            >
              Cancelar
            </Button>
            <Button disabled={form.busy} onClick={save}>
              {form.busy ? 'Guardando...' : 'Guardar Cambios'}
            </Button>
          </div>
        ) : (
          <Button variant="outline" onClick={() => setEditing(true)}>
            <Pencil aria-hidden />
            Editar Datos de Contacto
          </Button>
        )}
      </header>
      {form.draft && <DraftNotice {...form.draft} />}
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <Card title="Información Fiscal">
          <p className="mb-4 text-muted-foreground">
            Estos datos solo pueden ser modificados por el equipo interno.
          </p>
          <div className="grid gap-4 sm:grid-cols-2">
            {FISCAL.map(([label, name]) => (
              <ReadOnlyField key={name} label={label} value={company[name]} />
            ))}
          </div>
        </Card>
        <Card title="Datos de Contacto">
          <p className="mb-4 text-muted-foreground">
            {editing
              ? 'Modifica los campos que necesites y guarda los cambios.'
              : 'Haz clic en "Editar" para actualizar estos datos.'}
          </p>
          <div className="grid gap-4 sm:grid-cols-2">
            {field('Teléfono', 'telefono')}
            {field('Email', 'email', 'email')}
            {field('Sitio Web', 'sitio_web', 'url')}
            {field('Dirección', 'direccion')}
            <ReadOnlyField label="Comuna" value={company.comuna} />
            <ReadOnlyField label="Ciudad" value={company.ciudad_texto} />
          </div>
        </Card>
        {PERSONS.map(({ prefix, title }) => (
          <Card key={prefix} title={title}>
            <div className="grid grid-cols-2 gap-4 [&>:nth-child(n+3)]:col-span-2">
              {field('Nombre', `${prefix}_nombre`)}
              {field('Apellido', `${prefix}_apellido`)}
              {field('Email', `${prefix}_email`, 'email')}
              {field('Teléfono', `${prefix}_telefono`)}
            </div>
          </Card>
        ))}
        <Card title="Contacto Facturación">
          <p className="mb-4 text-muted-foreground">Gestionado por el equipo interno.</p>
          <ReadOnlyField label="Contacto" value={company.contacto_facturacion} />
        </Card>
      </div>
    </>
  )
}
