/*
 * Puts together the settings page for WhatsApp conversations: a pointer to the admin panel for
 * numbers and credentials, the assignment rules, and the switches for the chat buttons. The page
 * loads and saves nothing itself; it passes the server's props on to the two cards that do the
 * work.
 */
import { Head } from '@inertiajs/react'
import { Settings } from 'lucide-react'
import {
  AsignacionConfigManager,
  type ModuleConfig,
} from '@/messaging/officialInbox/settings/AsignacionConfigManager'
import { BotonesChat } from '@/messaging/officialInbox/settings/BotonesChat'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'

type ChatOficialConfiguracionProps = {
  /**
   * When left out it becomes an empty object, and the rules then show the `general` tab alone.
   */
  moduleConfig?: ModuleConfig
  url_admin_panel?: string
  /**
   * Off unless the server says otherwise, and then the card isn't rendered at all. This only
   * decides what is shown.
   */
  puedeConfigurarBotones?: boolean
  /**
   * `null` means that no choice is stored; the switches then all start on.
   */
  botonesVisiblesConfig?: Record<string, boolean> | null
}

/** How conversations find their agent, and what agents find beside the message field. */
export default function ChatOficialConfiguracion({
  moduleConfig = {},
  url_admin_panel = '/admin/configuraciones',
  puedeConfigurarBotones = false,
  botonesVisiblesConfig = null,
}: ChatOficialConfiguracionProps) {
  return (
    <AppLayout
      header={
        <PageHeader
          title="Configuración de WhatsApp"
          subtitle="Auto-asignación de conversaciones y botones del chat"
          icon={<Settings />}
          backHref={route('whatsapp.chat-oficial.index')}
          backLabel="Volver a WhatsApp"
        />
      }
    >
      <Head title="Configuración WhatsApp - Autoasignación" />
      <div className="mx-auto flex w-full max-w-4xl flex-col gap-4">
        <Alert>
          <p className="font-medium">¿Necesitas configurar números de WhatsApp o credenciales de API?</p>
          <p>
            Esas configuraciones están en el Admin Panel.{' '}
            <a href={url_admin_panel} className="font-medium underline">
              Ir al Admin Panel
            </a>
          </p>
        </Alert>
        <AsignacionConfigManager moduleConfig={moduleConfig} />
        {puedeConfigurarBotones && <BotonesChat stored={botonesVisiblesConfig} />}
      </div>
    </AppLayout>
  )
}
