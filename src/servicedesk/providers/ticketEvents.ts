/*
 * Listens to the tenant's channel and keeps an open ticket page in step with the server. An event
 * is dropped unless it concerns this ticket; otherwise it shows a toast, notes the time and
 * reloads part of the page. The events themselves carry no ticket data to display beyond the
 * toast, so fresh values come from the reload. A restored connection reloads as well, since events
 * may have been missed meanwhile.
 */
import { router } from '@inertiajs/react'
import { useEffect, useRef, useState } from 'react'
import { useChannel, useRealtime, useReconnected } from '@/lib/useChannel'
import { useTenantId } from '@/lib/useTenantId'
import type { ProviderTicketRecord } from '@/servicedesk/model/providerTicket'
import { appToast } from '@/ui/toast'

export type ProviderTicketRealtimeEvent = {
  incidente_id?: number | string | null
  ticket_id?: number | string | null
  resultado?: string
  tecnico?: { name?: string | null } | null
}

/**
 * The first element doubles as the name of the appToast method that shows the text.
 */
type News = (event: ProviderTicketRealtimeEvent) => ['success' | 'info' | 'warning', string]

const CHANGED: News = () => ['info', 'Ticket actualizado']

const NEWS: Record<string, News> = {
  '.cliente.aprobo.horario': () => ['success', 'Cliente aprobó el horario propuesto'],
  '.ticket.qpl.registrado': CHANGED,
  '.ticket.cerrado': ({ resultado }) =>
    resultado === 'exitoso'
      ? ['success', 'Ticket cerrado exitosamente']
      : ['warning', 'Ticket cerrado sin éxito'],
  '.tecnico.asignado': ({ tecnico }) => ['success', `Técnico asignado: ${tecnico?.name || 'Técnico'}`],
  '.proveedor.en.sitio': () => ['info', 'Proveedor llegó al sitio'],
  '.proveedor.confirmo': () => ['success', 'Proveedor confirmó la asistencia'],
  '.proveedor.retiro.equipo': () => ['info', 'Equipo retirado por el proveedor'],
  '.ticket.actualizado': CHANGED,
  '.ticket.creado': CHANGED,
}

type Id = number | string | null | undefined
/**
 * Ids may come as number or text, so 12 and '12' match. Missing ones never do: without the first
 * checks, an event without an incident would match a ticket without one.
 */
const isSame = (one: Id, other: Id) =>
  one !== null && one !== undefined && one !== '' && String(one) === String(other)

export const concerns = (
  { incidente_id, ticket_id }: ProviderTicketRealtimeEvent,
  { id, id_incidente_velora }: Pick<ProviderTicketRecord, 'id' | 'id_incidente_velora'>,
): boolean => isSame(incidente_id, id_incidente_velora) || isSame(ticket_id, id)

/** The server tells everybody of a write, also the one who made it and reads its outcome anyway. */
const ECHO_MS = 2000

function useOwnWrites(): () => boolean {
  // Events before this moment count as echoes of an own write. 0 means none so far, and infinity
  // lasts for as long as a write is under way.
  const until = useRef(0)
  useEffect(() => {
    const stops = [
      router.on('start', ({ detail: { visit } }) => {
        // GET visits don't count; otherwise the reload after one event would silence the toast of
        // the next.
        if (visit.method !== 'get') until.current = Number.POSITIVE_INFINITY
      }),
      router.on('finish', ({ detail: { visit } }) => {
        if (visit.method !== 'get') until.current = Date.now() + ECHO_MS
      }),
    ]
    return () => {
      for (const stop of stops) stop()
    }
  }, [])
  return () => Date.now() < until.current
}

const reload = () => router.reload({ only: ['ticket', 'seriesARetirar', 'contactosComercio'] })

/** Keeps the page of a ticket up to date: whether it hears of changes, once that is known, and when the last one came. */
export function useTicketEvents(ticket: ProviderTicketRecord) {
  const tenant = useTenantId()
  const realtime = useRealtime()
  const isOwn = useOwnWrites()
  const [isConnected, setConnected] = useState<boolean>()
  const [updatedAt, setUpdatedAt] = useState<Date>()
  useEffect(
    () =>
      realtime?.onState(state => {
        // The first 'connecting' leaves the state undefined, so the page shows no badge yet. After
        // true, the same state means a lost connection and gives false.
        const isFirstTry = (known?: boolean) => known === undefined && state === 'connecting'
        setConnected(known => (isFirstTry(known) ? known : state === 'connected'))
      }),
    [realtime],
  )
  useReconnected(realtime, reload)

  const handlers = Object.fromEntries(
    Object.entries(NEWS).map(([name, news]) => [
      name,
      (event: ProviderTicketRealtimeEvent) => {
        if (!concerns(event, ticket)) return
        const [kind, text] = news(event)
        // An own write loses only its toast; the time and the reload still follow.
        if (!isOwn()) appToast[kind](text)
        setUpdatedAt(new Date())
        reload()
      },
    ]),
  )
  useChannel<Record<string, ProviderTicketRealtimeEvent>>(
    'public',
    tenant ? `empresa.${tenant}` : null,
    handlers,
  )
  // Without realtime or tenant there is no channel to hear, which gives a definite false instead
  // of the undefined of a connection still starting.
  return { isLive: realtime && tenant ? isConnected : false, updatedAt }
}
