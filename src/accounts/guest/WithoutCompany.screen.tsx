/*
 * Fills HeldUp with the message for an account without a company and shows the address to pass on
 * to an administrator; HeldUp itself brings the way to log out.
 */
import { Building2 } from 'lucide-react'
import { HeldUp } from '@/accounts/guest/HeldUp'
import { bare } from '@/shell/frames'

/** For an account that no company has taken in yet. */
export default function WithoutCompany({ email }: { email: string }) {
  return (
    <HeldUp title="Falta tu empresa" icon={Building2} heading="Tu cuenta está lista; falta tu empresa">
      Pide a quien administra Velora en tu empresa que te agregue como usuario con el correo{' '}
      <strong className="break-words text-foreground">{email}</strong>. Después entras con esta misma cuenta.
    </HeldUp>
  )
}

WithoutCompany.layout = bare
