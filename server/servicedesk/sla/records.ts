/*
 * Holds the SLA rules; unless told otherwise, they are active and never pause.
 */
import type { SlaRule } from '@/servicedesk/model/sla'
import { collection } from '../../core/records'

export const slaRules = collection<SlaRule>('qpl_sla', { defaults: { estados_pausa: [], activo: true } })
