import { Head, Link, usePage } from '@inertiajs/react'
import { CloudOff } from 'lucide-react'
import { useEffect } from 'react'
import type { SharedPageProps } from '@/lib/page'
import { isConnectedSince } from '@/offline/worker/copyOnScreen'
import { Button, buttonClass } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

const START = '/dashboard'

/** In place of a page that the device can't reach and has no copy of. With the connection it loads by itself. */
export default function NotKept() {
  const page = usePage<SharedPageProps>()
  const { props, url } = page
  const isSignedIn = Boolean(props.auth?.user)
  useEffect(() => {
    // In the staff frame all old pages are renewed, after what waits was sent.
    if (isSignedIn) return
    const reload = () => window.location.reload()
    if (isConnectedSince(page)) reload()
    window.addEventListener('online', reload)
    return () => window.removeEventListener('online', reload)
  }, [isSignedIn])

  // The staff frame has a main part of its own.
  const Part = isSignedIn ? 'div' : 'main'
  return (
    <Part className="flex min-h-[70dvh] items-center justify-center">
      <Head title="Sin conexión" />
      <EmptyState
        icon={CloudOff}
        title={isSignedIn ? 'Esta página no está guardada en el dispositivo' : 'Sin conexión'}
        description={
          isSignedIn
            ? 'Sin conexión se abren las páginas que ya visitaste. Esta se cargará sola cuando vuelva la conexión.'
            : 'Para iniciar sesión necesitas conexión a internet.'
        }
        action={
          <div className="flex justify-center gap-2">
            <Button variant="outline" onClick={() => window.location.reload()}>
              Reintentar
            </Button>
            {isSignedIn && url !== START && (
              <Link href={START} className={buttonClass({})}>
                Ir al inicio
              </Link>
            )}
          </div>
        }
      />
    </Part>
  )
}
