/*
 * Shows the signed-in customer's own data in the shared personal data form and links to the
 * separate page for the password. The user comes from the page props, and the form gets the
 * address to send changes to. Email and company are handed in as extra fields that can be read but
 * not edited.
 */
import { Head, usePage } from '@inertiajs/react'
import { PortalPersonalData } from '@/shell/portal/PortalPersonalData'
import { SoporteClienteLayout, type SupportPortalPageProps } from '@/shell/portal/SoporteClienteLayout'
import { ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input } from '@/ui/Field'

export default function Perfil() {
  // Without a user the page still renders, with an empty email and no company field.
  const user = usePage<SupportPortalPageProps>().props.usuario ?? {}
  // The empty string keeps the email input controlled when there is no address.
  return (
    <div className="mx-auto flex w-full max-w-lg flex-col gap-4">
      <Head title="Mi Perfil - Portal de Clientes" />
      <Card title="Mi Perfil" titleLevel="h1">
        <p className="mb-4 text-muted-foreground">Actualiza tus datos personales.</p>
        <PortalPersonalData
          user={user}
          action={route('soporte.cliente.perfil.update')}
          marksRequired
          placeholders={{ telefono: '+56912345678', cargo: 'Ej: Jefe de TI' }}
          submitClass="w-full"
          middle={
            <Field
              label="Email"
              hint="El email no puede ser modificado. Contacta al administrador si necesitas cambiarlo."
            >
              <Input value={user.email ?? ''} disabled />
            </Field>
          }
          end={
            user.empresa && (
              <Field label="Empresa">
                <Input value={user.empresa} disabled />
              </Field>
            )
          }
        />
      </Card>
      <Card title="Contraseña">
        <p className="mb-4 text-muted-foreground">
          Si necesitas cambiar tu contraseña, puedes hacerlo desde la página dedicada.
        </p>
        <ButtonLink variant="outline" href={route('soporte.cliente.password')}>
          Cambiar Contraseña
        </ButtonLink>
      </Card>
    </div>
  )
}
Perfil.layout = SoporteClienteLayout
