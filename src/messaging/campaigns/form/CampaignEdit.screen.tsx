import { Head } from '@inertiajs/react'
import { Megaphone } from 'lucide-react'
import { CampaignForm, type CampaignFormProps } from '@/messaging/campaigns/form/CampaignForm'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'

export default function CampaignEditPage(props: Required<CampaignFormProps>) {
  return (
    <AppLayout
      header={
        <PageHeader
          title="Editar Campaña"
          subtitle="Los cambios valen para quienes aún no reciben cada paso"
          icon={<Megaphone />}
          actions={[backAction(route('crm.herramientas.campanas.show', props.campana.id))]}
        />
      }
    >
      <Head title="Editar Campaña" />
      <CampaignForm {...props} />
    </AppLayout>
  )
}
