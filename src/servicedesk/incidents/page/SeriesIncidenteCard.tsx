/*
 * Shows the serials of an incident with their state and lets users add, remove and update them.
 * serialRows combines the incident with its field tasks into two lists: validated rows, which can
 * carry actions, and extra ones, which are only displayed. Removing, changing inventory and adding
 * each send their own request, and none of them touches the lists here; what is drawn follows from
 * the props. Adding and removing depend on canEdit and on the incident being open, while the
 * inventory menu asks for a right of its own.
 */
import { EllipsisVertical, X } from 'lucide-react'
import { useState } from 'react'
import { counted } from '@/lib/format'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { CardAction } from '@/servicedesk/incidents/page/CardAction'
import { type SerialRow, serialRows } from '@/servicedesk/incidents/page/serialRows'
import { writeTellingAll } from '@/servicedesk/incidents/page/writeTellingAll'
import type { FieldTaskRecord } from '@/servicedesk/model/fieldTask'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { inventoryStates } from '@/servicedesk/model/inventory'
import { isClosed } from '@/servicedesk/model/stateChange'
import { isDone, judgedWrite, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { firstComplaint, tellOutcome, write } from '@/shell/forms/write'
import { Badge, type Tone } from '@/ui/Badge'
import { Button, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input } from '@/ui/Field'
import { Menu, MenuItem, MenuSeparator } from '@/ui/Menu'
import { appToast } from '@/ui/toast'

/**
 * A state that isn't listed, such as "pendiente", gets the tone "warning" where the badge is
 * drawn. That fallback is needed although the type promises a tone for every string.
 */
const TONES: Record<string, Tone> = {
  retirada: 'success',
  verificada: 'success',
  rendida: 'success',
  atendida: 'info',
}

type SeriesIncidenteCardProps = {
  incidente: IncidentRecord
  tareasTerreno: FieldTaskRecord[]
  canEdit: boolean
}

/** The terminals that the incident is about, and where they are on their way back. */
export function SeriesIncidenteCard({ incidente, tareasTerreno, canEdit }: SeriesIncidenteCardProps) {
  const { validated, extra } = serialRows(incidente, tareasTerreno)
  const isOpen = !isClosed(incidente)
  const [isAdding, setAdding] = useState(false)
  // Tested again beside isAdding in the markup below, so an add form that is already open
  // disappears if the incident gets closed meanwhile.
  const mayAdd = canEdit && isOpen
  // Past "pendiente" a serial can no longer be removed from here, even by somebody who may still
  // add others.
  const mayDelete = (row: SerialRow) => mayAdd && row.estado === 'pendiente'
  // While the add form is open, both the button that opens it and the message for an empty list
  // are held back.
  return (
    <Card
      title="Series"
      action={mayAdd && !isAdding && <CardAction onClick={() => setAdding(true)}>Agregar serie</CardAction>}
      empty={!validated.length && !extra.length && !(mayAdd && isAdding) && 'No hay series registradas'}
      className="flex flex-col gap-4"
    >
      {validated.length > 0 && (
        <section className="flex flex-col gap-1">
          <h4 className="text-muted-foreground">
            {counted(validated.length, 'serie validada', 'series validadas')}
          </h4>
          <ul className="divide-y divide-border">
            {validated.map(row => (
              <ValidatedSerial
                key={row.serie}
                {...row}
                incidenteId={incidente.id}
                isRemovable={mayDelete(row)}
              />
            ))}
          </ul>
        </section>
      )}
      {extra.length > 0 && (
        <section className="flex flex-col gap-1">
          <h4 className="text-muted-foreground">Series adicionales (encontradas en terreno)</h4>
          <ul className="divide-y divide-border">
            {extra.map(({ serie, task }) => (
              <li key={serie} className="flex min-h-10 items-center justify-between gap-3">
                <span className="wrap-anywhere font-medium">{serie}</span>
                <Badge tone="info">Adicional T{task}</Badge>
              </li>
            ))}
          </ul>
        </section>
      )}
      {mayAdd && isAdding && <AddSerial incidenteId={incidente.id} onClose={() => setAdding(false)} />}
    </Card>
  )
}

function ValidatedSerial({
  serie,
  task,
  estado,
  record,
  incidenteId,
  isRemovable,
}: SerialRow & { incidenteId: number; isRemovable: boolean }) {
  const user = useUser()
  const remove = () => {
    // The browser's own dialog, which halts the script until it is answered; cancelling gives
    // false and nothing is sent. The route names only the incident, so the serial travels in the
    // data.
    if (!confirm(`¿Eliminar la serie "${serie}"?`)) return
    void write(
      'DELETE',
      route('qpl.incidentes.eliminar-serie', incidenteId),
      { serie },
      { preserveScroll: true },
    )
  }
  // The menu needs an inventory record to act on, so a serial without one shows only its state. It
  // doesn't depend on isRemovable: on a closed incident the remove button is gone, but the menu
  // remains for users with the inventory right.
  return (
    <li className="flex min-h-10 items-center gap-2">
      <span className="wrap-anywhere mr-auto font-medium">{serie}</span>
      {task !== undefined && (
        <span className="text-muted-foreground text-xs" title="Registrada en una tarea de terreno">
          T{task}
        </span>
      )}
      <Badge tone={TONES[estado] ?? 'warning'}>{inventoryStates.label(estado)}</Badge>
      {record && can(user, 'editar inventario qpl') && (
        <InventoryMenu incidenteId={incidenteId} record={record} />
      )}
      {isRemovable && (
        <Button
          variant="ghost"
          size="icon"
          title="Eliminar serie"
          aria-label={`Eliminar serie ${serie}`}
          onClick={remove}
        >
          <X />
        </Button>
      )}
    </li>
  )
}

/**
 * SerialRow allows a row without a record; NonNullable makes the caller check for that first, as
 * ValidatedSerial does.
 */
type InventoryMenuProps = { incidenteId: number; record: NonNullable<SerialRow['record']> }

function InventoryMenu({ incidenteId, record }: InventoryMenuProps) {
  // Both kinds of change run through the same `run`, and `busy` disables the button that opens the
  // menu.
  const { busy, run } = useBusy<WriteOutcome>()
  // The route takes a list of ids, so the one record goes as a list of one.
  const setState = async (nuevo_estado: string) => {
    const url = route('qpl.inventario.cambio-estado-masivo')
    const data = { serie_ids: [record.id], nuevo_estado }
    const outcome = await tellOutcome(
      { success: 'Estado actualizado' },
      () => judgedWrite('POST', url, data, { preserveScroll: true, silent: true }),
      () => true,
    )
    // Speaks up only for a refusal that hasn't been told yet, so the user doesn't get two
    // messages. A complaint about nuevo_estado comes first, then one under "error", and the fixed
    // sentence stands in when there is neither.
    if (outcome.kind === 'refused' && !outcome.isTold) {
      const { errors } = outcome
      const complaint = firstComplaint(errors, 'nuevo_estado') ?? firstComplaint(errors, 'error')
      appToast.error(complaint ?? 'Error al cambiar estado')
    }
    // Handed back because `run` is typed to work with a WriteOutcome.
    return outcome
  }
  // Withdrawal is a yes or no kept beside the state and has its own route. The wanted value is
  // sent, not an order to flip it: a record with retirada true sends false.
  const setWithdrawn = (retirada: boolean) => {
    const url = route('qpl.incidentes.series.actualizar-retirada', [incidenteId, record.id])
    return writeTellingAll('POST', url, { retirada }, { preserveScroll: true })
  }
  // The record's present state is left out of the choices, so each entry above the separator
  // stands for a real change.
  return (
    <Menu
      trigger={
        <Button variant="ghost" size="icon" disabled={busy} aria-label={`Inventario de ${record.serie}`}>
          <EllipsisVertical />
        </Button>
      }
    >
      {inventoryStates.options
        .filter(({ value }) => value !== record.estado)
        .map(({ value, label }) => (
          <MenuItem key={value} onClick={() => void run(() => setState(value))}>
            {label}
          </MenuItem>
        ))}
      <MenuSeparator />
      <MenuItem onClick={() => void run(() => setWithdrawn(!record.retirada))}>
        {record.retirada ? 'Marcar como no retirada' : 'Marcar como retirada'}
      </MenuItem>
    </Menu>
  )
}

/** Stays open for the next one. */
function AddSerial({ incidenteId, onClose }: { incidenteId: number; onClose: () => void }) {
  const form = useWriteForm({ serie: '' })
  const submit = async () => {
    // Blank input sends nothing. The trim serves this test alone; the field keeps what was typed.
    if (!form.fields.serie.trim()) return
    const url = route('qpl.incidentes.agregar-serie', incidenteId)
    // Success empties the input but doesn't call onClose, which is left to the "Cerrar" button.
    // After a failure the serial stays in place to be corrected.
    if (isDone(await form.send('POST', url, { preserveScroll: true }))) form.reset()
  }
  return (
    <form
      className="flex flex-wrap items-start gap-2"
      onSubmit={event => {
        event.preventDefault()
        void submit()
      }}
    >
      <Field label="Agregar serie" error={form.errors.serie} className="min-w-40 flex-1">
        <Input
          autoFocus
          value={form.fields.serie}
          autoComplete="off"
          onChange={event => form.change({ serie: event.target.value })}
        />
      </Field>
      <SubmitButton variant="outline" className="mt-6.5" busy={form.busy} busyText="Agregando...">
        Agregar
      </SubmitButton>
      <Button variant="ghost" className="mt-6.5" disabled={form.busy} onClick={onClose}>
        Cerrar
      </Button>
    </form>
  )
}
