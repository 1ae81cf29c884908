/*
 * Asks for priority and agent, and for a ticket number where the tenant has to bring its own, then
 * posts one ticket for the given merchant. What was typed lives in the dialog form; `submit`
 * checks it, sends it and reads the outcome through `ticketNews`. A created or queued ticket
 * empties and closes the dialog, while any other outcome leaves it open with its fields intact.
 */
import { tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { type Agent, Notice, TICKET_START, TicketFields } from '@/servicedesk/merchants/TicketFields'
import { ticketNews } from '@/servicedesk/merchants/ticketOutcome'
import { joined } from '@/servicedesk/model/address'
import type { MerchantRecord } from '@/servicedesk/model/merchant'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Facts } from '@/ui/Facts'
import { Field, Input } from '@/ui/Field'
import { appToast } from '@/ui/toast'

type CrearTicketComercioModalProps = {
  isOpen: boolean
  onClose: () => void
  comercio: MerchantRecord
  agentes: Agent[]
}

/** Opens one ticket for a merchant. Only the platform's owner has numbers that come by themselves. */
export function CrearTicketComercioModal({
  isOpen,
  onClose,
  comercio,
  agentes,
}: CrearTicketComercioModalProps) {
  // Decides three things together: whether the number field is shown, whether `submit` insists on
  // it, and whether it is sent. They have to agree, or a user would be asked for a number with no
  // field to enter it. Any tenant other than 1 types its own.
  const isNumbered = tenantId(useUser()) === 1
  const form = useDialogForm(isOpen, () => TICKET_START, { of: comercio.id })
  const { incidente, prioridad, agente_id } = form.fields

  // Both checks come before the request, so a refusal here costs no round trip and leaves the
  // fields alone.
  const submit = async () => {
    if (!agente_id) return appToast.error('Debe seleccionar un agente')
    // Blanks alone count as no number, and " QPL001 " is sent as "QPL001".
    const number = incidente.trim()
    if (!isNumbered && !number) return appToast.error('Debe ingresar el número de ticket')
    // With automatic numbers the key `incidente` is absent altogether, not sent empty: spreading
    // `false` adds nothing.
    const outcome = await form.send('POST', route('qpl.comercios.crear-ticket', comercio.id), {
      data: { prioridad, agente_id, ...(!isNumbered && { incidente: number }) },
      // The list starts afresh with the new ticket in it; only a refusal leaves everything as it is.
      preserveState: 'errors',
      failed: 'Error al crear el ticket',
      queuedAs: { title: `Crear ticket para ${comercio.nombre_fantasia}` },
    })
    // Undefined unless the write was recorded, so a queued ticket gets past the next two lines
    // without a success message from here.
    const news = ticketNews(outcome)
    // A recorded reply without `success` also ends in the return below: being recorded is not
    // enough to close the dialog.
    if (news?.success) appToast.success(news.message || 'Ticket creado exitosamente')
    else if (outcome.kind !== 'queued') return
    // Reset only after the returns above, so that a failed attempt can be corrected and sent
    // again.
    form.reset()
    onClose()
  }

  return (
    <FormDialog
      open={isOpen}
      onClose={onClose}
      title={`Crear Ticket para ${comercio.nombre_fantasia}`}
      submitText="Crear Ticket"
      busyText="Creando..."
      busy={form.busy}
      onSubmit={submit}
    >
      <Facts
        className="rounded-md bg-muted px-3 py-2.5"
        facts={[
          ['Código:', comercio.codigo_comercio],
          ['Ubicación:', joined([comercio.comuna, comercio.region])],
        ]}
      />
      {!isNumbered && (
        <Field
          label="Número de Ticket"
          required
          hint="Ingresa un número único para este ticket"
          error={form.errors.incidente}
        >
          <Input
            required
            placeholder="Ej: QPL001, EMP-2025-001"
            value={incidente}
            onChange={event => form.change({ incidente: event.target.value })}
          />
        </Field>
      )}
      <TicketFields fields={form.fields} errors={form.errors} onChange={form.change} agentes={agentes} />
      {isNumbered ? (
        <Notice tone="info">
          ℹ️ El ticket se creará con número <b>KVR-automático</b> en estado <b>Abierto</b>
        </Notice>
      ) : (
        <Notice tone="warning">
          ⚠️ El ticket se creará con el número que ingresaste en estado <b>Abierto</b>
        </Notice>
      )}
    </FormDialog>
  )
}
