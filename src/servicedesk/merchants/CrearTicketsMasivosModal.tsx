/*
 * Posts one priority and one agent for a whole selection of merchants and lets the server make the
 * tickets. After the reply, `tellTickets` reports what was created, skipped or failed, the dialog
 * closes, and the caller's `onDone` decides whether the user moves on to the list of tickets. A
 * queued request closes the dialog too, but with no report and no move, as there is no reply to
 * read yet.
 */
import { router } from '@inertiajs/react'
import { counted } from '@/lib/format'
import { type Agent, Notice, TICKET_START, TicketFields } from '@/servicedesk/merchants/TicketFields'
import { tellTickets, ticketNews } from '@/servicedesk/merchants/ticketOutcome'
import { FormDialog } from '@/shell/forms/FormDialog'
import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { appToast } from '@/ui/toast'

type CrearTicketsMasivosModalProps = {
  isOpen: boolean
  onClose: () => void
  /** Their ids. */
  comerciosSeleccionados: number[]
  agentes: Agent[]
  /** The tickets are there, or wait on this device. True when none was left out. */
  onDone: (outcome: WriteOutcome) => boolean
}

/**
 * Takes the number out of the shared start values. `submit` spreads all fields into the request,
 * so an `incidente` left here would be sent along, empty, for the whole selection.
 */
const { incidente: _, ...START } = TICKET_START

/** Opens a ticket for each of the chosen merchants that has none. */
export function CrearTicketsMasivosModal({
  isOpen,
  onClose,
  comerciosSeleccionados = [],
  agentes,
  onDone,
}: CrearTicketsMasivosModalProps) {
  const form = useDialogForm(isOpen, () => START)
  const count = comerciosSeleccionados.length

  const submit = async () => {
    if (!form.fields.agente_id) return appToast.error('Debe seleccionar un agente')
    const outcome = await form.send('POST', route('qpl.comercios.crear-tickets-masivos'), {
      data: { comercios_ids: comerciosSeleccionados, ...form.fields },
      failed: 'Error al crear los tickets',
      queuedAs: { title: `Crear ${counted(count, 'ticket')}` },
    })
    const news = ticketNews(outcome)
    // Stays open on failure, and also on a recorded reply that doesn't say `success`. Only a
    // queued write may go on without news.
    if (!news?.success && outcome.kind !== 'queued') return
    // `onDone` below is called for queued writes as well, since it stands first in its condition;
    // `news` after it then holds back the visit.
    if (news) tellTickets(news)
    form.reset()
    onClose()
    // What was left out stands in the list of merchants.
    if (onDone(outcome) && news) router.visit(route('qpl.incidentes.index'))
  }

  return (
    <FormDialog
      open={isOpen}
      onClose={onClose}
      title="Crear Tickets Masivos"
      submitText={`Crear ${count} Tickets`}
      busyText="Creando..."
      busy={form.busy}
      onSubmit={submit}
    >
      <Notice tone="info">
        <p className="font-medium">
          📋 Se creará 1 ticket para cada uno de los {count} comercios seleccionados
        </p>
        <p className="mt-1 text-xs">
          Todos los tickets tendrán la misma información que ingreses a continuación
        </p>
      </Notice>
      <TicketFields fields={form.fields} errors={form.errors} onChange={form.change} agentes={agentes} />
      <Notice tone="warning">
        ⚠️ Todos los tickets se crearán en estado <b>Abierto</b> con los datos de cada comercio.
      </Notice>
    </FormDialog>
  )
}
