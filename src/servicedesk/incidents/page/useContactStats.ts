import { useEffect, useState } from 'react'
import { call } from '@/lib/http'
import { type ContactoWhatsAppStats, NOTHING_SENT } from '@/servicedesk/model/templateSends'

type Stats = Record<number, ContactoWhatsAppStats>

/** What each contact got by template for this incident; it appears once all are known. */
export function useContactStats(incidenteId: number, contacts: { id: number }[]): Stats {
  const [stats, setStats] = useState<Stats>({})
  const ids = contacts.map(({ id }) => id).join()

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
  }, [incidenteId, ids])
  return stats
}
