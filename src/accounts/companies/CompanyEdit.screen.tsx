import { useForm } from '@inertiajs/react'
import { Building2 } from 'lucide-react'
import { CompanyFields, fieldsOf } from '@/accounts/companies/CompanyFields'
import { CompanyLinks } from '@/accounts/companies/CompanyLinks'
import { AsideFormPage } from '@/accounts/forms/AsideFormPage'
import type { Company } from '@/accounts/model/companies'
import type { Country } from '@/accounts/model/geography'
import { useOnlineStatus } from '@/offline/useOnlineStatus'

export default function CompanyEdit({ empresa, paises = [] }: { empresa: Company; paises?: Country[] }) {
  const { isOnline } = useOnlineStatus()
  const form = useForm(fieldsOf(empresa))
  return (
    <AsideFormPage
      title="Editar Empresa"
      subtitle={empresa.nombre_empresa}
      icon={<Building2 />}
      listHref={route('empresas.index')}
      isOnline={isOnline}
      unsaved={form.isDirty}
      busy={form.processing}
      submitText="Guardar Cambios"
      // Browsers can't put files: the method travels as a field.
      onSubmit={() => {
        form.transform(data => ({ ...data, _method: 'put' }))
        form.post(route('empresas.update', empresa.id), { forceFormData: true })
      }}
      aside={<CompanyLinks company={empresa} />}
    >
      <CompanyFields
        countries={paises}
        fields={form.data}
        errors={form.errors}
        onChange={changes => form.setData(data => ({ ...data, ...changes }))}
        isOnline={isOnline}
        logo={empresa.logo_empresa}
      />
    </AsideFormPage>
  )
}
