/*
 * Tells whoever opens it whether a credential counts, from two props and without any request or
 * state of its own. `valida` decides the icon, its colour and the heading, while `titular` decides
 * what stands below. Without a holder there is a line saying that the code belongs to no
 * credential; a holder whose card is not valid is shown by name only; photo and details need both.
 */
import { Head } from '@inertiajs/react'
import {
  Briefcase,
  Building2,
  CalendarDays,
  CircleCheck,
  CircleX,
  Mail,
  MapPin,
  Phone,
  UserRound,
} from 'lucide-react'
import { formatDate } from '@/lib/format'
import { storageUrl } from '@/lib/storageUrl'
import { bare } from '@/shell/frames'
import { ApplicationLogo } from '@/ui/ApplicationLogo'

/**
 * Each field may be missing or null, and the page then leaves its line out; a missing photo gives
 * way to a drawn figure.
 */
type Holder = {
  nombre?: string | null
  foto?: string | null
  cargo?: string | null
  empresa?: string | null
  correo?: string | null
  telefono?: string | null
  /** Where the company is. */
  lugar?: string | null
  emitida?: string | null
}

type ValidarCredencialProps = {
  valida: boolean
  /** Nobody for a code that we don't know; the name alone where the card no longer counts. */
  titular?: Holder | null
}

/** For strangers who read the code of a card. */
export default function ValidarCredencial({ valida, titular }: ValidarCredencialProps) {
  // Capitalised because JSX takes a lower-case tag for an HTML element.
  const Mark = valida ? CircleCheck : CircleX
  // Pairs of icon and text, in the order shown. Empty texts are dropped while rendering, and the
  // list never changes order, so the index can serve as key. The date is checked before it is
  // formatted: otherwise "Emitida el" would appear without one.
  const facts = [
    [Briefcase, titular?.cargo],
    [Building2, titular?.empresa],
    [Mail, titular?.correo],
    [Phone, titular?.telefono],
    [MapPin, titular?.lugar],
    [CalendarDays, titular?.emitida && `Emitida el ${formatDate(titular.emitida)}`],
  ] as const
  return (
    <main className="flex min-h-dvh flex-col items-center gap-6 bg-background p-4 pt-10">
      <Head title="Validar credencial" />
      <ApplicationLogo className="size-12 text-muted-foreground" />
      <section className="card flex w-full max-w-sm flex-col items-center gap-4 p-6 text-center">
        <Mark className={`size-16 ${valida ? 'text-success' : 'text-error'}`} aria-hidden />
        <h1 className="font-semibold text-xl">{valida ? 'Credencial válida' : 'Credencial no válida'}</h1>
        {!titular && (
          <p className="text-muted-foreground">Este código no corresponde a ninguna credencial.</p>
        )}
        {titular && !valida && (
          <p>
            La credencial de <strong>{titular.nombre}</strong> ya no está vigente.
          </p>
        )}
        {titular && valida && (
          <>
            {titular.foto ? (
              <img
                src={storageUrl(titular.foto)}
                alt={`Foto de ${titular.nombre}`}
                className="size-28 rounded-full object-cover object-top"
              />
            ) : (
              <span className="flex size-28 items-center justify-center rounded-full bg-muted text-muted-foreground">
                <UserRound className="size-14" aria-hidden />
              </span>
            )}
            <p className="font-semibold text-lg">{titular.nombre}</p>
            <ul className="flex w-full flex-col gap-2 text-left">
              {facts.map(
                ([Icon, text], index) =>
                  text && (
                    <li key={index} className="flex min-w-0 items-center gap-2">
                      <Icon className="size-4 shrink-0 text-muted-foreground" aria-hidden />
                      <span className="wrap-anywhere">{text}</span>
                    </li>
                  ),
              )}
            </ul>
          </>
        )}
      </section>
    </main>
  )
}

// Inertia reads the layout from this property of the page component, so it has to be set on the
// default export.
ValidarCredencial.layout = bare
