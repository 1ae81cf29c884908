/*
 * Lists the ways to protect the account as full-width rows: one opens the password dialog, the
 * other leads to the two-factor page.
 */
import { Link } from '@inertiajs/react'
import { ChevronRight, KeyRound, ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import { PasswordDialog } from '@/accounts/profile/PasswordDialog'
import { routeIfKnown } from '@/lib/routes'
import { Card } from '@/ui/Card'

/**
 * Shared by a button and a link, so that both rows look alike.
 */
const LINE =
  'flex min-h-11 w-full items-center gap-3 px-4 text-left hover:bg-muted/50 [&>svg]:size-4 [&>svg]:text-muted-foreground'

export function SecurityCard({ passwordRequirements }: { passwordRequirements: string[] }) {
  // The dialog is mounted only while this is true, so each opening starts with fresh state inside
  // it.
  const [changing, setChanging] = useState(false)
  // Without a known route the whole row is left out, rather than showing a link that leads
  // nowhere.
  const security = routeIfKnown('two-factor.index')
  return (
    <Card title="Seguridad" className="divide-y divide-border p-0!">
      <button type="button" className={LINE} onClick={() => setChanging(true)}>
        <KeyRound aria-hidden />
        <span className="flex-1">Cambiar contraseña</span>
        <ChevronRight aria-hidden />
      </button>
      {security && (
        <Link href={security} className={LINE}>
          <ShieldCheck aria-hidden />
          <span className="flex-1">Segundo paso y biometría</span>
          <ChevronRight aria-hidden />
        </Link>
      )}
      {changing && (
        <PasswordDialog passwordRequirements={passwordRequirements} onClose={() => setChanging(false)} />
      )}
    </Card>
  )
}
