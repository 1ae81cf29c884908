import { useEffect, useState } from 'react'
import { call } from '@/lib/http'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { type ContactoWhatsAppStats, NOTHING_SENT } from '@/servicedesk/model/templateSends'

type Stats = Record<number, ContactoWhatsAppStats>

/** What each contact got by template for this incident; it appears once all are known. */
export function useContactStats({ id: incidenteId, updated_at, comercio }: IncidentRecord): Stats {
  const [stats, setStats] = useState<Stats>({})
  const ids = (comercio?.contactos ?? []).map(({ id }) => id).join()

  // A message that was sent changes the incident too, so its last change asks again.
  useEffect(() => {
    if (!ids) return
    const asking = new AbortController()
    const { signal } = asking
    const ask = async (contactoId: string) => {
      const url = route('qpl.incidentes.contactos.whatsapp-stats', { incidenteId, contactoId })
      const known = await call<ContactoWhatsAppStats>('GET', url, { signal }).catch(() => NOTHING_SENT)
      return [contactoId, known] as const
    }
    void Promise.all(ids.split(',').map(ask)).then(entries => {
      if (!signal.aborted) setStats(Object.fromEntries(entries))
    })
    return () => asking.abort()
  }, [incidenteId, ids, updated_at])
  return stats
}
