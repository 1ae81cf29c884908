import type {
  CampoLabels,
  CrmContactoEtapa,
  CrmContactoSubEtapa,
  CrmContactoTipo,
} from '@/crm/model/catalogues'
import type { CrmContact } from '@/crm/model/contacts'

/** A contact as lists get it. */
export type ContactRow = CrmContact & { crm_empresa?: CompanyChoice | null }
export type CompanyChoice = { id: number; nombre_empresa: string }
export type Assignee = { id: number; name: string }

/** What the company calls the stages and kinds of its contacts: it comes with each of these screens. */
export type ContactCatalogues = {
  etapas?: CrmContactoEtapa[]
  subEtapas?: CrmContactoSubEtapa[]
  tipos?: CrmContactoTipo[]
  campoLabels?: CampoLabels
  /** Whether contacts belong to companies of the CRM. */
  usaEmpresasCrm?: boolean
}
