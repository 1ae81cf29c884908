/*
 * Declares the collections of the CRM, each with the type of its records and, for most, the values
 * that a new record starts with. It also registers open deals and unfinished tasks as work that a
 * person holds. Both registrations happen when the module is loaded, while their counts run later,
 * inside the callbacks.
 */
import type { CrmActivity } from '@/crm/model/activities'
import type { CrmCompany } from '@/crm/model/companies'
import type { CrmContact } from '@/crm/model/contacts'
import { type Currency, type Deal, dealIsOpen, type PipelineStage, type StageMove } from '@/crm/model/deals'
import type { Proposal } from '@/crm/model/proposals'
import type { CrmTask } from '@/crm/model/tasks'
import { holdsWork } from '../accounts/users/openWork'
import { collection } from '../core/records'

/** Where the phones have a table of the same records, the collection has its name. */
export const companies = collection<CrmCompany>('crm_empresas', {
  defaults: { estado: 'lead', habilitado: true },
})
export const contacts = collection<CrmContact>('crm_contactos', {
  defaults: { es_principal: false, valores_custom: [] },
})
export const deals = collection<Deal>('crm_deals', { defaults: { etapa: 'prospecto' } })
/** How deals went through their stages, from the first day on: `server/crm/deals/stageMoves.ts` writes it down. */
export const stageMoves = collection<StageMove>('crm_deal_movimientos')
/**
 * A new stage starts as neither closing nor won, with a chance of 10 percent.
 */
export const pipelineStages = collection<PipelineStage>('crm_etapas', {
  defaults: {
    color: '#3b82f6',
    probabilidad_default: 10,
    es_cierre: false,
    es_ganado: false,
    habilitado: true,
  },
})
export const currencies = collection<Currency>('crm_monedas', {
  defaults: { simbolo: '$', es_default: false, habilitado: true },
})
export const activities = collection<CrmActivity>('crm_actividades', {
  defaults: { tipo: 'nota', completada: false, archivos: [] },
})
export const tasks = collection<CrmTask>('crm_tareas', {
  defaults: { prioridad: 'media', estado: 'pendiente', todo_el_dia: false },
})
export const proposals = collection<Proposal>('crm_propuestas', { defaults: { estado: 'borrador' } })

// Compares the assignee with the person asked about; deals that `dealIsOpen` rejects hold nobody
// back.
holdsWork('negocio abierto', 'negocios abiertos', person =>
  deals.count(deal => deal.asignado_a === person && dealIsOpen(deal)),
)
// Names the two finished states, so a task in any other state counts, including the 'pendiente'
// that new tasks start with.
holdsWork('tarea de la agenda', 'tareas de la agenda', person =>
  tasks.count(
    ({ asignado_a, estado }) => asignado_a === person && !['completada', 'cancelada'].includes(estado),
  ),
)
