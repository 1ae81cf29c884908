/*
 * Lets the user pick a template and people from many incidents, then posts one request for all of
 * them. Contacts arrive through useBulkContacts, and the ticks live in one set shared by the
 * single boxes, the headers of the incidents and the button for everybody. On send the ticked
 * people are grouped by incident. A recorded answer shows its message, refreshes the incidents and
 * closes the dialog after a short wait, during which sending stays off; a failed one leaves the
 * dialog open with the complaint.
 */
import { router } from '@inertiajs/react'
import { useEffect, useRef, useState } from 'react'
import { counted, formatNumber } from '@/lib/format'
import { ContactChoice } from '@/servicedesk/incidents/sending/ContactChoice'
import { LoadFailure } from '@/servicedesk/incidents/sending/LoadFailure'
import { TemplateStep } from '@/servicedesk/incidents/sending/TemplateStep'
import type { TemplateContact } from '@/servicedesk/incidents/sending/templateContacts'
import { type IncidentContacts, useBulkContacts } from '@/servicedesk/incidents/sending/useBulkContacts'
import { isAtLimit } from '@/servicedesk/model/templateSends'
import { newFilling } from '@/shell/forms/keyOfTries'
import { useBusy } from '@/shell/forms/useBusy'
import { complaintOf, writeJson } from '@/shell/forms/write'
import type { BulkReply } from '@/shell/lists/useLeftOut'
import { useTemplateChoice } from '@/shell/templates/useTemplateChoice'
import { Alert } from '@/ui/Alert'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { PlaceholderRows } from '@/ui/PlaceholderRows'
import { useGrowingList } from '@/ui/pickers/useGrowingList'
import { appToast } from '@/ui/toast'

type Reply = BulkReply & { message?: string; total_encolados?: number }

type EnviarWhatsAppMasivoModalProps = {
  isOpen: boolean
  onClose: () => void
  incidenteIds: readonly number[]
  onSuccess?: (reply: Reply) => void
}

/** So long the result stands before the dialog closes, in ms. */
const SHOWN_FOR = 2000

/** A block is as much to draw as so many plain lines. */
const LINES_OF_BLOCK = 6

/**
 * The pair is the unit of choice: contact 3 under incidents 10 and 11 gives the keys "10 3" and
 * "11 3", ticked apart and counted as two.
 */
type Person = { incidente: IncidentContacts; contacto: TemplateContact }
/** The same person may belong to several incidents of one merchant. */
const keyOf = ({ incidente, contacto }: Person) => `${incidente.id} ${contacto.id}`

/** Whoever is at the limit is left out. */
const reachable = (incidente: IncidentContacts): Person[] =>
  (incidente.contactos ?? [])
    .filter(({ whatsapp_stats }) => !isAtLimit(whatsapp_stats))
    .map(contacto => ({ incidente, contacto }))

/** Whom "all" means. A number that somebody marked as wrong may be a stranger's: it is chosen by itself, or not at all. */
const trusted = (people: Person[]) => people.filter(({ contacto }) => contacto.validacion !== 'no_sirve')

/** An approved template for the people of many incidents. The server sends them one after the other. */
export function EnviarWhatsAppMasivoModal({
  isOpen,
  onClose,
  incidenteIds,
  onSuccess,
}: EnviarWhatsAppMasivoModalProps) {
  const choice = useTemplateChoice(isOpen)
  // The button for everybody waits for isComplete, since before that it would cover only the
  // incidents loaded so far.
  const { incidentes, isComplete, failed, reload } = useBulkContacts(isOpen, incidenteIds)
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const [error, setError] = useState('')
  // Stays the same through repeated tries within one opening and goes along with the write; it is
  // renewed when the dialog opens or closes.
  const [filling, setFilling] = useState(newFilling)
  // Besides being the text shown, a non-empty result disables the send button and turns the other
  // button's label into "Cerrar".
  const [result, setResult] = useState('')
  const { busy, run } = useBusy<void>()
  // The limit counts lines, not incidents, hence the division where the list is drawn: a limit of
  // 40 gives 40 / 6 = 6.67, which slice cuts to 6 incidents. Only the drawing is limited; choosing
  // everybody also takes in people not drawn yet.
  const { limit, restart, onScroll } = useGrowingList()
  // Handle of the pending close. It is cleared on unmount and on a close by hand, or onClose would
  // run a second time and could shut a dialog that was opened again meanwhile.
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(closing.current), [])
  const [wasOpen, setWasOpen] = useState(isOpen)
  // Setting state during render makes React start over before anything is painted, so a reopened
  // dialog doesn't flash the old choice or result. Updating wasOpen along with the rest keeps this
  // from looping.
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen)
    setFilling(newFilling)
    setChosen(new Set())
    setError('')
    setResult('')
    restart()
  }

  const choose = (people: Person[], isChosen: boolean) => {
    // A copy, because React compares by reference and would not draw again for a set changed in
    // place.
    const next = new Set(chosen)
    for (const person of people) isChosen ? next.add(keyOf(person)) : next.delete(keyOf(person))
    setChosen(next)
  }
  const everybody = incidentes.flatMap(reachable)
  const all = trusted(everybody)
  // An empty list gives false, where every() alone would say true. With A and B valid and C marked
  // no_sirve, ticking A and B is enough for true; the next toggle then removes all three, C
  // included if it was ticked.
  const hasAll = (people: Person[]) =>
    trusted(people).length > 0 && trusted(people).every(person => chosen.has(keyOf(person)))
  /** Who was chosen by himself goes with the others. */
  const toggleAll = (people: Person[]) =>
    hasAll(people) ? choose(people, false) : choose(trusted(people), true)

  const send = async () => {
    const { template, number } = choice
    // Filtering the loaded people, rather than taking the keys apart, brings back each pair for
    // the request and drops keys whose person is no longer reachable.
    const people = everybody.filter(person => chosen.has(keyOf(person)))
    if (!template) return setError('Por favor selecciona un template')
    if (!people.length) return setError('Por favor selecciona al menos un contacto')
    setError('')
    const outcome = await writeJson<Reply>(
      'POST',
      route('qpl.incidentes.whatsapp-oficial.enviar-masivo'),
      {
        template_name: template.name,
        language_code: template.language,
        incidentes: byIncident(people),
        ...(number && { phone_number_id: number }),
      },
      { failed: 'Error al enviar los mensajes', filling },
    )
    // The ticks stay after a failure, so the user can try again without choosing anew.
    if (outcome.kind !== 'recorded') return setError(complaintOf(outcome))
    const { data } = outcome
    // An empty message counts as missing and is replaced by one built from the total, where a
    // missing total is told as 0.
    const message =
      data.message ||
      `✅ ${counted(data.total_encolados ?? 0, 'mensaje encolado', 'mensajes encolados')} para envío`
    appToast.success(message)
    setResult(message)
    // Inertia asks only for the incidentes prop again; the other props of the page keep their
    // data.
    router.reload({ only: ['incidentes'] })
    onSuccess?.(data)
    closing.current = setTimeout(onClose, SHOWN_FOR)
  }
  // Both the footer button and the dialog's own ways of closing come through here, so neither ends
  // it while a send is under way.
  const close = () => {
    if (busy) return
    clearTimeout(closing.current)
    onClose()
  }

  return (
    <Dialog
      open={isOpen}
      onOpenChange={open => open || close()}
      title="Enviar WhatsApp masivo"
      description={counted(incidenteIds.length, 'incidente seleccionado', 'incidentes seleccionados')}
      className="max-w-4xl"
      footer={
        <>
          <Button variant="outline" onClick={close} disabled={busy}>
            {result ? 'Cerrar' : 'Cancelar'}
          </Button>
          {/* Off until the dialog has closed: a second press would write to everybody again. */}
          <SubmitButton
            type="button"
            busy={busy}
            busyText="Enviando..."
            disabled={result !== ''}
            onClick={() => run(send)}
          >
            {`Enviar a ${counted(chosen.size, 'contacto')}`}
          </SubmitButton>
        </>
      }
    >
      <div className="flex flex-col gap-4">
        {(choice.failed || failed) && (
          <LoadFailure
            onRetry={() => {
              // Each source is asked again only if it failed, so what did load isn't requested
              // twice.
              if (choice.failed) choice.reload()
              if (failed) reload()
            }}
          />
        )}
        {error && <Alert tone="error">{error}</Alert>}
        {result && <Alert tone="success">{result}</Alert>}
        <div className="grid phone:grid-cols-2 gap-x-6 gap-y-4">
          <TemplateStep choice={choice} />
          <section aria-label="Contactos" className="min-w-0">
            <header className="mb-1.5 flex items-center justify-between gap-2">
              <h3 className="font-medium text-muted-foreground text-sm">Contactos</h3>
              {all.length > 0 && isComplete && (
                <Button
                  variant="ghost"
                  size="small"
                  className="text-primary-ink"
                  onClick={() => toggleAll(everybody)}
                >
                  {hasAll(all) ? 'Quitar a todos' : `Elegir a todos (${formatNumber(all.length)})`}
                </Button>
              )}
            </header>
            <ul
              className="max-h-80 phone:max-h-[56dvh] overflow-y-auto rounded-md border border-border"
              onScroll={onScroll}
            >
              {incidentes.slice(0, limit / LINES_OF_BLOCK).map(incidente => {
                // Serves the header's toggle only. The rows below come from all contacts, so
                // people at the limit are still drawn, with their box disabled.
                const people = reachable(incidente)
                return (
                  <li key={incidente.id} className="border-border border-b last:border-0">
                    <IncidentHeader
                      incidente={incidente}
                      isAllChosen={hasAll(people)}
                      onToggleAll={trusted(people).length ? () => toggleAll(people) : undefined}
                    />
                    {incidente.contactos?.map(contacto => {
                      const isChosen = chosen.has(keyOf({ incidente, contacto }))
                      return (
                        <ContactChoice
                          key={contacto.id}
                          contacto={contacto}
                          isChosen={isChosen}
                          onToggle={() => choose([{ incidente, contacto }], !isChosen)}
                        />
                      )
                    })}
                  </li>
                )
              })}
              {!isComplete && !failed && (
                <li>
                  <PlaceholderRows rows={3} />
                </li>
              )}
            </ul>
          </section>
        </div>
      </div>
    </Dialog>
  )
}

type IncidentHeaderProps = {
  incidente: IncidentContacts
  isAllChosen: boolean
  /** Missing where nobody can be chosen. */
  onToggleAll?: () => void
}

function IncidentHeader({ incidente, isAllChosen, onToggleAll }: IncidentHeaderProps) {
  // The field incidente is the number put on screen; keys and requests use the id instead.
  const { incidente: number, nombre_fantasia, codigo_comercio, contactos = [] } = incidente
  return (
    <div className="bg-muted/50 px-3 py-2">
      <div className="flex items-baseline gap-2">
        <span className="font-semibold tabular-nums">{number}</span>
        <span className="min-w-0 flex-1 truncate">{nombre_fantasia || 'Cargando...'}</span>
        <span className="text-muted-foreground text-xs">{codigo_comercio}</span>
      </div>
      {onToggleAll && (
        <button
          type="button"
          onClick={onToggleAll}
          className="rounded-sm text-primary-ink text-xs hover:underline max-phone:py-2"
        >
          {isAllChosen ? 'Deseleccionar todos' : 'Seleccionar todos'}
        </button>
      )}
      {!contactos.length && (
        <p className="text-muted-foreground text-xs">No hay contactos disponibles para este incidente</p>
      )}
    </div>
  )
}

/**
 * Turns the flat pairs into one entry per incident, in the order they are first met: 10 with 3, 10
 * with 4 and 11 with 3 become { incidente_id: 10, contactos: [3, 4] } and { incidente_id: 11,
 * contactos: [3] }.
 */
function byIncident(people: Person[]) {
  const contacts = new Map<number, number[]>()
  for (const { incidente, contacto } of people) {
    contacts.set(incidente.id, [...(contacts.get(incidente.id) ?? []), contacto.id])
  }
  return [...contacts].map(([incidente_id, contactos]) => ({ incidente_id, contactos }))
}
