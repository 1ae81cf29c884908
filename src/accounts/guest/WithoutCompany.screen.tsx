import { Head, Link } from '@inertiajs/react'
import { Building2 } from 'lucide-react'
import { bare } from '@/shell/frames'
import { buttonClass } from '@/ui/Button'

/** All that an account gets to see until a company takes it in. */
export default function WithoutCompany({ email }: { email: string }) {
  return (
    <main className="flex min-h-dvh flex-col items-center justify-center gap-3 p-6 text-center">
      <Head title="Falta tu empresa" />
      <Building2 className="size-8 text-muted-foreground" strokeWidth={1.5} aria-hidden />
      <h1 className="text-balance font-semibold text-xl">Tu cuenta está lista; falta tu empresa</h1>
      <p className="max-w-sm text-muted-foreground">
        Pide a quien administra Velora en tu empresa que te agregue como usuario con el correo{' '}
        <strong className="break-words text-foreground">{email}</strong>. Después entras con esta misma
        cuenta.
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

WithoutCompany.layout = bare
