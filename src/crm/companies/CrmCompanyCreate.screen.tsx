import { type CompanyChoices, CompanyForm } from '@/crm/companies/CompanyForm'
import { useCompanyForm } from '@/crm/companies/useCompanyForm'
import { useListAsLeft } from '@/shell/lists/listAsLeft'

export default function CrmCompanyCreate(choices: CompanyChoices) {
  return (
    <CompanyForm
      form={useCompanyForm()}
      title="Nueva Empresa"
      submitText="Crear Empresa"
      backHref={useListAsLeft(route('crm.empresas.index'))}
      choices={choices}
    />
  )
}
