/*
 * Collects one to five contacts and sends them as a single message. What is typed lives in a kept
 * input under the key of the conversation, not in the state of the dialog, so closing the dialog
 * doesn't clear it. Each edit, addition or removal writes a whole new list there, and the dialog
 * draws itself from that list. On submit the entries are checked first, then turned into cards by
 * `cardOf`, and the kept list is emptied once the message is recorded.
 */
import { Plus, Trash2 } from 'lucide-react'
import { chatKey } from '@/messaging/model/officialInbox'
import {
  type ContactEntry,
  cardOf,
  EMPTY_CONTACT,
} from '@/messaging/officialInbox/composer/sends/contactCards'
import type { ToolProps } from '@/messaging/officialInbox/composer/tools'
import { useSending } from '@/messaging/officialInbox/composer/useSending'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { FormDialog } from '@/shell/forms/FormDialog'
import { Button } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'
import { toast } from '@/ui/toast'

/**
 * The warning in `add` and the hint under the form spell out the 5, so they have to change
 * together with this number.
 */
const MOST = 5

/**
 * One row for each input, in the order on screen. The first part must be a key of `EMPTY_CONTACT`,
 * since it is used both to read and to write the entry.
 */
const FIELDS: [field: keyof typeof EMPTY_CONTACT, label: string, placeholder: string, type?: string][] = [
  ['nombre', 'Nombre', 'Camila'],
  ['apellido', 'Apellido', 'Rojas'],
  ['telefono', 'Teléfono', '+56 9 1234 5678', 'tel'],
  ['email', 'Email', 'camila@ejemplo.cl', 'email'],
  ['empresa', 'Empresa', 'Empresa S.A.'],
  ['cargo', 'Cargo', 'Gerente'],
]

/**
 * The random fraction keeps two entries made in the same millisecond apart. The id serves as React
 * key and finds the entry to edit or remove; `cardOf` leaves it out of what is sent.
 */
const newEntry = (): ContactEntry => ({ id: Date.now() + Math.random(), ...EMPTY_CONTACT })

const NONE: ContactEntry[] = []
const typedCards = keptInput('contactos', NONE)
/** There is always one to fill in. */
const FIRST = [{ id: 0, ...EMPTY_CONTACT }]

/** What is missing first, in the order of the fields. */
const complaintOf = (entries: ContactEntry[]): string | undefined => {
  // A name of blanks counts as missing, and a phone needs at least one digit: "+56 9" passes,
  // "abc" doesn't.
  const entry = entries.find(({ nombre, telefono }) => !nombre.trim() || !/\d/.test(telefono))
  if (!entry) return undefined
  // The entry failed at least one of the two tests, so if its name is there, the phone must be
  // what is missing. An entry with neither gets the complaint about the name.
  return entry.nombre.trim()
    ? 'El teléfono es obligatorio para cada contacto'
    : 'El nombre es obligatorio para cada contacto'
}

export function ContactosModal(props: ToolProps) {
  const key = chatKey(props.conversation)
  const typed = useKeptInput(typedCards, key)
  // With nothing kept, the constant entry with id 0 is shown. The first keystroke stores that
  // entry under the same id, so React keeps its inputs and the focus stays where it is.
  const entries = typed.length ? typed : FIRST
  const setEntries = (entries: ContactEntry[]) => typedCards.change(key, entries)
  const { send, busy, complain } = useSending({
    ...props,
    // `useSending` calls this after a recorded message. The dialog's own `onClose` below is the
    // plain one from the props, so cancelling keeps the contacts for the next time.
    onClose: () => {
      setEntries(NONE)
      props.onClose()
    },
  })
  const count = entries.length

  // `entries` may still be the constant first entry. Adding then stores it together with the new
  // one, so the list goes from one to two.
  const add = () => {
    if (count >= MOST) toast.warning('Máximo 5 contactos por envío')
    else setEntries([...entries, newEntry()])
  }
  // The delete button is drawn from two contacts on; this guard holds the same rule for the list
  // itself.
  const remove = (id: number) => {
    if (count === 1) toast.warning('Debe haber al menos un contacto')
    else setEntries(entries.filter(entry => entry.id !== id))
  }
  // Cards are made after the check, so each phone has a digit left when `cardOf` strips the rest.
  // The filling comes from the kept input because the typed contacts can outlive this dialog, and
  // with it the filling `useSending` makes for itself.
  const submit = () => {
    const complaint = complaintOf(entries)
    if (complaint) return complain(complaint)
    void send(route('whatsapp.chat-oficial.enviar-contactos'), {
      body: { conversacion_id: props.conversation.id, contactos: entries.map(cardOf) },
      success: count > 1 ? `${count} contactos enviados` : 'Contacto enviado correctamente',
      failed: 'Error al enviar contactos',
      filling: typedCards.filling(key),
    })
  }
  // An edit replaces the entry with the same id and passes the others on unchanged. The visible
  // heading is hidden from screen readers with a single contact, where the legend says the same;
  // from two on it holds the delete button and has to be reachable.
  return (
    <FormDialog
      open
      onClose={props.onClose}
      title={count > 1 ? 'Enviar Contactos' : 'Enviar Contacto'}
      submitText={count > 1 ? `Enviar ${count} Contactos` : 'Enviar Contacto'}
      busyText="Enviando..."
      busy={busy}
      onSubmit={submit}
    >
      {entries.map((entry, place) => (
        <fieldset key={entry.id} className="rounded-md border border-border p-3">
          <legend className="sr-only">Contacto {place + 1}</legend>
          <div
            className="mb-2 flex min-h-8 items-center justify-between font-medium"
            aria-hidden={count === 1}
          >
            Contacto {place + 1}
            {count > 1 && (
              <Button
                variant="ghost"
                size="icon"
                aria-label={`Eliminar contacto ${place + 1}`}
                title="Eliminar contacto"
                onClick={() => remove(entry.id)}
              >
                <Trash2 />
              </Button>
            )}
          </div>
          <div className="grid gap-3 phone:grid-cols-2">
            {FIELDS.map(([field, label, placeholder, type]) => (
              <Field key={field} label={label} required={field === 'nombre' || field === 'telefono'}>
                <Input
                  type={type}
                  maxLength={255}
                  placeholder={placeholder}
                  value={entry[field]}
                  onChange={({ target }) =>
                    setEntries(
                      entries.map(one => (one.id === entry.id ? { ...one, [field]: target.value } : one)),
                    )
                  }
                />
              </Field>
            ))}
          </div>
        </fieldset>
      ))}
      {count < MOST && (
        <Button variant="outline" onClick={add}>
          <Plus /> Agregar otro contacto
        </Button>
      )}
      <p className="text-muted-foreground text-xs">
        Los campos con * son obligatorios. Puedes enviar hasta 5 contactos en un solo mensaje.
      </p>
    </FormDialog>
  )
}
