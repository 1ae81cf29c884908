import { UserRoundX } from 'lucide-react'
import { HeldUp } from '@/accounts/guest/HeldUp'
import { bare } from '@/shell/frames'

/** What somebody reads whose phone sent the end of a visit after the account was closed. */
export default function AccountClosed() {
  return (
    <HeldUp title="Cuenta cerrada" icon={UserRoundX} heading="Tu cuenta está cerrada">
      Lo que tu teléfono guardaba de tu última visita ya llegó a la empresa. Si crees que es un error, habla
      con quien administra Velora.
    </HeldUp>
  )
}

AccountClosed.layout = bare
