/*
 * Edits an existing company with the same fields as the creation page, but without an
 * administrator; links to the company's other pages stand beside them. The company seeds the form
 * through `fieldsOf`, and submitting puts the fields to its update route.
 */
import { Building2 } from 'lucide-react'
import { CompanyFields, fieldsOf } from '@/accounts/companies/CompanyFields'
import { CompanyLinks } from '@/accounts/companies/CompanyLinks'
import { AsideFormPage } from '@/accounts/forms/AsideFormPage'
import type { Company } from '@/accounts/model/companies'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import type { Country } from '@/shell/places/geography'

export default function CompanyEdit({ empresa, paises = [] }: { empresa: Company; paises?: Country[] }) {
  const { isOnline } = useOnlineStatus()
  // The form's `logo_empresa` starts as null and holds only a newly picked file. The logo already
  // stored is therefore handed to `CompanyFields` separately.
  const form = useWriteForm(fieldsOf(empresa), { isEdit: true })
  return (
    <AsideFormPage
      title="Editar Empresa"
      subtitle={empresa.nombre_empresa}
      icon={<Building2 />}
      listHref={route('empresas.index')}
      isOnline={isOnline}
      unsaved={form.changed}
      draft={form.draft}
      busy={form.busy}
      submitText="Guardar Cambios"
      onSubmit={() => form.send('PUT', route('empresas.update', empresa.id))}
      aside={<CompanyLinks company={empresa} />}
    >
      <CompanyFields
        countries={paises}
        fields={form.fields}
        errors={form.errors}
        onChange={form.change}
        isOnline={isOnline}
        logo={empresa.logo_empresa}
      />
    </AsideFormPage>
  )
}
