/*
 * Keeps the forms and their answers, each answer tied to its form by whatsapp_flow_id.
 */
import type { FlowResponseRecord, WhatsAppFlowRecord } from '@/messaging/model/whatsappFlows'
import { collection } from '../../core/records'

/**
 * Screens can't be null here, which the empty default upholds for new records.
 */
export type StoredFlow = WhatsAppFlowRecord & { pantallas: NonNullable<WhatsAppFlowRecord['pantallas']> }
export const flows = collection<StoredFlow>('whatsapp_flows', {
  defaults: { status: 'DRAFT', pantallas: [] },
})
export const flowResponses = collection<FlowResponseRecord & { whatsapp_flow_id: number }>(
  'whatsapp_flow_respuestas',
  { defaults: { completado: false } },
)
