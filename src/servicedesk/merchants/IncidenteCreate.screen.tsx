/*
 * A full page for entering a ticket, with the merchant already filled in when the user came from
 * one. The write form holds the merchant's code beside the shared ticket fields; each input passes
 * its change to `change`, and `submit` posts the lot. Tenant 1 neither sees nor sends a number.
 * Messages about single fields come back through `errors` and stand beside their inputs, and
 * `waiting` and `draft` go straight from the form hook to the card.
 */
import { Head } from '@inertiajs/react'
import { priorities } from '@/lib/priorities'
import { tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { NoMerchants } from '@/servicedesk/merchants/NoMerchants'
import { type Agent, agentOptions, TICKET_START } from '@/servicedesk/merchants/TicketFields'
import { ComercioSearchInput } from '@/servicedesk/model/ComercioSearchInput'
import type { MerchantRecord } from '@/servicedesk/model/merchant'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader } from '@/shell/PageHeader'
import { Field, Input, NativeSelect } from '@/ui/Field'

type IncidenteCreateProps = {
  agentes: Agent[]
  /** Whose page led here. */
  comercioSeleccionado?: MerchantRecord | null
  /**
   * Counts as true when the server leaves it out, so the hint about importing merchants appears
   * only on an explicit false.
   */
  hay_comercios?: boolean
}

export default function IncidenteCreate({
  agentes,
  comercioSeleccionado,
  hay_comercios = true,
}: IncidenteCreateProps) {
  // The platform's owner gets the numbers from the server.
  const isNumbered = tenantId(useUser()) === 1
  // An absent or null merchant gives an empty code, which the required search input then has to
  // fill. The spread adds an empty number, priority "media" and no agent.
  const { fields, errors, change, send, busy, waiting, draft } = useWriteForm({
    codigo_comercio: comercioSeleccionado?.codigo_comercio ?? '',
    ...TICKET_START,
  })
  // Serves both the back link in the header and the cancel button, so both ways out lead to the
  // same place.
  const list = route('qpl.incidentes.index')
  // Nothing waits for the result here: `void` drops the promise, and the page follows `busy` and
  // `errors` from the form instead.
  const submit = () => {
    // `rest` is everything but the number. It is what tenant 1 sends, so the server gets no empty
    // `incidente` from it.
    const { incidente, ...rest } = fields
    // The title is trimmed because the number may be empty: "TK-001" gives "Crear incidente
    // TK-001", while an automatic number gives "Crear incidente" without a trailing blank.
    void send('POST', route('qpl.incidentes.store'), {
      data: isNumbered ? rest : fields,
      queuedAs: { title: `Crear incidente ${incidente}`.trim() },
    })
  }
  return (
    <AppLayout header={<PageHeader title="Crear Nuevo Incidente" backHref={list} />}>
      <Head title="Crear Incidente" />
      <FormCard
        draft={draft}
        waiting={waiting}
        title="Datos del incidente"
        browserChecks
        reportsInput
        onSubmit={submit}
        footer={
          <SubmitBar cancelHref={list} submitText="Crear Incidente" busyText="Creando..." busy={busy} />
        }
      >
        <Field label="Comercio" required hint={!hay_comercios && <NoMerchants prop="hay_comercios" />}>
          <ComercioSearchInput
            required
            value={fields.codigo_comercio}
            onChange={codigo_comercio => change({ codigo_comercio })}
            selectedComercio={comercioSeleccionado}
            error={errors.codigo_comercio}
          />
        </Field>
        {!isNumbered && (
          <Field
            label="Código de Ticket"
            required
            hint="Ingresa un código único para este ticket. Este número debe ser único en el sistema."
            error={errors.incidente}
          >
            <Input
              required
              placeholder="Ej: TK-001, TICKET-2024-1, etc."
              value={fields.incidente}
              onChange={event => change({ incidente: event.target.value })}
            />
          </Field>
        )}
        <Field label="Estado" hint={'El estado inicial siempre es "Abierto"'}>
          <Input readOnly value="Abierto" className="bg-muted text-muted-foreground" />
        </Field>
        <Field label="Prioridad" required error={errors.prioridad}>
          <NativeSelect
            required
            options={priorities.options}
            value={fields.prioridad}
            onChange={event => change({ prioridad: event.target.value })}
          />
        </Field>
        <Field
          label="Agente Asignado"
          required
          hint="Quien lo coordina. Al técnico lo asignas después."
          error={errors.agente_id}
        >
          <NativeSelect
            required
            placeholder="Seleccione un agente"
            options={agentOptions(agentes)}
            value={fields.agente_id}
            onChange={event => change({ agente_id: event.target.value })}
          />
        </Field>
      </FormCard>
    </AppLayout>
  )
}
