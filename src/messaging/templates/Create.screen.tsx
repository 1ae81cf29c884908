/*
 * Page for a new template. It hands its props on to DesignForm without a design, which makes the
 * form start from blank fields, leave the name, number and language open to choice, and send a
 * POST to the store route. The help sheet is passed in from here and ends up as the action of the
 * form's first card.
 */
import { Head } from '@inertiajs/react'
import { WhatsAppHelpSheet } from '@/messaging/help/WhatsAppHelpSheet'
import { DesignForm, type DesignPageProps } from '@/messaging/templates/DesignForm'
import { plantillaHelpContent } from '@/messaging/templates/plantillaHelpContent'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'

export default function Create(props: DesignPageProps) {
  return (
    <AppLayout
      header={
        <PageHeader
          title="Nueva plantilla"
          subtitle="WhatsApp la revisa antes de que se pueda enviar"
          actions={[backAction(route('whatsapp.chat-oficial.plantillas.index'))]}
        />
      }
    >
      <Head title="Nueva plantilla" />
      <DesignForm
        {...props}
        codePlaceholder="Ejemplo de código (ej: ABC123)"
        help={<WhatsAppHelpSheet {...plantillaHelpContent} />}
      />
    </AppLayout>
  )
}
