/*
 * Page for changing an existing campaign, with the same form as the one for a new campaign. It
 * also listens on the tenant's private channel, and an event about this campaign asks for a
 * reload.
 */
import { Head } from '@inertiajs/react'
import { Megaphone } from 'lucide-react'
import { useChannel } from '@/lib/useChannel'
import { useTenantId } from '@/lib/useTenantId'
import { CampaignForm, type CampaignFormProps } from '@/messaging/campaigns/form/CampaignForm'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { useGatheredReload } from '@/shell/realtime/gatheredReload'

/**
 * `Required` matters: without `pasos_enviados` the form would fall back to an empty list and treat
 * no step as sent.
 */
export default function CampaignEditPage(props: Required<CampaignFormProps>) {
  const { id } = props.campana
  const reload = useGatheredReload()
  // A colleague may begin it under the hands of whoever writes here.
  useChannel<{ '.CampanaEvent': { id: number } }>('private', `empresa.${useTenantId()}`, {
    '.CampanaEvent': changed => {
      // The channel is the tenant's, not the campaign's, so events with another id are passed
      // over.
      if (changed.id === id) reload()
    },
  })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Editar Campaña"
          subtitle="Los cambios valen para quienes aún no reciben cada paso"
          icon={<Megaphone />}
          actions={[backAction(route('crm.herramientas.campanas.show', id))]}
        />
      }
    >
      <Head title="Editar Campaña" />
      <CampaignForm {...props} />
    </AppLayout>
  )
}
