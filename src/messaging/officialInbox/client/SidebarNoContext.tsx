/*
 * Stands in for the contact's profile when none was found, and offers a form to create one in the
 * CRM if that is enabled. The fields combine a suggestion from the conversation's name with what
 * was typed, which is kept outside the component under the chat's key. On submit they go to
 * onCrear together with a close function, and the caller calls it once the contact exists.
 */
import { UserRound } from 'lucide-react'
import { useState } from 'react'
import { chatKey, type InboxConversation, shownPhone } from '@/messaging/model/officialInbox'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { FormDialog } from '@/shell/forms/FormDialog'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'
import { toast } from '@/ui/toast'

type NewCrmContact = {
  /**
   * Comes from the conversation, not from the form; the form just warns when it is missing.
   */
  crm_empresa_id?: number
  nombre: string
  apellido: string
  email: string
  cargo: string
}

type SidebarNoContextProps = {
  conversacion: InboxConversation
  crmEnabled: boolean
  /** Gets what was entered, with its filling, and closes the form once it is done. */
  onCrear: (contact: NewCrmContact, close: () => void, filling?: string) => void
  /**
   * True while the caller's request runs; it makes the form busy.
   */
  creando?: boolean
}

/**
 * Partial, because it holds just the fields that somebody changed. The rest come from the
 * suggestion.
 */
type Typed = Partial<Omit<NewCrmContact, 'crm_empresa_id'>>
/**
 * Serves both as the starting value and as what close puts back.
 */
const NOTHING: Typed = {}
/** What somebody typed waits with its conversation. */
const typedContacts = keptInput('contacto nuevo', NOTHING)

/** "Ana María Soto": the first word is the name, as the CRM keeps it. */
function suggested({ nombre_contacto }: InboxConversation) {
  // Trimming comes first, or a leading space would make the first word empty. 'Ana' alone gives an
  // empty apellido, and a missing name gives empty text for both.
  const [nombre = '', ...rest] = (nombre_contacto ?? '').trim().split(/\s+/)
  return { nombre, apellido: rest.join(' '), email: '', cargo: '' }
}

/** A number that belongs to nobody the company knows. */
export function SidebarNoContext({
  conversacion,
  crmEnabled,
  onCrear,
  creando = false,
}: SidebarNoContextProps) {
  const { telefono, crm_empresa_id } = conversacion
  const key = chatKey(conversacion)
  const typed = useKeptInput(typedContacts, key)
  const [isOpen, setOpen] = useState(false)
  // Typed text must come last to win. An emptied field is kept as '' and so stays empty, where
  // otherwise the suggested name would come back while somebody is deleting it.
  const fields = { ...suggested(conversacion), ...typed }
  // Builds on typed, not on fields, so that suggestions aren't stored as if somebody had entered
  // them.
  const change = (changes: Typed) => typedContacts.change(key, { ...typed, ...changes })

  const create = () => {
    // A name of nothing but spaces counts as missing. The form stays open and onCrear isn't
    // called.
    if (!fields.nombre.trim()) return void toast.error('El nombre es obligatorio')
    // Empties the kept text before closing, so the next opening starts from the suggestion.
    // Dismissing the dialog takes another path, which closes it and keeps the text.
    const close = () => {
      typedContacts.change(key, NOTHING)
      setOpen(false)
    }
    // Without a company the key is absent from the contact, since spreading null or undefined adds
    // nothing. The filling is read at the moment of sending, so it belongs to the text that goes
    // out.
    onCrear({ ...(crm_empresa_id && { crm_empresa_id }), ...fields }, close, typedContacts.filling(key))
  }
  // Used on the card and again in the dialog, so both show the number alike.
  const phone = telefono ? shownPhone(telefono) : 'Teléfono no disponible'
  return (
    <div className="flex flex-col items-center gap-1 py-2 text-center">
      <UserRound className="size-7 text-muted-foreground/70" strokeWidth={1.5} aria-hidden />
      <p className="font-medium">No se encontró contacto registrado</p>
      <p className="text-muted-foreground tabular-nums">{phone}</p>
      {crmEnabled && (
        <Button variant="outline" className="mt-2" onClick={() => setOpen(true)}>
          Crear contacto CRM
        </Button>
      )}
      {isOpen && (
        <FormDialog
          open
          onClose={() => setOpen(false)}
          title="Crear contacto CRM"
          description={`Teléfono: ${phone}`}
          submitText="Crear contacto"
          busyText="Creando..."
          busy={creando}
          onSubmit={create}
        >
          {!crm_empresa_id && <Alert tone="warning">Se creará sin empresa asociada</Alert>}
          <Field label="Nombre" required>
            <Input
              data-first-focus
              placeholder="Nombre del contacto"
              value={fields.nombre}
              onChange={event => change({ nombre: event.target.value })}
            />
          </Field>
          <Field label="Apellido">
            <Input
              placeholder="Apellido del contacto"
              value={fields.apellido}
              onChange={event => change({ apellido: event.target.value })}
            />
          </Field>
          <Field label="Email">
            <Input
              type="email"
              placeholder="nombre@empresa.cl"
              value={fields.email}
              onChange={event => change({ email: event.target.value })}
            />
          </Field>
          <Field label="Cargo">
            <Input
              placeholder="Gerente, Vendedor, etc."
              value={fields.cargo}
              onChange={event => change({ cargo: event.target.value })}
            />
          </Field>
        </FormDialog>
      )}
    </div>
  )
}
