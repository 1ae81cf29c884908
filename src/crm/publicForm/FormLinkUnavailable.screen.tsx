/*
 * Tells a visitor why a form link no longer opens the form, with a fitting icon, heading, sentence
 * and date. The prop razon decides between two cases, used and expired, and the card's wording
 * follows from that one choice. The page offers no form or button, just the advice to contact the
 * account executive.
 */
import { Head } from '@inertiajs/react'
import { CircleX, Clock } from 'lucide-react'
import { dateAs } from '@/lib/dates'
import { toDate } from '@/lib/format'
import { bare } from '@/shell/frames'
import { useFlashMessages } from '@/shell/useFlashMessages'
import { Alert } from '@/ui/Alert'

type FormLinkUnavailableProps = { razon: string; fechaUso?: string | null; fechaExpiracion?: string | null }

/** What a customer finds behind a link that has been used, or is too old. */
export default function FormLinkUnavailable({ razon, fechaUso, fechaExpiracion }: FormLinkUnavailableProps) {
  useFlashMessages()
  // Only 'usado' means used; any other reason is shown as expired.
  const isUsed = razon === 'usado'
  // Takes the date that goes with the reason and ignores the other. If toDate gives nothing, the
  // line with the date is left out.
  const date = toDate(isUsed ? fechaUso : fechaExpiracion)
  const Icon = isUsed ? CircleX : Clock
  return (
    <main className="flex min-h-dvh items-center justify-center bg-linear-to-br from-muted/40 to-muted p-4">
      <Head title="Formulario No Disponible" />
      <section className="card w-full max-w-md px-6 py-8 text-center">
        <Icon
          className={`mx-auto size-14 ${isUsed ? 'text-info' : 'text-warning'}`}
          strokeWidth={1.5}
          aria-hidden
        />
        <h1 className="mt-4 font-semibold text-xl">
          {isUsed ? 'Formulario Ya Utilizado' : 'Formulario Expirado'}
        </h1>
        <p className="mt-2 text-muted-foreground">
          {isUsed
            ? 'Este formulario ya fue completado y enviado.'
            : 'Este enlace ha expirado y ya no está disponible.'}
        </p>
        <div className="mt-6 flex flex-col gap-4 border-border border-t pt-5">
          {date && (
            <p>
              {isUsed ? 'Fecha de uso: ' : 'Fecha de expiración: '}
              {dateAs('05 de mayo de 2025 a las 14:30', date)}
            </p>
          )}
          <Alert className="text-left">
            Si necesitas actualizar información, por favor contacta con tu ejecutivo de cuenta.
          </Alert>
        </div>
      </section>
    </main>
  )
}

// Inertia wraps a page in the layout set on its component, so this has to stay on the default
// export.
FormLinkUnavailable.layout = bare
