/*
 * Creates an area through a form that can also keep it on the device. `useOfflineForm` holds the
 * fields, errors and draft and does the sending; `AreaFields` draws the inputs and reports changes
 * back to it. An area that was queued is announced above the form.
 */
import { Head } from '@inertiajs/react'
import { Building2 } from 'lucide-react'
import { AreaFields, fieldsOf } from '@/accounts/areas/AreaFields'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useOfflineForm } from '@/shell/forms/useOfflineForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { ConnectionBadge } from '@/ui/ConnectionBadge'

export default function AreaCreate() {
  // Without an area, `fieldsOf` gives empty texts and an area that is switched on.
  const form = useOfflineForm(fieldsOf())
  // The name is trimmed for the submit button's check, so three spaces leave it disabled.
  // `form.canSend` has to hold as well.
  const { fields } = form
  const list = route('areas.index')
  return (
    <AppLayout
      header={
        <PageHeader
          title="Crear Área"
          subtitle="Crear nueva área organizacional"
          icon={<Building2 />}
          badge={<ConnectionBadge isOnline={form.isOnline} online="Online" offline="Offline" />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title="Crear Área" />
      {form.kept === 'queued' && (
        <Alert>Área guardada localmente. Se enviará automáticamente cuando regrese la conexión.</Alert>
      )}
      <FormCard
        title="Información del Área"
        draft={form.draft}
        onSubmit={() => void form.send('POST', route('areas.store'))}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText="Crear Área"
            busy={form.busy}
            disabled={!fields.nombre_area.trim() || !form.canSend}
          />
        }
      >
        <AreaFields fields={fields} errors={form.errors} onChange={form.change} />
      </FormCard>
    </AppLayout>
  )
}
