/*
 * Turns an event into a sign-up button, where only a `mi_respuesta` of exactly 'confirmado' counts
 * as being in; null, no answer or any other text counts as out.
 */
import { SignUpButton } from '@/hr/SignUpButton'

type EventSignUpProps = {
  event: { id: number; titulo: string; requiere_confirmacion: boolean; mi_respuesta?: string | null }
  className?: string
}

/** Nothing where the event asks for no answer. */
export const EventSignUp = ({ event, className }: EventSignUpProps) =>
  event.requiere_confirmacion && (
    <SignUpButton
      title={event.titulo}
      isIn={event.mi_respuesta === 'confirmado'}
      joinHref={route('rrhh.eventos.inscribirse', event.id)}
      leaveHref={route('rrhh.eventos.cancelar-inscripcion', event.id)}
      className={className}
    />
  )
