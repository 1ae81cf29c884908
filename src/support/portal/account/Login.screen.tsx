/*
 * Sets up the shared portal sign-in with this portal's texts and login address, in the bare frame
 * instead of the customers' layout.
 */
import { bare } from '@/shell/frames'
import { PortalSignIn } from '@/shell/portal/PortalSignIn'
import { useToastsAtTop } from '@/ui/toastPlace'

export default function Login() {
  useToastsAtTop()
  return (
    <PortalSignIn
      headTitle="Iniciar Sesión - Portal de Soporte"
      heading="Portal de Soporte"
      lead="Ingresa tus credenciales para acceder"
      action={route('soporte.cliente.login.post')}
      canShowPassword
    />
  )
}
Login.layout = bare
