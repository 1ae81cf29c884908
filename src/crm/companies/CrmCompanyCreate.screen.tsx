/*
 * Builds the page for a new company: the hook is called without one, and the props pass whole as
 * choices.
 */
import { type CompanyChoices, CompanyForm } from '@/crm/companies/CompanyForm'
import { useCompanyForm } from '@/crm/companies/useCompanyForm'

export default function CrmCompanyCreate(choices: CompanyChoices) {
  return (
    <CompanyForm
      form={useCompanyForm()}
      title="Nueva Empresa"
      submitText="Crear Empresa"
      backHref={route('crm.empresas.index')}
      choices={choices}
    />
  )
}
