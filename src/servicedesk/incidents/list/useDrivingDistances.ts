import { useEffect, useState } from 'react'
import { call } from '@/lib/http'
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'

export type DrivingDistance = { distancia_metros: number; duracion_texto?: string | null }
export type DrivingDistances = Record<string, DrivingDistance>

/** The server asks a maps service for so many at once. */
const MOST = 25
const NONE: DrivingDistances = {}

type Point = { lat: number; lng: number }

/** How far it is by car from a point to the incidents on screen. Only the answer for the present ones counts. */
export function useDrivingDistances(point: Point | undefined, rows: IncidentRow[]) {
  const ids = rows
    .filter(({ latitud, longitud }) => latitud && longitud)
    .slice(0, MOST)
    .map(({ id }) => id)
  const question =
    point && ids.length
      ? JSON.stringify({ origin_lat: point.lat, origin_lng: point.lng, incidente_ids: ids })
      : null
  const [answer, setAnswer] = useState<{ question: string; distances: DrivingDistances }>()

  useEffect(() => {
    if (!question) return
    const asking = new AbortController()
    const ask = async () => {
      const reply = await call<{ distancias?: DrivingDistances }>(
        'POST',
        route('qpl.incidentes.calcular-distancias-driving'),
        { body: JSON.parse(question), signal: asking.signal },
      ).catch(() => undefined)
      if (!asking.signal.aborted) setAnswer({ question, distances: reply?.distancias ?? NONE })
    }
    void ask()
    return () => asking.abort()
  }, [question])

  const isAnswered = answer?.question === question
  return {
    distanciasDriving: isAnswered && answer ? answer.distances : NONE,
    calculandoDistancias: question !== null && !isAnswered,
  }
}
