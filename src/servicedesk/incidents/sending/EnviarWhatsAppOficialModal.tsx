/*
 * Lets the user send a template to chosen contacts of one incident and deals with the result
 * person by person. useContacts gathers the contacts with their counters while the dialog is open,
 * and the ticks are kept as contact ids. The answer to a send goes through tell, which closes the
 * dialog when all went well. If some or all failed, the dialog stays open with the reasons, the
 * counters are fetched again, and after a partial success only those who failed stay ticked.
 */
import { router } from '@inertiajs/react'
import { useEffect, useState } from 'react'
import { counted } from '@/lib/format'
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'
import { ContactChoice } from '@/servicedesk/incidents/sending/ContactChoice'
import { LoadFailure } from '@/servicedesk/incidents/sending/LoadFailure'
import { TemplateStep } from '@/servicedesk/incidents/sending/TemplateStep'
import {
  contactsOf,
  failedContacts,
  type SendDetail,
  type TemplateContact,
  withCounters,
} from '@/servicedesk/incidents/sending/templateContacts'
import { newFilling } from '@/shell/forms/keyOfTries'
import { useBusy } from '@/shell/forms/useBusy'
import { complaintOf, writeJson } from '@/shell/forms/write'
import { useTemplateChoice } from '@/shell/templates/useTemplateChoice'
import { Alert } from '@/ui/Alert'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { PlaceholderRows } from '@/ui/PlaceholderRows'
import { appToast } from '@/ui/toast'

type EnviarWhatsAppOficialModalProps = {
  isOpen: boolean
  onClose: () => void
  incidente: IncidentRow
  /** Some message went out. */
  onSuccess?: () => void
}

/**
 * Counters that are absent are read as 0 and absent details as an empty list, so a reply without
 * any of them ends as a failure.
 */
type Reply = { exitosos?: number; fallidos?: number; detalles?: SendDetail[] }

/** An approved template for the people of one incident, sent at once. */
export function EnviarWhatsAppOficialModal({
  isOpen,
  onClose,
  incidente,
  onSuccess,
}: EnviarWhatsAppOficialModalProps) {
  const choice = useTemplateChoice(isOpen)
  const { contacts, recount } = useContacts(isOpen, incidente)
  const [chosen, setChosen] = useState<number[]>([])
  const [error, setError] = useState('')
  const [filling, setFilling] = useState(newFilling)
  const { busy, run } = useBusy<void>()
  const [wasOpen, setWasOpen] = useState(isOpen)
  // Runs on opening and on closing alike, during render, so the old ticks and error are gone
  // before the next paint.
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen)
    setFilling(newFilling)
    setChosen([])
    setError('')
  }

  const toggle = (id: number) =>
    setChosen(chosen.includes(id) ? chosen.filter(other => other !== id) : [...chosen, id])

  const send = async () => {
    const { template, number, numbers } = choice
    if (!template) return setError('Selecciona un template')
    if (!chosen.length) return setError('Selecciona al menos un contacto')
    // Asked for only when there is something to decide: with a single number or none, the send
    // goes ahead without one picked.
    if (!number && numbers.length > 1) return setError('Selecciona un número de WhatsApp')
    setError('')
    const outcome = await writeJson<Reply>(
      'POST',
      route('qpl.incidentes.whatsapp-oficial.enviar-template', incidente.id),
      {
        template_name: template.name,
        language_code: template.language,
        contactos: chosen,
        phone_number_id: number,
      },
      { failed: 'Error al enviar el template', filling },
    )
    if (outcome.kind === 'recorded') tell(outcome.data)
    else setError(complaintOf(outcome))
  }

  // Works with the ticks and contacts of the render in which the send began, which are the ones
  // the reply speaks about.
  const tell = ({ exitosos = 0, fallidos = 0, detalles = [] }: Reply) => {
    const failed = detalles.filter(({ estado }) => estado === 'fallido')
    const reasons = failed.map(({ contacto, error: reason }) => `${contacto}: ${reason}`)
    const complaint = reasons.length ? ['Errores:', ...reasons].join('\n') : ''
    // The ticks are left alone, so the same people can be tried again. The toast names the first
    // reason only, while the alert lists them all.
    if (!exitosos) {
      appToast.error(
        failed[0]?.error ? `❌ Error: ${failed[0].error}` : '❌ No se pudo enviar ningún mensaje',
      )
      setError(complaint || `No se pudo enviar ningún mensaje. ${counted(fallidos, 'fallido')}.`)
      recount()
      return
    }
    // Also reached after a partial success, and ahead of onClose when everything went out.
    onSuccess?.()
    router.reload({ only: ['incidentes'] })
    if (!fallidos) {
      appToast.success(`✅ ${counted(exitosos, 'mensaje enviado', 'mensajes enviados')} exitosamente`)
      return onClose()
    }
    appToast.info(`✅ ${counted(exitosos, 'enviado')} | ⚠️ ${counted(fallidos, 'fallido')}`)
    setError(complaint)
    // Whoever has the message gets it once: only the others stay chosen.
    const sent = chosen.flatMap(id => contacts?.find(contact => contact.id === id) ?? [])
    // The order of sent follows chosen, because failedContacts first compares the details with it
    // place by place. With [7, 9, 4] ticked, names that agree and only the second detail
    // "fallido", [9] stays ticked.
    setChosen(failedContacts(sent, detalles).map(({ id }) => id))
    recount()
  }

  return (
    <Dialog
      open={isOpen}
      onOpenChange={open => open || busy || onClose()}
      title="Enviar WhatsApp"
      description={`Incidente ${incidente.incidente}`}
      className="max-w-4xl"
      footer={
        <>
          <Button variant="outline" onClick={onClose} disabled={busy}>
            Cancelar
          </Button>
          <SubmitButton type="button" busy={busy} busyText="Enviando..." onClick={() => run(send)}>
            Enviar
          </SubmitButton>
        </>
      }
    >
      <div className="flex flex-col gap-4">
        {choice.failed && <LoadFailure onRetry={choice.reload} />}
        {error && (
          <Alert tone="error">
            <span className="whitespace-pre-line">{error}</span>
          </Alert>
        )}
        <div className="grid phone:grid-cols-2 gap-x-6 gap-y-4">
          <TemplateStep choice={choice} />
          <fieldset className="min-w-0">
            <legend className="mb-1.5 font-medium text-muted-foreground text-sm">Contactos</legend>
            {!contacts && <PlaceholderRows />}
            {contacts?.length === 0 && (
              <p className="text-muted-foreground">Este incidente no tiene contactos con celular</p>
            )}
            <div className="divide-y divide-border rounded-md border border-border empty:hidden">
              {contacts?.map(contact => (
                <ContactChoice
                  key={contact.id}
                  contacto={contact}
                  isChosen={chosen.includes(contact.id)}
                  onToggle={() => toggle(contact.id)}
                />
              ))}
            </div>
          </fieldset>
        </div>
      </div>
    </Dialog>
  )
}

/** The people with their counters, asked anew at each opening. */
function useContacts(isOpen: boolean, incidente: IncidentRow) {
  // The id is kept beside the contacts so that an answer for another incident isn't handed out;
  // until the right one arrives, contacts is undefined and the dialog draws placeholders.
  const [answer, setAnswer] = useState<{ id: number; contacts: TemplateContact[] }>()
  const [counts, setCounts] = useState(0)
  const { id } = incidente
  // contactsOf builds a new array at each render, which as a dependency would restart the effect
  // every time. A string is compared by its content, so only a real change in the people loads
  // again.
  const people = JSON.stringify(contactsOf(incidente))

  useEffect(() => {
    if (!isOpen) return
    const asking = new AbortController()
    const load = async () => {
      const contacts = await withCounters(id, JSON.parse(people), asking.signal)
      // An aborted call doesn't reject here, since withCounters turns failures into empty
      // counters. Without this check, an outdated load would overwrite the answer with them.
      if (!asking.signal.aborted) setAnswer({ id, contacts })
    }
    void load()
    return () => asking.abort()
  }, [isOpen, id, people, counts])

  return {
    contacts: answer?.id === id ? answer.contacts : undefined,
    // Changing the count restarts the effect. The previous contacts stay on screen until the new
    // counters are in.
    recount: () => setCounts(count => count + 1),
  }
}
