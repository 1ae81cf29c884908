/*
 * Shows a portal user's account as a read-only list and, below it, a form for the personal data.
 * Both parts read the same `usuario` from the page's props, and only the form has an address to
 * send changes to.
 */
import { Head, usePage } from '@inertiajs/react'
import { type FieldPortalPageProps, FieldServicePortalLayout } from '@/shell/portal/FieldServicePortalLayout'
import { PortalPersonalData } from '@/shell/portal/PortalPersonalData'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'

export default function Perfil() {
  // Without a user the page still renders: the empty object makes the rows below fall back to
  // their texts.
  const user = usePage<FieldPortalPageProps>().props.usuario ?? {}
  // `||` also catches empty text, so an empty `ultimo_login_at` reads "Nunca"; only the email has
  // no such text. The labels serve as React keys and must stay distinct. `as const` keeps each row
  // a pair, so that label and value keep their own types.
  const account = [
    ['Email', user.email],
    ['Rol', user.rol ? <Badge key="rol">{user.rol}</Badge> : 'Sin rol asignado'],
    ['Punto de Servicio', user.punto_servicio || 'Sin punto asignado'],
    ['Último Acceso', user.ultimo_login_at || 'Nunca'],
  ] as const
  return (
    <div className="mx-auto flex w-full max-w-2xl flex-col gap-4">
      <Head title="Mi Perfil - Portal Field Service" />
      <h1 className="sr-only">Mi Perfil</h1>
      <Card title="Información de Cuenta">
        <p className="mb-4 text-muted-foreground">Datos de tu cuenta. Algunos campos son de solo lectura.</p>
        <dl className="grid gap-4 sm:grid-cols-2">
          {account.map(([label, value]) => (
            <div key={label} className="min-w-0">
              <dt className="text-muted-foreground text-xs">{label}</dt>
              <dd className="wrap-anywhere">{value}</dd>
            </div>
          ))}
        </dl>
      </Card>
      <Card title="Datos Personales">
        <p className="mb-4 text-muted-foreground">Actualiza tus datos personales.</p>
        <PortalPersonalData
          user={user}
          action={route('fieldservice.portal.perfil.update')}
          submitClass="self-start"
        />
      </Card>
    </div>
  )
}
Perfil.layout = FieldServicePortalLayout
