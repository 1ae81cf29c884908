import type {
  Campaign,
  CampaignEvent,
  CampaignRecipient,
  CampaignSend,
  CampaignStep,
} from '@/messaging/model/campaigns'
import { broadcast } from '../../core/broadcast'
import { currentTenant } from '../../core/context'
import { later } from '../../core/later'
import { collection } from '../../core/records'

export type StoredStep = CampaignStep & { id: number }
export type StoredCampaign = Omit<Campaign, 'pasos'> & {
  pasos: StoredStep[]
  /** Who made it, and writes to its recipients. */
  creador_id: number
  /** When it looks at its recipients again. */
  tarea_id?: number | null
}
export type StoredRecipient = CampaignRecipient & {
  /** Steps that were sent or skipped. */
  pasos_hechos: number[]
  ultimo_envio_at?: string | null
  /** Opens the page that ends the messages, for whoever got one. */
  baja: string
  /** The same, in mails to a record that was merged into this one's. */
  bajas_previas?: string[]
}

export const campaigns = collection<StoredCampaign>('campanas', {
  defaults: { estado: 'borrador', pasos: [] },
})
export const recipients = collection<StoredRecipient>('campana_destinatarios', {
  defaults: { estado: 'pendiente', pasos_hechos: [] },
})
export const sends = collection<CampaignSend>('campana_envios', { defaults: { estado: 'pendiente' } })
export const events = collection<CampaignEvent>('campana_eventos')

const PAUSE = 2000
const announcedUntil = new Map<number, number>()

/** Hundreds of messages change a campaign at once: its open pages hear of it every other second. */
export function announce(id: number) {
  const company = currentTenant()
  if ((announcedUntil.get(id) ?? 0) > Date.now()) return
  announcedUntil.set(id, Date.now() + PAUSE)
  later(PAUSE, () => broadcast(`empresa.${company}`, '.CampanaEvent', { id, accion: 'updated' }))
}

export function note(recipient: { id: number; campana_id: number }, tipo: string, envio_id?: number | null) {
  // People go on reading mails of a campaign that was deleted.
  if (!campaigns.find(recipient.campana_id)) return
  events.create({
    campana_id: recipient.campana_id,
    destinatario_id: recipient.id,
    envio_id: envio_id ?? null,
    tipo,
  })
  announce(recipient.campana_id)
}
