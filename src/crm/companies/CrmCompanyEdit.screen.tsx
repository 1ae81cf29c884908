/*
 * Fills the shared company form from an existing company and leads back to that company's page.
 * The outer component only sets a key, so the form state lives in the inner one and starts afresh
 * when the id changes.
 */
import { type CompanyChoices, CompanyForm } from '@/crm/companies/CompanyForm'
import type { EditedCompany } from '@/crm/companies/companyFields'
import { useCompanyForm } from '@/crm/companies/useCompanyForm'

type CrmCompanyEditProps = CompanyChoices & { empresa: EditedCompany }

/** Another company is another form. */
export default function CrmCompanyEdit(props: CrmCompanyEditProps) {
  return <EditForm key={props.empresa.id} {...props} />
}

function EditForm({ empresa, ...choices }: CrmCompanyEditProps) {
  return (
    <CompanyForm
      form={useCompanyForm(empresa)}
      title="Editar Empresa"
      subtitle={empresa.nombre_empresa}
      submitText="Guardar Cambios"
      backHref={route('crm.empresas.show', empresa.id)}
      storedLogo={empresa.logo}
      choices={choices}
    />
  )
}
