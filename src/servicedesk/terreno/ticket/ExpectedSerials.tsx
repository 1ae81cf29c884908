/*
 * Lists the expected serials in a card and lets those who may edit add, correct or delete them.
 * Two separate openings hold what the edit dialog and the add dialog are about, and the removal
 * hook asks before it deletes. Editing and deleting address the serial by its own id, while adding
 * addresses the incident. The list comes in as a prop and isn't altered here, so a change shows
 * once new props arrive.
 */
import { Plus } from 'lucide-react'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { SerialDialog } from '@/servicedesk/serials/SerialDialog'
import { EditSerialDialog } from '@/servicedesk/terreno/ticket/EditSerialDialog'
import type { ExpectedSerial } from '@/servicedesk/terreno/ticket/fieldVisit'
import { SerialRow } from '@/servicedesk/terreno/ticket/SerialRow'
import { useOpening } from '@/servicedesk/terreno/ticket/useOpening'
import { useRemoval } from '@/servicedesk/terreno/ticket/useRemoval'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'

type ExpectedSerialsProps = {
  incidente: Pick<IncidentRecord, 'id' | 'codigo_comercio'>
  serials: ExpectedSerial[]
  canEdit: boolean
}

/**
 * `||` also passes over an empty `serie`, which `??` would keep: { serie: '', numero_serie: 'A1' }
 * gives 'A1'.
 */
const textOf = ({ serie, numero_serie }: ExpectedSerial) => serie || numero_serie || ''

/** The terminals that the merchant still has to hand over. */
export function ExpectedSerials({ incidente, serials, canEdit }: ExpectedSerialsProps) {
  const editing = useOpening<ExpectedSerial>()
  // A new serial has no record yet, so the subject is a bare `true`, which is enough to mount the
  // dialog.
  const adding = useOpening<true>()
  const { remove, removing } = useRemoval()
  return (
    <Card
      title={`Series a retirar (${serials.length})`}
      action={
        canEdit && (
          <Button variant="ghost" size="small" onClick={() => adding.show(true)}>
            <Plus aria-hidden />
            Agregar serie
          </Button>
        )
      }
    >
      {serials.length === 0 && <p className="text-muted-foreground">No quedan series por retirar</p>}
      <ul className="-my-2 divide-y divide-border empty:hidden">
        {serials.map(serial => {
          // This text appears in the question and also tells which row is busy, so `remove` has to
          // get the very string that `removing` is compared with.
          const what = `la serie ${textOf(serial)}`
          const url = route('qpl.terreno.tickets.eliminar-serie', serial.id)
          return (
            <SerialRow
              key={serial.id}
              serial={textOf(serial)}
              model={serial.modelo}
              busy={removing === what}
              onEdit={canEdit ? () => editing.show(serial) : undefined}
              onDelete={canEdit ? () => void remove({ what, url }) : undefined}
            />
          )
        })}
      </ul>
      {editing.subject && (
        <EditSerialDialog
          key={editing.count}
          open={editing.open}
          onClose={editing.close}
          serial={textOf(editing.subject)}
          merchant={incidente.codigo_comercio}
          url={route('qpl.terreno.tickets.actualizar-serie', editing.subject.id)}
          body={serie => ({ serie, incidente_id: incidente.id })}
        />
      )}
      {adding.subject && (
        <SerialDialog
          key={`new ${adding.count}`}
          open={adding.open}
          onClose={adding.close}
          title="Agregar serie a retirar"
          url={route('qpl.terreno.tickets.agregar-serie', incidente.id)}
          body={({ serie, modelo }) => ({ serie: serie.trim(), modelo: modelo.trim() })}
        />
      )}
    </Card>
  )
}
