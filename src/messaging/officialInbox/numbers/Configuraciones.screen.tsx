/*
 * Lays out the settings page: the app's frame, a header with one tab, and the manager of WhatsApp
 * numbers as its content.
 */
import { Head } from '@inertiajs/react'
import { Settings } from 'lucide-react'
import { NumerosWhatsAppManager } from '@/messaging/officialInbox/numbers/NumerosWhatsAppManager'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'

/**
 * The value has to match the one given to the header's tabs. With a single tab there is nothing to
 * switch to, so onChange does nothing.
 */
const TABS = [{ value: 'numeros', label: 'Números WhatsApp' }]

/** Where administrators connect the company's services. */
export default function Configuraciones() {
  return (
    <AppLayout
      header={
        <PageHeader
          title="Configuraciones"
          subtitle="Integraciones de la empresa"
          icon={<Settings />}
          tabs={{ value: 'numeros', onChange: () => undefined, items: TABS }}
        />
      }
    >
      <Head title="Configuraciones" />
      <NumerosWhatsAppManager />
    </AppLayout>
  )
}
