import { Head } from '@inertiajs/react'
import { bare } from '@/shell/frames'
import { portalHome } from '@/shell/portal/portalHome'
import { Button, ButtonLink } from '@/ui/Button'

/** What someone sees who opens a page that isn't meant for them. */
export default function AccessDenied() {
  const portal = portalHome()
  return (
    <div className="flex min-h-dvh items-center justify-center bg-linear-to-br from-primary via-purple-900 to-[color-mix(in_srgb,hsl(var(--sidebar-primary))_30%,black)] p-4">
      <Head title="403 - No Autorizado" />
      <main className="card w-full max-w-md px-6 py-10 text-center phone:px-10">
        <p className="font-bold text-7xl text-primary tabular-nums tracking-tight">403</p>
        <h1 className="mt-4 font-semibold text-xl">Acceso Denegado</h1>
        <p className="mt-2">No tienes permiso para acceder a este recurso.</p>
        <p className="mt-1 text-muted-foreground text-xs">
          Si crees que esto es un error, contacta con tu administrador.
        </p>
        <div className="mt-8 flex justify-center gap-2">
          <ButtonLink href={portal ?? route('dashboard')}>
            {portal ? 'Ir al inicio' : 'Ir al Dashboard'}
          </ButtonLink>
          <Button variant="outline" onClick={() => history.back()}>
            Volver
          </Button>
        </div>
      </main>
    </div>
  )
}

AccessDenied.layout = bare
