import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { dayOf } from '@/lib/format'
import { request } from '@/lib/http'

export type PeriodKind = 'mes' | 'semana' | 'rango'
export type Filtros = {
  tipo?: PeriodKind | null
  fecha?: string | null
  fecha_inicio?: string | null
  fecha_fin?: string | null
}
export type AskedPeriod = { filtro: PeriodKind; fecha: string; fecha_inicio: string; fecha_fin: string }

export type DashboardMetricsReply = {
  success?: boolean
  data?: unknown
  periodo?: { descripcion?: string } | null
  error?: string
}

const periodOf = ({ tipo, fecha, fecha_inicio, fecha_fin }: Filtros): AskedPeriod => ({
  filtro: tipo || 'mes',
  fecha: fecha || dayOf(new Date()).slice(0, 7),
  fecha_inicio: fecha_inicio || '',
  fecha_fin: fecha_fin || '',
})

/** What a tab shows, and of which days it is. */
type Known = { data: unknown; description?: string }

const NO_ANSWER = 'Error de conexión al obtener métricas'

async function read(url: string, query: Record<string, string>): Promise<DashboardMetricsReply> {
  try {
    const { status, data } = await request<DashboardMetricsReply & { message?: string }>('GET', url, {
      query,
    })
    if (typeof data !== 'object' || data === null) return { error: NO_ANSWER }
    // An ended session or a missing permission is told by no dashboard.
    return [401, 403, 419].includes(status) ? { error: data.message } : data
  } catch {
    return { error: NO_ANSWER }
  }
}

/**
 * The figures of a dashboard, tab by tab. An answer counts only while nothing newer was asked for its tab and the
 * figures weren't thrown away since: those of one month never stand under the name of another.
 */
export function useMetrics(family: string, filtros: Filtros, silentTabs: string[] = [], first = 'resumen') {
  const [tab, setTab] = useState(first)
  const [period, setPeriod] = useState(() => periodOf(filtros))
  const [inForce, setInForce] = useState(period)
  const [figures, setFigures] = useState<Record<string, Known>>({})
  const [description, setDescription] = useState<string>()
  const [error, setError] = useState<string>()
  /** The newest question of each tab that still waits. */
  const [waiting, setWaiting] = useState<Record<string, number>>({})
  const newest = useRef<Record<string, number>>({})
  const asked = useRef(0)
  const validFrom = useRef(0)
  /** What is on screen, also for whatever began some renderings ago. */
  const chosen = useRef({ tab, period })

  const ask = async () => {
    const { tab: wanted, period } = chosen.current
    setInForce(period)
    if (silentTabs.includes(wanted)) return
    const question = ++asked.current
    newest.current[wanted] = question
    setWaiting(now => ({ ...now, [wanted]: question }))
    setError(undefined)
    const { filtro, fecha, fecha_inicio, fecha_fin } = period
    const reply = await read(route(`${family}.metricas`), {
      tab: wanted,
      filtro,
      fecha,
      ...(filtro === 'rango' && { fecha_inicio, fecha_fin }),
    })
    if (newest.current[wanted] !== question) return
    setWaiting(now => ({ ...now, [wanted]: 0 }))
    if (question <= validFrom.current) return
    if (reply.success === true) {
      const description = reply.periodo?.descripcion
      setFigures(now => ({ ...now, [wanted]: { data: reply.data, description } }))
      setDescription(description)
    } else {
      // No name of other days stands above figures that aren't there.
      setDescription(undefined)
      setError(reply.error || 'Error desconocido')
    }
  }

  /** Nothing of what is known or on its way holds any longer. */
  const renew = () => {
    validFrom.current = asked.current
    setFigures({})
    void ask()
  }
  const start = useEffectEvent(() => void ask())
  useEffect(() => start(), [])

  return {
    tab,
    open: (next: string) => {
      chosen.current.tab = next
      setTab(next)
      void ask()
    },
    period,
    /** What was asked for last; `period` may have been changed since. */
    inForce,
    change: (changes: Partial<AskedPeriod>) => {
      chosen.current.period = { ...chosen.current.period, ...changes }
      setPeriod(chosen.current.period)
    },
    // Earlier figures may still stand there once newer ones of another tab have come.
    description: figures[tab] ? figures[tab].description : description,
    error,
    data: figures[tab]?.data,
    loading: Boolean(waiting[tab]),
    isBusy: Object.values(waiting).some(Boolean),
    renew,
    clearCache: async () => {
      try {
        await request('POST', route(`${family}.clear-cache`))
      } catch {
        return
      }
      renew()
    },
  }
}
