/*
 * Shows the page on which a portal user changes the password; the fields and their submission are
 * left to `PortalPasswordForm`, which gets the address to post to.
 */
import { Head } from '@inertiajs/react'
import { FieldServicePortalLayout } from '@/shell/portal/FieldServicePortalLayout'
import { PortalPasswordForm } from '@/shell/portal/PortalPasswordForm'
import { Card } from '@/ui/Card'

export default function CambiarPassword() {
  return (
    <div className="mx-auto w-full max-w-lg">
      <Head title="Cambiar Contraseña - Portal Field Service" />
      <Card title="Cambiar Contraseña" titleLevel="h1">
        <p className="mb-4 text-muted-foreground">Actualiza tu contraseña para mantener tu cuenta segura.</p>
        <PortalPasswordForm
          action={route('fieldservice.portal.password.post')}
          submitText="Actualizar Contraseña"
          placeholder="••••••••"
        />
      </Card>
    </div>
  )
}
// Keeps the portal's frame around the page, as it is for somebody already signed in.
CambiarPassword.layout = FieldServicePortalLayout
