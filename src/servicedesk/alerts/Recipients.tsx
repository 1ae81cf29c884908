/*
 * Manages the list of mail recipients, with a small form to add one and a button on each row to
 * remove it. After a recorded request the list is replaced by the one in the reply, so what is
 * shown follows the server and not a local guess. Adding and removing share one busy flag, which
 * holds back the buttons of both.
 */
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { AlertRecipient } from '@/servicedesk/model/alerts'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { writeJson } from '@/shell/forms/write'
import { Badge } from '@/ui/Badge'
import { Button, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect } from '@/ui/Field'

/**
 * An entry can be a bare address or a record with its type. Code that reads an entry has to tell
 * the two apart first, as the rows below do.
 */
type Known = AlertRecipient | string
/**
 * `emails` is the whole list after the change, not just the entry concerned, which is why it can
 * replace the state outright.
 */
type Reply = { success: boolean; emails: Known[]; message?: string }

/**
 * The value 'cc' is also what the rows test for to label somebody as a copy.
 */
const KINDS = [
  { value: 'to', label: 'Principal' },
  { value: 'cc', label: 'Copia' },
]

/** Who gets the mails: each change is stored at once. */
export function Recipients({ stored }: { stored: Known[] }) {
  // `stored` is read on the first render only. A later change of the prop does not reach the list,
  // which from then on comes from the replies.
  const [recipients, setRecipients] = useState(stored)
  const form = useWriteForm({ email: '', tipo: 'to' }, { of: 'destinatario' })
  const { email, tipo } = form.fields
  const { busy, run } = useBusy<void>()

  // Checks the address, sends it and takes over the returned list. A complaint about the address
  // ends the call before `run`, so no request is made.
  const add = () => {
    // Just a first sieve for slips: 'ana' is stopped here, while 'ana@' goes through and is left
    // to the server.
    if (!email.includes('@')) return form.complain('Por favor ingresa un email válido')
    return run(async () => {
      const url = route('qpl.acciones.agregar-email')
      const outcome = await form.sendJson<Reply>('POST', url, {
        success: 'Email agregado',
        failed: 'Error al agregar email',
      })
      // Only a recorded outcome goes on to use the reply. In other cases the list stays and the
      // typed address is kept for another try.
      if (outcome.kind !== 'recorded') return
      setRecipients(outcome.data.emails)
      // Empties the address but keeps the chosen type, so several copies can be added in a row
      // without choosing it again.
      form.reset({ email: '', tipo })
    })
  }
  const remove = (address: string) =>
    run(async () => {
      // Goes through `writeJson` and not through the form, so an address half typed in the form is
      // not sent or cleared by a removal.
      const outcome = await writeJson<Reply>(
        'DELETE',
        route('qpl.acciones.eliminar-email'),
        { email: address },
        { success: 'Email eliminado', failed: 'Error al eliminar email' },
      )
      if (outcome.kind === 'recorded') setRecipients(outcome.data.emails)
    })

  return (
    <Card title="Destinatarios" className="flex flex-col gap-4">
      <form
        noValidate
        className="grid gap-3 phone:grid-cols-[minmax(0,1fr)_8rem_auto] phone:items-end"
        onSubmit={event => {
          event.preventDefault()
          void add()
        }}
      >
        <Field label="Correo" error={form.errors.email}>
          <Input
            type="email"
            placeholder="nombre@empresa.cl"
            value={email}
            onChange={event => form.change({ email: event.target.value })}
          />
        </Field>
        <Field label="Tipo">
          <NativeSelect
            value={tipo}
            options={KINDS}
            onChange={event => form.change({ tipo: event.target.value })}
          />
        </Field>
        <SubmitButton busy={busy} busyText="Agregar">
          Agregar
        </SubmitButton>
      </form>
      {recipients.length === 0 ? (
        <p className="text-muted-foreground">Nadie recibe las alertas todavía.</p>
      ) : (
        <ul className="flex flex-col divide-y divide-border">
          {recipients.map(recipient => {
            // The address also serves as the row key and as what is sent on removal, so it has to
            // be unique within the list.
            const address = typeof recipient === 'string' ? recipient : recipient.email
            // A bare string has no type and so counts as principal; only a record with 'cc' is
            // shown as a copy.
            const isCopy = typeof recipient !== 'string' && recipient.tipo === 'cc'
            return (
              <li key={address} className="flex items-center gap-3 py-1.5">
                <span className="min-w-0 flex-1 truncate">{address}</span>
                <Badge tone={isCopy ? 'neutral' : 'primary'}>{isCopy ? 'Copia' : 'Principal'}</Badge>
                <Button
                  variant="ghost"
                  size="icon"
                  disabled={busy}
                  aria-label={`Eliminar ${address}`}
                  onClick={() => void remove(address)}
                >
                  <Trash2 />
                </Button>
              </li>
            )
          })}
        </ul>
      )}
    </Card>
  )
}
