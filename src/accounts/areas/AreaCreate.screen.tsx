import { Head, useForm } from '@inertiajs/react'
import { Building2 } from 'lucide-react'
import { useState } from 'react'
import { AreaFields, type AreaFormFields, fieldsOf } from '@/accounts/areas/AreaFields'
import { readStored, removeStored, writeStored } from '@/lib/storage'
import { forgetWhenSent } from '@/offline/queue/forgetWhenSent'
import { usePendingEntries } from '@/offline/queue/pendingEntries'
import { isQueued } from '@/offline/queue/queuedPage'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useDraft } from '@/shell/forms/useDraft'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { ConnectionBadge } from '@/ui/ConnectionBadge'

const DRAFT = 'draftAreaCreate'
const PENDING = 'pendingAreaCreate'

export default function AreaCreate() {
  const { isOnline } = useOnlineStatus()
  const form = useForm<AreaFormFields>(() => ({ ...fieldsOf(), ...readStored<AreaFormFields>(DRAFT) }))
  const [isPending, setIsPending] = useState(false)
  const { data, errors, processing } = form
  useDraft(DRAFT, data.nombre_area || data.descripcion_area ? data : null, 2000)

  usePendingEntries(PENDING, ({ nombre_area, descripcion_area, estado }: AreaFormFields) => ({
    method: 'POST',
    url: route('areas.store'),
    data: { nombre_area, descripcion_area, estado },
  }))

  const submit = () => {
    form.post(route('areas.store'), {
      onSuccess: page => {
        removeStored(DRAFT)
        if (!isQueued(page)) return removeStored(PENDING)
        writeStored(PENDING, { ...data, timestamp: Date.now(), requestId: page.requestId })
        forgetWhenSent(page, DRAFT, PENDING)
        setIsPending(true)
        alert('Sin conexión. Los datos se guardarán y enviarán automáticamente cuando regrese la conexión.')
      },
    })
  }
  const list = route('areas.index')
  return (
    <AppLayout
      header={
        <PageHeader
          title="Crear Área"
          subtitle="Crear nueva área organizacional"
          icon={<Building2 />}
          badge={<ConnectionBadge isOnline={isOnline} online="Online" offline="Offline" />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title="Crear Área" />
      {isPending && (
        <Alert>Área guardada localmente. Se enviará automáticamente cuando regrese la conexión.</Alert>
      )}
      <FormCard
        title="Información del Área"
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText="Crear Área"
            busy={processing}
            disabled={!data.nombre_area.trim() || (isPending && !form.isDirty)}
          />
        }
      >
        <AreaFields
          fields={data}
          errors={errors}
          onChange={changes => form.setData(now => ({ ...now, ...changes }))}
        />
      </FormCard>
    </AppLayout>
  )
}
