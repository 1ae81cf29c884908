/*
 * Gives the shared portal password form a page of its own, with the address it posts to and its
 * texts. The form does the sending; the hint about 8 characters is only text here.
 */
import { Head } from '@inertiajs/react'
import { PortalPasswordForm } from '@/shell/portal/PortalPasswordForm'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import { Card } from '@/ui/Card'

export default function CambiarPassword() {
  return (
    <div className="mx-auto w-full max-w-md">
      <Head title="Cambiar Contraseña - Portal de Soporte" />
      <Card title="Cambiar Contraseña" titleLevel="h1">
        <PortalPasswordForm
          action={route('soporte.cliente.password.post')}
          submitText="Cambiar Contraseña"
          hint="Mínimo 8 caracteres"
        />
      </Card>
    </div>
  )
}
CambiarPassword.layout = SoporteClienteLayout
