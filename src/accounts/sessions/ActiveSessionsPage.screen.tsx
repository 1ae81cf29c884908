/*
 * Wraps the list of sessions in the application's layout with a page title and a header.
 */
import { Head } from '@inertiajs/react'
import { ShieldCheck } from 'lucide-react'
import type { SessionRecord } from '@/accounts/model/sessions'
import { ActiveSessions } from '@/accounts/sessions/ActiveSessions'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'

/**
 * The sessions come as page props. isOnline is passed as a constant, so the buttons for closing
 * sessions are never disabled for being offline here.
 */
export default function ActiveSessionsPage({ sessions }: { sessions: SessionRecord[] }) {
  return (
    <AppLayout
      header={
        <PageHeader
          title="Sesiones Activas"
          subtitle="Dispositivos y navegadores con sesión iniciada en tu cuenta"
          icon={<ShieldCheck />}
        />
      }
    >
      <Head title="Sesiones Activas" />
      <div className="max-w-3xl">
        <ActiveSessions sessions={sessions} isOnline />
      </div>
    </AppLayout>
  )
}
