/*
 * Tells the people of a deactivated company, by its name, why they can't enter and who can ask for
 * its reactivation.
 */
import { PowerOff } from 'lucide-react'
import { HeldUp } from '@/accounts/guest/HeldUp'
import { bare } from '@/shell/frames'

/** For people of a deactivated company. */
export default function CompanyInactive({ empresa }: { empresa: string }) {
  return (
    <HeldUp title="Empresa desactivada" icon={PowerOff} heading={`${empresa} está desactivada`}>
      Tus datos siguen guardados. Para volver a entrar, la persona que administra tu empresa debe pedir su
      reactivación.
    </HeldUp>
  )
}

// Inertia reads `layout` from the page component, so it has to be set on the function itself.
CompanyInactive.layout = bare
