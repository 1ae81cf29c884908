/*
 * Lists a technician's past visits with their expense reports and lets new reports be filed or old
 * ones deleted. The reports arrive as a prop but are shown from a local copy, so that a change
 * appears at once without reloading the page. One modal serves all the visits: `filing` says which
 * one it is open for, and that visit's coordinates become the merchant's place on the map.
 */
import { useState } from 'react'
import { formatDateTime } from '@/lib/format'
import { useUser } from '@/lib/useUser'
import { taskResults } from '@/servicedesk/model/fieldTask'
import type { IncidentVisitRecord } from '@/servicedesk/model/incident'
import { eliminarRendicion } from '@/shell/visits/expenses/eliminarRendicion'
import type { ExpenseOwner, TripEnd } from '@/shell/visits/expenses/expenseForm'
import type { ExpenseReportRecord } from '@/shell/visits/expenses/expenseReport'
import { RegistrarRendicionModal } from '@/shell/visits/expenses/RegistrarRendicionModal'
import { RendicionesVisita } from '@/shell/visits/expenses/RendicionesVisita'
import { Card } from '@/ui/Card'
import { StatusBadge } from '@/ui/StatusBadge'

type ClosedVisitsProps = {
  visits: IncidentVisitRecord[]
  reports: ExpenseReportRecord[]
  /** The merchant's address: the visits know where on the map it is. */
  address: string
  owner: ExpenseOwner
  /** Where a visit doesn't say who made it. Its trips are filed by whoever did. */
  canFile: boolean
}

/** The visits so far, the latest first, each with the trips it took. */
export function ClosedVisits({ visits, reports: sent, address, owner, canFile }: ClosedVisitsProps) {
  // A visit that names who closed it shows its reports only to that user. One that names nobody
  // leaves the decision to `canFile`.
  const user = useUser()?.id
  // The copy remembers the list it was made from, which is how a new one is noticed below.
  const [held, setHeld] = useState({ sent, reports: sent })
  // Closing keeps the visit's number and changes only `open`.
  const [filing, setFiling] = useState<{ visit: number; open: boolean }>({ visit: 1, open: false })
  // Setting state while rendering makes React start over with the new list before anything is
  // shown. Lists are compared by identity, so a parent that passes a fresh array drops the local
  // changes even if its contents are the same.
  if (held.sent !== sent) setHeld({ sent, reports: sent })
  // Works on the latest state, not on the one from the render: a deletion calls it after an await,
  // when another report may have been added.
  const change = (edit: (reports: ExpenseReportRecord[]) => ExpenseReportRecord[]) =>
    setHeld(now => ({ ...now, reports: edit(now.reports) }))

  // Numbers are given before the list is reversed. Of three visits without their own number the
  // last is number 3, though it is shown first. Reports are matched by this number, so it must not
  // depend on the order of display.
  const numbered = visits.map((visit, index) => ({ ...visit, number: visit.numero_visita ?? index + 1 }))
  return (
    <>
      {numbered.toReversed().map(({ number, ...visit }) => (
        <Card
          key={number}
          title={`Visita ${number}`}
          action={visit.resultado && <StatusBadge of={taskResults} value={visit.resultado} />}
        >
          <p className="mb-3 text-muted-foreground">
            {formatDateTime(visit.fecha_cierre ?? visit.fecha)}
            {visit.cerrado_por_nombre && ` · ${visit.cerrado_por_nombre}`}
          </p>
          {visit.observaciones && <p className="wrap-anywhere mb-3">{visit.observaciones}</p>}
          {(visit.cerrado_por_id ? visit.cerrado_por_id === user : canFile) && (
            <RendicionesVisita
              visita={visit}
              rendiciones={held.reports.filter(report => report.numero_visita === number)}
              onRegister={() => setFiling({ visit: number, open: true })}
              onDelete={async ({ id }) => {
                // The report leaves the list only once `eliminarRendicion` confirms the deletion.
                if (await eliminarRendicion(id)) change(reports => reports.filter(report => report.id !== id))
              }}
            />
          )}
        </Card>
      ))}
      <RegistrarRendicionModal
        {...owner}
        open={filing.open}
        onClose={() => setFiling(now => ({ ...now, open: false }))}
        numeroVisita={filing.visit}
        merchant={placeOf(
          address,
          numbered.find(({ number }) => number === filing.visit),
        )}
        onRendicionCreada={report => change(reports => [...reports, report])}
      />
    </>
  )
}

/** Without a place on the map an address can't be filed. */
function placeOf(address: string, visit?: IncidentVisitRecord): TripEnd | undefined {
  // Checking the type accepts a coordinate of 0 and rejects null, a missing visit and numbers kept
  // as text.
  if (!address || typeof visit?.latitud !== 'number' || typeof visit.longitud !== 'number') return undefined
  return { address, location: { lat: visit.latitud, lng: visit.longitud } }
}
