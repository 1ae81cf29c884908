/*
 * Shows the support settings as two cards, one for ticket numbers and one for the mail sender,
 * over a single shared form state. The stored settings are first completed with the usual values,
 * then every input writes its change back into that state, from which the number preview is drawn
 * anew at each render. Each card has its own submit button but sends through the same form object,
 * naming the fields it stands for. Errors and the busy state are therefore common to both cards.
 */
import { Head } from '@inertiajs/react'
import { Settings } from 'lucide-react'
import type { ReactNode } from 'react'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader } from '@/shell/PageHeader'
import { type TicketNumberingSettings, ticketNumber, USUAL_NUMBERING } from '@/support/model/numbering'
import { SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { capitals } from '@/ui/capitals'
import { Field, Input } from '@/ui/Field'

/** Stored settings may lack what came later. */
const withUsual = (config: Partial<TicketNumberingSettings>): TicketNumberingSettings => ({
  ...USUAL_NUMBERING,
  ...Object.fromEntries(Object.entries(config).filter(([, value]) => value !== null && value !== undefined)),
})

/**
 * Reads the leading whole number of a typed text and never gives NaN: "12" gives 12, "3.9" gives
 * 3, and a cleared input gives 0. A sign is kept, so "-2" stays -2. The starting number adds its
 * own "|| 1" behind this, which turns both a cleared input and a typed 0 into 1.
 */
const wholeNumber = (text: string) => Number.parseInt(text, 10) || 0

/**
 * The config prop may be partial. It only feeds the form's starting values; from then on the
 * inputs read the form's fields, not this prop.
 */
export default function Configuracion({ config }: { config: Partial<TicketNumberingSettings> }) {
  // Needed only for the header's back link: a user who may not see the ticket list gets null in
  // place of its address.
  const user = useUser()
  // The starting values come from a function that merges the stored settings over the usual ones.
  // Entries that are null or undefined are dropped before the merge, because a spread would
  // otherwise let them overwrite the usual value. False and 0 are real choices and survive: a
  // stored ticket_padding of 0 stays 0, while a stored null gives way to the usual padding.
  const form = useWriteForm(
    () => {
      // The four named settings are taken out so that they can be put back first. The starting
      // number and the sender's fields travel in the rest.
      const { ticket_prefijo, ticket_separador, ticket_incluir_anio, ticket_padding, ...rest } =
        withUsual(config)
      // The values are the same as in the merged settings; only the order of the keys is fixed
      // here. A setting added to the type later comes through the rest without a change to this
      // line.
      return { ticket_prefijo, ticket_separador, ticket_incluir_anio, ticket_padding, ...rest }
    },
    { isEdit: true },
  )
  const { fields, errors, change } = form
  // A plain function called during render, not a component. A component declared in here would be
  // a new type at each render, so React would remount its inputs and the cursor would be lost at
  // every key typed. The part argument lists the settings a card answers for and must be kept in
  // step with the inputs given as children.
  const card = (
    title: string,
    lead: ReactNode,
    submitText: string,
    part: (keyof TicketNumberingSettings)[],
    children: ReactNode,
  ) => (
    <Card title={title}>
      <form
        className="flex flex-col gap-4"
        onSubmit={event => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault()
          // The promise is dropped on purpose: what the user learns of the result comes from the
          // form's errors and busy state, not from a value returned here.
          void form.send('PUT', route('soporte.admin.configuracion.update'), { part })
        }}
      >
        <p className="text-muted-foreground">{lead}</p>
        {children}
        <SubmitButton busy={form.busy} className="self-start max-phone:w-full">
          {submitText}
        </SubmitButton>
      </form>
    </Card>
  )
  // The preview limits the padding to the range 0 to 10 for display only: a typed 25 is previewed
  // with 10 while the field still holds 25, and -2 is previewed with 0. It numbers with the
  // starting number from the form and with the current year of the browser's clock, so it follows
  // each change before anything is saved.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Configuración de Soporte"
          subtitle="Personaliza el comportamiento del módulo de soporte técnico."
          icon={<Settings />}
          backHref={can(user, 'ver soporte tickets') ? route('soporte.admin.tickets.index') : null}
        />
      }
    >
      <Head title="Configuración - Soporte Técnico" />
      <div className="mx-auto flex w-full max-w-2xl flex-col gap-4">
        {form.draft && <DraftNotice {...form.draft} />}
        {card(
          'Nomenclatura de Tickets',
          <>
            Define cómo se formarán los números de ticket. El formato es:{' '}
            <code className="font-mono">[prefijo][sep][año?][sep][número]</code>
          </>,
          'Guardar configuración',
          [
            'ticket_prefijo',
            'ticket_separador',
            'ticket_incluir_anio',
            'ticket_padding',
            'ticket_numero_inicio',
          ],
          <>
            <Field
              label="Prefijo"
              error={errors.ticket_prefijo}
              hint="Solo letras y números. Ej: ST, QPL, KVR"
            >
              <Input
                maxLength={10}
                placeholder="ST"
                value={fields.ticket_prefijo}
                onChange={event => change({ ticket_prefijo: capitals(event) })}
              />
            </Field>
            <Field
              label="Separador entre partes"
              error={errors.ticket_separador}
              hint={
                <>
                  Ej: <code className="font-mono">-</code> para QPL-001, vacío para QPL001
                </>
              }
            >
              <Input
                maxLength={5}
                placeholder="Vacío = sin separador"
                value={fields.ticket_separador}
                onChange={event => change({ ticket_separador: event.target.value })}
              />
            </Field>
            <label className="flex items-center gap-2 self-start">
              <input
                type="checkbox"
                className="checkbox"
                checked={fields.ticket_incluir_anio}
                onChange={event => change({ ticket_incluir_anio: event.target.checked })}
              />
              Incluir año en el número <span className="text-muted-foreground">(ej: QPL-2026-001)</span>
            </label>
            <Field
              label="Dígitos del número (0 = sin relleno)"
              error={errors.ticket_padding}
              hint={
                <>
                  7 → <code className="font-mono">0000001</code> · 1 → <code className="font-mono">1</code> ·
                  0 → sin relleno
                </>
              }
            >
              <Input
                type="number"
                min={0}
                max={10}
                value={fields.ticket_padding}
                onChange={event => change({ ticket_padding: wholeNumber(event.target.value) })}
              />
            </Field>
            <Field
              label="Número inicial"
              error={errors.ticket_numero_inicio}
              hint="El primer ticket empezará con este número de secuencia."
            >
              <Input
                type="number"
                min={1}
                value={fields.ticket_numero_inicio}
                onChange={event => change({ ticket_numero_inicio: wholeNumber(event.target.value) || 1 })}
              />
            </Field>
            <div className="rounded-md border border-border bg-muted p-4 text-center">
              <p className="text-muted-foreground text-xs">Vista previa del próximo número:</p>
              <p className="wrap-anywhere mt-1 font-mono font-semibold text-xl" aria-live="polite">
                {ticketNumber(
                  { ...fields, ticket_padding: Math.min(10, Math.max(0, fields.ticket_padding)) },
                  fields.ticket_numero_inicio,
                  new Date().getFullYear(),
                )}
              </p>
            </div>
          </>,
        )}
        {card(
          'Remitente de Correos',
          'Email y nombre que aparecerán como remitente en todas las notificaciones del módulo de soporte. Si se deja vacío, se usa la cuenta OAuth conectada.',
          'Guardar remitente',
          ['email_remitente', 'nombre_remitente'],
          <>
            <Field
              label="Email remitente"
              error={errors.email_remitente}
              hint={
                'Para Google: debe ser la cuenta OAuth conectada o un alias "Enviar como" configurado en Gmail.'
              }
            >
              <Input
                type="email"
                placeholder="no-responder@tuempresa.cl"
                value={fields.email_remitente}
                onChange={event => change({ email_remitente: event.target.value })}
              />
            </Field>
            <Field label="Nombre del remitente" error={errors.nombre_remitente}>
              <Input
                placeholder="Soporte Técnico"
                value={fields.nombre_remitente}
                onChange={event => change({ nombre_remitente: event.target.value })}
              />
            </Field>
          </>,
        )}
      </div>
    </AppLayout>
  )
}
