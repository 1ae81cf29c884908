/*
 * Declares the stored lists behind the CRM's forms, for contacts and for companies, plus the
 * labels of renamed contact fields. The routes in catalogues.ts read and change these collections,
 * and count their use before an entry goes.
 */
import type {
  CampoLabels,
  CompanyStateEntry,
  CrmCampoCustom,
  CrmContactoEtapa,
  CrmContactoSubEtapa,
  CrmContactoTipo,
  CrmRolDecision,
  EmpresaCatalogoItem,
} from '@/crm/model/catalogues'
import { collection } from '../core/records'

/**
 * Shared by the lists whose entries carry a colour; custom fields have defaults of their own.
 */
const usual = { color: '#3B82F6', es_predeterminado: false }

/**
 * The number of sub-stages isn't stored: it is counted whenever a stage is shown, so it can't fall
 * behind.
 */
export const contactStages = collection<Omit<CrmContactoEtapa, 'sub_etapas_count'>>('crm_contacto_etapas', {
  defaults: usual,
})
export const contactSubStages = collection<CrmContactoSubEtapa>('crm_contacto_sub_etapas', {
  defaults: usual,
})
export const contactTypes = collection<CrmContactoTipo>('crm_contacto_tipos', { defaults: usual })
export const decisionRoles = collection<CrmRolDecision>('crm_roles_decision', { defaults: usual })
export const customFields = collection<CrmCampoCustom>('crm_contacto_campos', {
  defaults: { tipo: 'text', opciones: [], es_requerido: false },
})
export const companyIndustries = collection<EmpresaCatalogoItem>('crm_empresa_industrias', {
  defaults: usual,
})
export const companySizeEntries = collection<EmpresaCatalogoItem>('crm_empresa_tamanos', { defaults: usual })
export const companyStateEntries = collection<CompanyStateEntry>('crm_empresa_estados', { defaults: usual })
export const companyOrigins = collection<EmpresaCatalogoItem>('crm_empresa_origenes', { defaults: usual })

/**
 * Used as a single row: the labels route updates the first one or creates it, and campoLabels
 * reads the first, or gives {} when there is none.
 */
export const storedLabels = collection<{ id: number; labels: CampoLabels }>('crm_campo_labels')
/** How the company calls the contact fields that it renamed. */
export const campoLabels = (): CampoLabels => storedLabels.all()[0]?.labels ?? {}
