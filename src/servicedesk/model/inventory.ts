import { defineVocabulary } from '@/ui/vocabulary'
import type { MerchantRecord } from './merchant'

type Text = string | null | undefined

/**
 * A payment terminal on its way back to the acquirer: expected at a merchant, picked up by a technician, received in
 * the warehouse, returned under a dispatch guide.
 */
export type TerminalSerialRecord = {
  id: number
  /** In capitals. */
  serie: string
  modelo?: Text
  estado: string
  id_incidente?: number | null
  incidente?: { id: number; ticket_qpl_interno?: Text } | null
  observaciones?: Text
  fecha_retiro?: Text
  fecha_devolucion?: Text
  numero_guia_despacho?: Text
  ddll?: Text
  /** The equipment's value in pesos. */
  valorizado?: number
  codigo_comercio?: Text
  comercio?: Pick<
    MerchantRecord,
    'codigo_comercio' | 'nombre_fantasia' | 'razon_social' | 'region' | 'comuna'
  > | null
  /** Who picked it up, and the photos of it. */
  tecnico_id?: number | null
  fotos?: string[]
  /** It left the merchant. */
  retirada?: boolean
  retirada_at?: Text
  created_at?: string
  updated_at?: string
  /** Each state it came into, the first one first. */
  historial?: SerialStep[]
}

export type SerialStep = {
  estado: string
  fecha: string
  usuario?: Text
  observaciones?: Text
  numero_guia_despacho?: Text
}

export const inventoryStates = defineVocabulary({
  atendida: { label: 'Atendida', tone: 'warning' },
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  verificada: { label: 'Verificada', tone: 'info' },
  retirada: { label: 'Retirada', tone: 'primary' },
  devuelta: { label: 'Devuelta', tone: 'success' },
  descartada: { label: 'Descartada', tone: 'error' },
})
