/*
 * Offers a side sheet in which an agent plans a task for the customer of a conversation. The
 * fields live in useWriteForm; a submit first checks the required ones here, then posts the filled
 * ones along with the contact and company that the conversation is tied to. Messages from this
 * check and refusals from the server are merged into one set of errors, shown at the fields. The
 * sheet closes itself only once the task is recorded.
 */
import { type FormEvent, useId, useState } from 'react'
import { today } from '@/lib/format'
import { fullName } from '@/lib/people'
import { useUser } from '@/lib/useUser'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button, SubmitButton } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { Sheet } from '@/ui/Sheet'

/**
 * The order of the keys is the order in the menu.
 */
const KINDS = Object.entries({
  llamada: 'Llamada',
  reunion: 'Reunión',
  email: 'Email',
  seguimiento: 'Seguimiento',
  presentacion: 'Presentación',
  demo: 'Demo/Prueba',
  negociacion: 'Negociación',
  cierre: 'Cierre de venta',
  post_venta: 'Post-venta',
  administrativo: 'Administrativo',
  otro: 'Otro',
}).map(([value, label]) => ({ value, label }))

const PRIORITIES = [
  { value: 'baja', label: 'Baja' },
  { value: 'media', label: 'Media' },
  { value: 'alta', label: 'Alta' },
]

/**
 * A function rather than a constant, so that today() is read when a form begins and not once when
 * the module loads; a tab left open overnight would otherwise offer yesterday.
 */
const empty = () => ({
  titulo: '',
  tipo_tarea: 'seguimiento',
  prioridad: 'media',
  fecha_inicio: today(),
  fecha_fin: '',
  hora_inicio: '',
  hora_fin: '',
  descripcion: '',
  sincronizar_google: false,
})
type Fields = ReturnType<typeof empty>

type AgendarTareaChatProps = { conversation: InboxConversation; onClose: () => void }

/** Plans something for whoever writes, without leaving the chat. */
export function AgendarTareaChat({ conversation, onClose }: AgendarTareaChatProps) {
  // The submit button sits in the sheet's footer, outside the form element, and reaches it through
  // this id.
  const form = useId()
  const { fields, errors: refused, change, sendJson, busy } = useWriteForm(empty, { of: conversation.id })
  const [missing, setMissing] = useState<Missing>({})
  // The order matters: missing goes last, and a key that it holds as undefined hides the server's
  // refusal of that field as well.
  const errors = { ...refused, ...missing }
  const isLinked = useUser()?.google_linked
  const name = customerName(conversation)

  const save = async (event: FormEvent) => {
    event.preventDefault()
    // React events bubble up the component tree, even out of a portal, so a form further up would
    // take this submit for its own.
    event.stopPropagation()
    const found = missingIn(fields)
    // Replaces the whole record, which also drops the undefined keys left by editing, so new
    // refusals can show again.
    setMissing(found)
    if (Object.keys(found).length > 0) return
    // With only the title "Llamar" typed, the body holds titulo, tipo_tarea, prioridad,
    // fecha_inicio and the two ids. The ids are sent even when null, since they are added after
    // the empty values were filtered out.
    const outcome = await sendJson('POST', '/crm/tareas/quick', {
      body: {
        ...filled(fields),
        crm_contacto_id: conversation.crm_contacto_id ?? null,
        crm_empresa_id: conversation.crm_empresa_id ?? null,
      },
      success: 'Tarea agendada exitosamente',
      failed: 'Error al crear la tarea',
    })
    // After any other outcome the sheet stays open, with what was typed still in it.
    if (outcome.kind === 'recorded') onClose()
  }
  // Value and handler for one text-like field. The checkbox is left out because it holds a boolean
  // and reports it without an event.
  const control = (field: Exclude<keyof Fields, 'sincronizar_google'>) => ({
    value: fields[field],
    onChange: (event: { target: { value: string } }) => {
      change({ [field]: event.target.value })
      // Editing a field takes its message away at once, whether it came from here or from the
      // server; see the merge above.
      setMissing(now => ({ ...now, [field]: undefined }))
    },
  })
  // The sheet ignores attempts to dismiss it while a request is running. The form has noValidate
  // so that the browser doesn't stop the submit before missingIn can give its own messages.
  return (
    <Sheet
      open
      onOpenChange={open => open || busy || onClose()}
      side="right"
      title="Agendar Tarea"
      description={name && `Contacto: ${name}`}
      footer={
        <>
          <Button variant="outline" disabled={busy} onClick={onClose}>
            Cancelar
          </Button>
          <SubmitButton form={form} busy={busy}>
            Agendar
          </SubmitButton>
        </>
      }
    >
      <form id={form} noValidate onSubmit={save} className="grid grid-cols-2 gap-4">
        <Field label="Título" required error={errors.titulo} className="col-span-2">
          <Input placeholder="Ej: Llamar a cliente por seguimiento" {...control('titulo')} />
        </Field>
        <Field label="Tipo" required error={errors.tipo_tarea}>
          <NativeSelect options={KINDS} {...control('tipo_tarea')} />
        </Field>
        <Field label="Prioridad" error={errors.prioridad}>
          <NativeSelect options={PRIORITIES} {...control('prioridad')} />
        </Field>
        <Field label="Fecha inicio" required error={errors.fecha_inicio}>
          <Input type="date" {...control('fecha_inicio')} />
        </Field>
        <Field label="Fecha fin" error={errors.fecha_fin}>
          <Input type="date" min={fields.fecha_inicio} {...control('fecha_fin')} />
        </Field>
        <Field label="Hora inicio" error={errors.hora_inicio}>
          <Input type="time" {...control('hora_inicio')} />
        </Field>
        <Field label="Hora fin" error={errors.hora_fin}>
          <Input type="time" {...control('hora_fin')} />
        </Field>
        <Field label="Descripción" error={errors.descripcion} className="col-span-2">
          <Textarea placeholder="Notas adicionales sobre la tarea..." {...control('descripcion')} />
        </Field>
        {isLinked && (
          <div className="col-span-2">
            <CheckboxField
              label="Sincronizar con Google Calendar"
              checked={fields.sincronizar_google}
              onCheckedChange={sincronizar_google => change({ sincronizar_google })}
            />
          </div>
        )}
      </form>
    </Sheet>
  )
}

type Missing = { [Field in keyof Fields]?: string }

/**
 * Spreading false adds no key, so the number of keys is the number of problems. A title of two
 * spaces with the other two set gives just { titulo: … }, one key, and save stops there.
 */
const missingIn = ({ titulo, fecha_inicio, tipo_tarea }: Fields): Missing => ({
  ...(!titulo.trim() && { titulo: 'El título es obligatorio' }),
  ...(!fecha_inicio && { fecha_inicio: 'La fecha es obligatoria' }),
  ...(!tipo_tarea && { tipo_tarea: 'Selecciona un tipo' }),
})

/** What is empty or off isn't sent. */
const filled = (fields: Fields) => ({
  ...Object.fromEntries(Object.entries(fields).filter(([, value]) => value)),
  titulo: fields.titulo,
})

/**
 * The first name that isn't empty wins: the tied CRM contact, the conversation's contact name, the
 * profile name, then the phone number.
 */
function customerName({ crm_contacto, nombre_contacto, profile_name, telefono }: InboxConversation) {
  return (crm_contacto && fullName(crm_contacto)) || nombre_contacto || profile_name || telefono
}
