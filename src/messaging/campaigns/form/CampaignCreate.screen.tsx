/*
 * Page for a new campaign: it hands its props to `CampaignForm` untouched, under a header that
 * leads back to the campaign list.
 */
import { Head } from '@inertiajs/react'
import { Megaphone } from 'lucide-react'
import { CampaignForm, type CampaignFormProps } from '@/messaging/campaigns/form/CampaignForm'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'

/**
 * Whether the form creates or edits hangs on `campana` in these props, not on the page.
 */
export default function CampaignCreatePage(props: CampaignFormProps) {
  return (
    <AppLayout
      header={
        <PageHeader
          title="Nueva Campaña"
          subtitle="Emails y mensajes de WhatsApp en varios pasos"
          icon={<Megaphone />}
          actions={[backAction(route('crm.herramientas.campanas.index'))]}
        />
      }
    >
      <Head title="Nueva Campaña" />
      <CampaignForm {...props} />
    </AppLayout>
  )
}
