import { Building2 } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { AdminFields, NO_ADMIN } from '@/accounts/companies/AdminFields'
import { CompanyFields, fieldsOf } from '@/accounts/companies/CompanyFields'
import { AsideFormPage } from '@/accounts/forms/AsideFormPage'
import { readStored } from '@/lib/storage'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { useLocalCopy } from '@/shell/forms/useLocalCopy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import type { Country } from '@/shell/places/geography'
import { Alert } from '@/ui/Alert'

const DRAFT = 'empresa_create_draft'
const EMPTY = { ...fieldsOf(), ...NO_ADMIN }
type Fields = typeof EMPTY
type Draft = Partial<Fields> & { timestamp: number }

/** Secrets and files stay out of the browser's storage. */
const UNKEPT = ['admin_password', 'admin_password_confirmation', 'logo_empresa']
const draftOf = (fields: object) =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => name in EMPTY && !UNKEPT.includes(name)))

export default function CompanyCreate({ paises = [] }: { paises?: Country[] }) {
  const { isOnline } = useOnlineStatus()
  const form = useWriteForm<Fields>(EMPTY)
  const { fields, errors, change, changed } = form
  const [found, setFound] = useState(() => readStored<Draft>(DRAFT))

  const copy = useLocalCopy(DRAFT, draftOf(fields), { action: 'create' }, changed && !isOnline)

  useConnectionChange(() => changed && change({ id_region: '', id_ciudad: '' }))

  const submit = async () => {
    if (!isOnline) return copy.keep()
    const outcome = await form.send('POST', route('empresas.store'))
    if (outcome.kind === 'recorded') copy.discard()
  }
  const restore = (draft: Draft) => {
    change(draftOf(draft))
    setFound(undefined)
  }
  return (
    <AsideFormPage
      title="Nueva Empresa"
      subtitle="La empresa y la persona que la administra"
      icon={<Building2 />}
      listHref={route('empresas.index')}
      isOnline={isOnline}
      unsaved={changed}
      busy={form.busy}
      canSend
      submitText={isOnline ? 'Crear Empresa' : 'Guardar Borrador'}
      onSubmit={submit}
      notice={
        <>
          {found && !changed && (
            <DraftNotice
              name={found.nombre_empresa}
              savedAt={found.timestamp}
              onRestore={() => restore(found)}
              onDiscard={() => {
                copy.discard()
                setFound(undefined)
              }}
            />
          )}
          {!isOnline && changed && copy.exists && (
            <Alert>
              Lo escrito quedó guardado en este dispositivo, sin contraseñas. Envíalo con conexión.
            </Alert>
          )}
        </>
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
