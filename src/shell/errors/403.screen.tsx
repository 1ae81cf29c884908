import { Refusal } from '@/shell/errors/Refusal'

/** What someone sees who opens a page that isn't meant for them. */
export default function AccessDenied() {
  return (
    <Refusal code={403} title="403 - No Autorizado" heading="Acceso Denegado">
      <p className="mt-2">No tienes permiso para acceder a este recurso.</p>
      <p className="mt-1 text-muted-foreground text-xs">
        Si crees que esto es un error, contacta con tu administrador.
      </p>
    </Refusal>
  )
}
