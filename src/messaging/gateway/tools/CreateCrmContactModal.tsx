/*
 * Loads choices and suggested values each time the dialog opens, lets the user complete a contact,
 * and posts it for the given conversation. The form's values and server errors live in the write
 * form, while missing holds the messages of the local check and choices tells whether loading has
 * ended. On success the parent receives the contact before the dialog is closed and the form
 * emptied. A failed load still opens the form, with no suggestions and fewer selects.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import type { CrmContact } from '@/crm/model/contacts'
import { call } from '@/lib/http'
import type { GatewayConversation } from '@/messaging/model/gateway'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { Loading } from '@/ui/Loading'
import { toast } from '@/ui/toast'

type CreateCrmContactModalProps = {
  conversacion: GatewayConversation
  isOpen: boolean
  onClose: () => void
  onContactoCreado: (contacto: CrmContact) => void
}

type Slugged = { id: number; slug: string; nombre: string }
type FormData = {
  nombre_prefill?: string | null
  telefono_prefill?: string | null
  empresas_crm?: { id: number; nombre: string }[]
  etapas?: Slugged[]
  tipos?: Slugged[]
}

/**
 * Each value is a string because it sits in an input or select; an empty one means nothing chosen.
 * Its keys define Fields, so a new field starts here.
 */
const START = {
  nombre: '',
  apellido: '',
  email: '',
  telefono: '',
  whatsapp: '',
  cargo: '',
  crm_empresa_id: '',
  rol_decision: 'influenciador',
  etapa: '',
  tipo_contacto: '',
  notas: '',
}
type Fields = typeof START

/**
 * Its keys must be fields of START, since submit looks each one up in the form and trims it.
 */
const REQUIRED = {
  nombre: 'El nombre es obligatorio',
  apellido: 'El apellido es obligatorio',
  email: 'El email es obligatorio',
}

const ROLES = [
  { value: 'decisor', label: 'Decisor' },
  { value: 'influenciador', label: 'Influenciador' },
  { value: 'usuario_final', label: 'Usuario final' },
  { value: 'comprador', label: 'Comprador' },
  { value: 'portero', label: 'Portero' },
]

/** Files whoever writes in the CRM. Mount anew for another conversation. */
export function CreateCrmContactModal(props: CreateCrmContactModalProps) {
  const { conversacion, isOpen, onClose, onContactoCreado } = props
  const address = `/textmebot/conversaciones/${conversacion.id}`
  const form = useWriteForm<Fields>(START, { of: conversacion.id, isShown: isOpen })
  // Kept apart from the server's errors. Where a text field has both, the local message is shown.
  const [missing, setMissing] = useState<Partial<Record<keyof Fields, string>>>({})
  const [choices, setChoices] = useState<FormData | null>(null)

  // The first word becomes the first name and the rest the surname: "Ana María Soto" gives "Ana"
  // and "María Soto", while a missing name gives two empty strings. The phone fills both number
  // fields. A form already changed is left alone, so a late answer can't overwrite typing or a
  // kept draft. As an effect event it reads the current form without making the load below run
  // again.
  const propose = useEffectEvent(({ nombre_prefill, telefono_prefill }: FormData) => {
    const [nombre = '', ...rest] = (nombre_prefill ?? '').split(' ')
    const phone = telefono_prefill ?? ''
    if (!form.changed)
      form.reset({ ...START, nombre, apellido: rest.join(' '), telefono: phone, whatsapp: phone })
  })
  // Null choices show the spinner and disable submitting until this request settles. Closing the
  // dialog or changing the address aborts it, and the aborted checks keep a late result from
  // filling the form or raising an error toast.
  useEffect(() => {
    if (!isOpen) return
    const asked = new AbortController()
    setChoices(null)
    call<FormData>('GET', `${address}/datos-formulario-crm`, { signal: asked.signal }).then(
      data => {
        if (asked.signal.aborted) return
        propose(data)
        setChoices(data)
      },
      () => {
        if (asked.signal.aborted) return
        toast.error('Error al cargar datos del formulario')
        // It can be filled in by hand.
        setChoices({})
      },
    )
    return () => asked.abort()
  }, [isOpen, address])

  // Drops only this field's local message; those of other fields stay until they are edited or the
  // form is submitted again.
  const change = (field: keyof Fields, value: string) => {
    form.change({ [field]: value })
    setMissing(({ [field]: _, ...others }) => others)
  }
  const submit = async () => {
    // Blanks count as empty, though the trimmed text is not written back. With nombre "Ana",
    // apellido " " and email "", the messages for apellido and email remain and nothing is sent.
    // When all are filled, the empty result clears earlier messages.
    const empty = Object.entries(REQUIRED).filter(([field]) => !form.fields[field as keyof Fields].trim())
    setMissing(Object.fromEntries(empty))
    if (empty.length > 0 || !choices) return
    const outcome = await form.sendJson<{ message?: string; contacto: CrmContact }>(
      'POST',
      `${address}/crear-contacto-crm`,
      { failed: 'Error al crear contacto' },
    )
    // Anything but a recorded write leaves the dialog open with its values, so the user can
    // correct them and send again.
    if (outcome.kind !== 'recorded') return
    toast.success(outcome.data.message || 'Contacto creado exitosamente')
    onContactoCreado(outcome.data.contacto)
    onClose()
    // Without this the fields just sent would still be there at the next opening.
    form.reset(START)
  }
  const text = (name: keyof Fields, label: string, placeholder: string, type = 'text') => (
    <Field label={label} error={missing[name] ?? form.errors[name]}>
      <Input
        type={type}
        placeholder={placeholder}
        value={form.fields[name]}
        onChange={event => change(name, event.target.value)}
      />
    </Field>
  )
  // Without options the whole field is left out. After a failed load, company, stage and type
  // therefore disappear, while the role stays because its list is fixed here.
  const select = (
    name: keyof Fields,
    label: string,
    options: { value: string | number; label: string }[],
    none?: string,
  ) =>
    options.length > 0 && (
      <Field label={label} error={form.errors[name]}>
        <NativeSelect
          options={options}
          placeholder={none}
          value={form.fields[name]}
          onChange={event => change(name, event.target.value)}
        />
      </Field>
    )
  // Stages and types are sent by slug, unlike companies, whose value is the id. A list absent from
  // the answer counts as empty.
  const slugs = (entries: Slugged[] = []) =>
    entries.map(({ slug, nombre }) => ({ value: slug, label: nombre }))

  return (
    <FormDialog
      open={isOpen}
      onClose={onClose}
      title="Crear Contacto CRM"
      submitText="Crear Contacto"
      busyText="Creando..."
      busy={form.busy}
      disabled={!choices}
      checksItself
      onSubmit={() => void submit()}
    >
      {choices ? (
        <>
          <div className="grid gap-4 phone:grid-cols-2">
            {text('nombre', 'Nombre *', 'Nombre')}
            {text('apellido', 'Apellido *', 'Apellido')}
          </div>
          {text('email', 'Email *', 'nombre@comercio.cl', 'email')}
          <div className="grid gap-4 phone:grid-cols-2">
            {text('telefono', 'Teléfono', '+56912345678', 'tel')}
            {text('whatsapp', 'WhatsApp', '+56912345678', 'tel')}
            {text('cargo', 'Cargo', 'Ej: Gerente Comercial')}
            {select(
              'crm_empresa_id',
              'Empresa',
              (choices.empresas_crm ?? []).map(({ id, nombre }) => ({ value: id, label: nombre })),
              'Sin empresa',
            )}
            {select('rol_decision', 'Rol de decisión', ROLES)}
            {select('etapa', 'Etapa', slugs(choices.etapas), 'Sin etapa')}
            {select('tipo_contacto', 'Tipo', slugs(choices.tipos), 'Sin tipo')}
          </div>
          <Field label="Notas" error={form.errors.notas}>
            <Textarea
              rows={3}
              placeholder="Notas adicionales..."
              value={form.fields.notas}
              onChange={event => change('notas', event.target.value)}
            />
          </Field>
        </>
      ) : (
        <Loading />
      )}
    </FormDialog>
  )
}
