/*
 * Lists a ticket's visits and lets the technician file and delete expense reports for their own
 * ones. The reports from the props are copied into state so that changes show at once, and each
 * visit picks its share by number. One modal serves all visits, and filing tells it which visit is
 * meant.
 */
import { useState } from 'react'
import { destinationOf, positionOf, workPlace } from '@/fieldservice/model/place'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { visitNumber, visitsOf } from '@/fieldservice/model/visits'
import { VisitEntry } from '@/fieldservice/tickets/VisitEntry'
import { useUser } from '@/lib/useUser'
import { eliminarRendicion } from '@/shell/visits/expenses/eliminarRendicion'
import type { ExpenseReportRecord } from '@/shell/visits/expenses/expenseReport'
import { RegistrarRendicionModal } from '@/shell/visits/expenses/RegistrarRendicionModal'
import { RendicionesVisita } from '@/shell/visits/expenses/RendicionesVisita'
import { Card } from '@/ui/Card'

type TicketVisitsProps = { ticket: FieldServiceTicketRecord; reports: ExpenseReportRecord[] }

/** The visits so far, the latest first, each with the trips it took. */
export function TicketVisits({ ticket, reports: sent }: TicketVisitsProps) {
  const user = useUser()?.id
  // The array received is remembered beside the copy, to notice when another one arrives.
  const [held, setHeld] = useState({ sent, reports: sent })
  const [filing, setFiling] = useState({ visit: 1, open: false })
  // Setting state while rendering makes React render again before any stale reports are shown, and
  // the condition ends it after one pass. Arrays are compared by identity, so a new one replaces
  // the local edits.
  if (held.sent !== sent) setHeld({ sent, reports: sent })
  const change = (edit: (reports: ExpenseReportRecord[]) => ExpenseReportRecord[]) =>
    setHeld(now => ({ ...now, reports: edit(now.reports) }))

  // The report leaves the list only once eliminarRendicion has resolved to a truthy result. As
  // change edits the state current at that moment, a report added during the wait is not lost.
  const remove = async ({ id }: ExpenseReportRecord) => {
    if (await eliminarRendicion(id, '¿Está seguro de eliminar esta rendición?'))
      change(reports => reports.filter(report => report.id !== id))
  }

  // Numbered before the order is reversed for display: of three visits the latest has index 2 here
  // but 0 in the list below. Numbering there would attach reports to the wrong visit.
  const visits = visitsOf(ticket.historial_visitas).map((visit, index) => ({
    visit,
    number: visitNumber(visit, index),
  }))
  if (visits.length === 0) return null
  const site = positionOf(workPlace(ticket))
  return (
    <Card title="Visitas" className="flex flex-col gap-3">
      {visits.toReversed().map(({ visit, number }, index) => (
        <VisitEntry
          key={number}
          visit={visit}
          number={number}
          defaultOpen={index === 0}
          // Its trips are filed by whoever made it.
          actions={
            (visit.tecnico_datos?.id ?? user) === user && (
              <RendicionesVisita
                visita={{ fecha_cierre: visit.fecha_cierre }}
                rendiciones={held.reports.filter(({ numero_visita }) => numero_visita === number)}
                onRegister={() => setFiling({ visit: number, open: true })}
                onDelete={remove}
              />
            )
          }
        />
      ))}
      <RegistrarRendicionModal
        fieldServiceTicketId={ticket.id}
        open={filing.open}
        onClose={() => setFiling(now => ({ ...now, open: false }))}
        numeroVisita={filing.visit}
        merchant={site && { address: destinationOf(ticket), location: site }}
        onRendicionCreada={report => change(reports => [...reports, report])}
      />
    </Card>
  )
}
