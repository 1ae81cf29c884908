/*
 * Shows the calls logged for an incident, with their totals, and a dialog to log another. The
 * calls don't come with the incident: they are looked up by its id, and `useFollow` ties a reload
 * to the incident's activity count. The dialog doesn't touch the list itself; it posts, closes and
 * clears its form. Whoever changes the server side has to keep that count moving with each call,
 * or the list has no cue to refresh.
 */
import { useState } from 'react'
import { formatDateTime } from '@/lib/format'
import { useLookup } from '@/lib/useLookup'
import { CardAction } from '@/servicedesk/incidents/page/CardAction'
import { useFollow } from '@/servicedesk/incidents/page/useFollow'
import { type CallFigures, callResults, type IncidentCall } from '@/servicedesk/model/calls'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { PlaceholderRows } from '@/ui/PlaceholderRows'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Both lists of figures may be missing, so the card reads them with defaults and not as given.
 */
type Reply = { success: boolean; llamadas?: IncidentCall[]; estadisticas?: CallFigures | null }

/** The calls to the merchant about this incident. */
export function CallsCard({ incidente, canEdit }: { incidente: IncidentRecord; canEdit: boolean }) {
  const [isLogging, setLogging] = useState(false)
  const { data, slow, error, reload } = useLookup<Reply>(route('qpl.llamadas.por-incidente', incidente.id))
  // Each call leaves a trace in the history, colleagues' calls too.
  useFollow(incidente.actividades_count, reload)
  // Before the first answer `data` is undefined, which counts as no calls and no figures.
  const { llamadas = [], estadisticas } = data ?? {}
  // With no calls, an error text comes first. Without one, a slow lookup that has no data yet
  // turns the empty text off and shows two placeholder rows instead; in the other cases it reads
  // "Sin llamadas". Figures appear only beside at least one call. A duration of 0 or null leaves
  // out the minutes, where a plain `&&` would print the 0.
  return (
    <Card
      title="Llamadas"
      action={canEdit && <CardAction onClick={() => setLogging(true)}>Registrar llamada</CardAction>}
      empty={llamadas.length === 0 && (error ?? (!(slow && !data) && 'Sin llamadas'))}
      className="flex flex-col gap-3"
    >
      {!data && slow && <PlaceholderRows rows={2} />}
      {estadisticas && llamadas.length > 0 && (
        <p className="text-muted-foreground">
          {estadisticas.total} en total · {estadisticas.contestadas} contestadas · {estadisticas.minutos} min
        </p>
      )}
      <ul className="flex flex-col gap-3 empty:hidden">
        {llamadas.map(call => (
          <li key={call.id}>
            <p className="flex flex-wrap items-center gap-2">
              <StatusBadge of={callResults} value={call.resultado_llamada} />
              {call.duracion ? <span>{call.duracion} min</span> : null}
              {call.proximo_contacto && (
                <span className="text-muted-foreground">
                  Volver a llamar: {formatDateTime(call.proximo_contacto)}
                </span>
              )}
            </p>
            {call.descripcion && <p className="wrap-anywhere whitespace-pre-line">{call.descripcion}</p>}
            <p className="text-muted-foreground text-xs">
              {call.usuario?.nombre} · {formatDateTime(call.created_at)}
            </p>
          </li>
        ))}
      </ul>
      <CallModal isOpen={isLogging} onClose={() => setLogging(false)} incidenteId={incidente.id} />
    </Card>
  )
}

/**
 * All four are strings because that is what the inputs hand over, the number and the date
 * included. An empty string means not filled in.
 */
const EMPTY = { resultado_llamada: '', duracion: '', descripcion: '', proximo_contacto: '' }

type CallModalProps = { isOpen: boolean; onClose: () => void; incidenteId: number }

/**
 * The form lives here and not in the card, so typing doesn't render the list of calls again.
 */
function CallModal({ isOpen, onClose, incidenteId }: CallModalProps) {
  const form = useDialogForm(isOpen, () => EMPTY)
  const { fields, errors, change } = form
  const submit = async () => {
    const url = route('qpl.incidentes.llamadas.store', incidenteId)
    // If the write isn't done, the dialog stays open with its values and the errors by field;
    // closing and clearing are for a finished write.
    if (!isDone(await form.send('POST', url, { preserveScroll: true }))) return
    onClose()
    form.reset(EMPTY)
  }
  // The submit button stays disabled until a result is picked, as the other three fields are
  // optional. The duration input is limited to 0 to 600 minutes.
  return (
    <FormDialog
      open={isOpen}
      onClose={onClose}
      title="Registrar llamada"
      submitText="Registrar llamada"
      busy={form.busy}
      disabled={!fields.resultado_llamada}
      onSubmit={submit}
    >
      <Field label="Resultado" required error={errors.resultado_llamada}>
        <NativeSelect
          required
          placeholder="Seleccione un resultado"
          options={callResults.options}
          value={fields.resultado_llamada}
          onChange={event => change({ resultado_llamada: event.target.value })}
        />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <div className="grid grid-cols-1 gap-4 phone:grid-cols-2">
        <Field label="Duración en minutos" error={errors.duracion}>
          <Input
            type="number"
            min={0}
            max={600}
            value={fields.duracion}
            onChange={event => change({ duracion: event.target.value })}
          />
        </Field>
        <Field label="Próximo contacto" error={errors.proximo_contacto}>
          <Input
            type="datetime-local"
            value={fields.proximo_contacto}
            onChange={event => change({ proximo_contacto: event.target.value })}
          />
        </Field>
      </div>
    </FormDialog>
  )
}
