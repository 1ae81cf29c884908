/*
 * Shows the portal's sign-in page by giving `PortalSignIn` its texts, its mark and the address to
 * post to.
 */
import { bare } from '@/shell/frames'
import { PortalSignIn } from '@/shell/portal/PortalSignIn'
import { useToastsAtTop } from '@/ui/toastPlace'

export default function Login() {
  useToastsAtTop()
  return (
    <PortalSignIn
      headTitle="Iniciar Sesión - Portal Field Service"
      heading="Portal Field Service"
      lead="Ingresa tus credenciales para acceder al portal"
      action={route('fieldservice.portal.login.post')}
      mark={
        <span className="flex size-12 items-center justify-center rounded-full bg-primary-fill font-semibold text-primary-foreground">
          FS
        </span>
      }
    />
  )
}
// Uses `bare` instead of the `FieldServicePortalLayout` that the portal's other pages have.
Login.layout = bare
