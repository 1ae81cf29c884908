/*
 * Page for an existing template. It takes the template out of the page props and passes the rest
 * to DesignForm, where the design makes the form send a PUT and lock the name, number and
 * language. Above the form stand alerts that depend on the review state.
 */
import { Head } from '@inertiajs/react'
import { canBeChanged, type TemplateDesign } from '@/messaging/model/templateDesign'
import { DesignForm, type DesignPageProps } from '@/messaging/templates/DesignForm'
import { TemplateStatusBadge } from '@/messaging/templates/TemplateStatusBadge'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'

export default function Edit({ plantilla, ...props }: DesignPageProps & { plantilla: TemplateDesign }) {
  const { name, estado, motivo_rechazo } = plantilla
  // The rejection reason needs both the REJECTED state and a text, so an old reason isn't shown
  // under another state. The last alert follows canBeChanged alone and can therefore appear
  // together with one of the others.
  return (
    <AppLayout
      header={
        <PageHeader
          title={name}
          badge={<TemplateStatusBadge estado={estado} />}
          actions={[backAction(route('whatsapp.chat-oficial.plantillas.index'))]}
        />
      }
    >
      <Head title={`Editar ${name}`} />
      {estado === 'REJECTED' && motivo_rechazo && <Alert tone="error">{motivo_rechazo}</Alert>}
      {estado === 'APPROVED' && (
        <Alert tone="warning">
          Con cada cambio WhatsApp la revisa de nuevo. Hasta que la apruebe no se puede enviar.
        </Alert>
      )}
      {!canBeChanged(plantilla) && (
        <Alert tone="warning">En su estado actual WhatsApp no acepta cambios a esta plantilla.</Alert>
      )}
      <DesignForm {...props} design={plantilla} codePlaceholder="Ejemplo de código" />
    </AppLayout>
  )
}
