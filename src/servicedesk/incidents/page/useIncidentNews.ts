import { router } from '@inertiajs/react'
import { useEffect, useRef } from 'react'
import { useChannel, useRealtime, useReconnected } from '@/lib/useChannel'
import type { IncidentRecord } from '@/servicedesk/model/incident'

/** One act of a colleague's is often told by several events; and an own write has brought its news by then. */
const WAIT = 400

type TicketEvent = { incidente_id?: number | string | null }
type ChangeEvent = { incidente?: { id: number; updated_at?: string } }

/**
 * Shows what colleagues and technicians do to the incident while it is open, also what they did while this device was
 * cut off. `also`: further props that follow from it. Without a company nothing is renewed.
 */
export function useIncidentNews(
  { id, updated_at }: IncidentRecord,
  tenant: number | null,
  also: string[] = [],
) {
  const present = useRef(updated_at)
  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined)
  const realtime = useRealtime()
  useEffect(() => {
    present.current = updated_at
  }, [updated_at])
  useEffect(() => () => clearTimeout(waiting.current), [id])

  const refresh = (changedAt?: string) => {
    clearTimeout(waiting.current)
    waiting.current = setTimeout(() => {
      const isKnown = changedAt !== undefined && changedAt === present.current
      if (!isKnown) router.reload({ only: ['incidente', ...also], preserveErrors: true })
    }, WAIT)
  }
  useReconnected(tenant ? realtime : null, refresh)
  const ticket = ({ incidente_id }: TicketEvent) => {
    if (Number(incidente_id) === id) refresh()
  }
  useChannel<Record<string, TicketEvent & ChangeEvent>>('public', tenant ? `empresa.${tenant}` : null, {
    '.tecnico.asignado': ticket,
    '.ticket.qpl.registrado': ticket,
    '.incidente.actualizado': ({ incidente }) => {
      if (incidente?.id === id) refresh(incidente.updated_at)
    },
  })
}
