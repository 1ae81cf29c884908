import { bare } from '@/shell/frames'
import { PortalSignIn } from '@/shell/portal/PortalSignIn'

export default function Login() {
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
