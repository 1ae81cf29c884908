import { Head, Link } from '@inertiajs/react'
import { PowerOff } from 'lucide-react'
import { bare } from '@/shell/frames'
import { buttonClass } from '@/ui/Button'

/** All that people of a deactivated company get to see. */
export default function CompanyInactive({ empresa }: { empresa: string }) {
  return (
    <main className="flex min-h-dvh flex-col items-center justify-center gap-3 p-6 text-center">
      <Head title="Empresa desactivada" />
      <PowerOff className="size-8 text-muted-foreground" strokeWidth={1.5} aria-hidden />
      <h1 className="font-semibold text-xl">{empresa} está desactivada</h1>
      <p className="max-w-sm text-muted-foreground">
        Tus datos siguen guardados. Para volver a entrar, la persona que administra tu empresa debe pedir su
        reactivación.
      </p>
      <Link
        href={route('logout')}
        method="post"
        as="button"
        className={buttonClass({ variant: 'outline', className: 'mt-3' })}
      >
        Cerrar sesión
      </Link>
    </main>
  )
}

CompanyInactive.layout = bare
