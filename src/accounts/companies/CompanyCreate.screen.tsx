/*
 * Creates a company together with its first account through a single form. Both halves read from
 * and write to the same `useWriteForm` state, which is why the country picked among the company's
 * fields can steer the document field of the administrator. Submitting posts everything at once to
 * the store route. A change of connection clears the places below the country.
 */
import { Building2 } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { AdminFields, NO_ADMIN } from '@/accounts/companies/AdminFields'
import { CompanyFields, fieldsOf } from '@/accounts/companies/CompanyFields'
import { AsideFormPage } from '@/accounts/forms/AsideFormPage'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import type { Country } from '@/shell/places/geography'
import { Alert } from '@/ui/Alert'

/**
 * Built once for the module, so renders share one starting object.
 */
const EMPTY = { ...fieldsOf(), ...NO_ADMIN }

export default function CompanyCreate({ paises = [] }: { paises?: Country[] }) {
  const { isOnline } = useOnlineStatus()
  const form = useWriteForm(EMPTY)
  const { fields, errors, change, changed } = form

  // The country stays because its list came with the page. An untouched form already starts with
  // both values empty.
  useConnectionChange(() => changed && change({ id_region: '', id_ciudad: '' }))

  return (
    <AsideFormPage
      title="Nueva Empresa"
      subtitle="La empresa y la persona que la administra"
      icon={<Building2 />}
      listHref={route('empresas.index')}
      isOnline={isOnline}
      unsaved={changed}
      busy={form.busy}
      draft={form.draft}
      submitText="Crear Empresa"
      onSubmit={() => form.send('POST', route('empresas.store'))}
      notice={
        !isOnline &&
        changed && (
          <Alert>Lo escrito quedó guardado en este dispositivo, sin contraseñas. Envíalo con conexión.</Alert>
        )
      }
      aside={
        <AdminFields
          countries={paises}
          country={fields.id_pais}
          fields={fields}
          errors={errors}
          onChange={change}
        />
      }
    >
      <CompanyFields
        countries={paises}
        fields={fields}
        errors={errors}
        onChange={change}
        isOnline={isOnline}
      />
    </AsideFormPage>
  )
}

/** What was chosen from the server's lists has to be chosen again once they can't be asked, or can be again. */
function useConnectionChange(act: () => void): void {
  // The effect event runs the latest `act`, so listeners added once on mount still see the current
  // fields. Calling `act` directly would hold on to the closure of the first render, in which
  // nothing had changed yet.
  const changed = useEffectEvent(act)
  useEffect(() => {
    const listener = () => changed()
    window.addEventListener('online', listener)
    window.addEventListener('offline', listener)
    return () => {
      window.removeEventListener('online', listener)
      window.removeEventListener('offline', listener)
    }
  }, [])
}
