/*
 * Lets a user link a product catalogue by entering its ids, next to a status card and
 * instructions. The saved configuration from the server fills the form once at the start and also
 * drives the status card, while edits live in the form hook. Typing an id therefore leaves the
 * card unchanged until the server hands over a new `configuracion`. Saving goes through a single
 * POST, whether or not a configuration exists yet.
 */
import { Head } from '@inertiajs/react'
import { CircleCheck, ExternalLink, Settings, TriangleAlert } from 'lucide-react'
import { catalogoHelpContent } from '@/messaging/catalogue/catalogoHelpContent'
import { WhatsAppHelpSheet } from '@/messaging/help/WhatsAppHelpSheet'
import { AppLayout } from '@/shell/AppLayout'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader } from '@/shell/PageHeader'
import { numberTitle, type WhatsAppNumber } from '@/shell/templates/templates'
import { Alert } from '@/ui/Alert'
import { ButtonLink, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { OutsideLink } from '@/ui/OutsideLink'

/**
 * The configuration as stored. The ids are text and should stay so: as numbers, values above
 * 9007199254740991 would lose digits, and leading zeros would vanish. Just the catalogue id is
 * mandatory; the other two may be null or absent, which the form turns into empty strings.
 */
type CatalogoConfiguracion = {
  catalog_id: string
  business_id?: string | null
  phone_number_id?: string | null
}
/**
 * Both props are optional. A null or missing `configuracion` means that nothing has been set up,
 * and the page then shows the warning card above an empty form.
 */
type CatalogoConfiguracionPageProps = {
  configuracion?: CatalogoConfiguracion | null
  numerosWhatsApp?: WhatsAppNumber[]
}

/**
 * Pairs of title and explanation. `as const` makes each a fixed pair, so taking it apart in the
 * list gives two strings that are surely there. The titles serve as React keys and must stay
 * distinct; the visible numbers come from the position, so reordering the entries renumbers them.
 */
const REQUIREMENTS = [
  [
    'Cuenta de WhatsApp Business verificada',
    'Tu número de WhatsApp debe estar verificado en la plataforma Business',
  ],
  ['Catálogo en Commerce Manager', 'Debes tener productos cargados en Facebook Commerce Manager'],
  ['Catálogo conectado a WhatsApp', 'El catálogo debe estar vinculado a tu cuenta de WhatsApp Business'],
] as const

/**
 * The status card looks at `configuracion?.catalog_id` and not merely at the object, so a stored
 * configuration with an empty catalogue id still counts as not configured. The default for
 * `numerosWhatsApp` lets the select be built when no numbers are passed: it then offers its
 * placeholder alone.
 */
export default function CatalogoConfiguracionPage({
  configuracion,
  numerosWhatsApp = [],
}: CatalogoConfiguracionPageProps) {
  // Starting values are given as a function and cover each input. The fallback to an empty string
  // matters because React treats an input whose value is null or undefined as uncontrolled, and
  // would warn when it later receives text. The names here are also the ones by which `errors` and
  // `change` refer to a field, so renaming one means renaming it in all these places.
  const form = useWriteForm(
    () => ({
      catalog_id: configuracion?.catalog_id ?? '',
      business_id: configuracion?.business_id ?? '',
      phone_number_id: configuracion?.phone_number_id ?? '',
    }),
    { isEdit: true },
  )
  // `change` receives just the field that was edited, as in `change({ business_id: '...' })`.
  // `form` itself is kept as well, because the draft notice is shown only when `form.draft` is
  // present.
  const { fields, errors, change, send, busy } = form
  // Used twice, for the back link in the header and for "Cancelar", so both ways out lead to the
  // same page. Cancelling is a plain link and sends nothing.
  const catalogue = route('whatsapp.catalogo.index')
  // The fields are not passed along, since `send` comes from the same hook that holds them.
  // `preserveScroll` keeps the reader's place on the page, which helps when the answer brings
  // errors for a field further down.
  const submit = () => send('POST', route('whatsapp.catalogo.configuracion.store'), { preserveScroll: true })
  // The form carries `noValidate`, so the browser does not stop a submit over an empty required
  // field. Messages appear beside the inputs from `errors` instead, in the page's own style. The
  // select stores the `phone_number_id` of a number and shows the title made by `numberTitle`.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Configuración del Catálogo"
          subtitle="Conecta tu catálogo de Facebook Commerce Manager"
          icon={<Settings />}
          backHref={catalogue}
          backLabel="Volver al catálogo"
        />
      }
      headerActions={<WhatsAppHelpSheet {...catalogoHelpContent} />}
    >
      <Head title="Configuración del Catálogo WhatsApp" />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_24rem]">
        <div className="flex min-w-0 flex-col gap-4">
          <Card title="Estado de conexión" className="flex items-center gap-3">
            {configuracion?.catalog_id ? (
              <>
                <CircleCheck className="size-6 shrink-0 text-success-ink" aria-hidden />
                <div className="min-w-0">
                  <p className="font-medium text-success-ink">Catálogo configurado</p>
                  <p className="wrap-anywhere text-muted-foreground">
                    ID del catálogo: {configuracion.catalog_id}
                  </p>
                </div>
              </>
            ) : (
              <>
                <TriangleAlert className="size-6 shrink-0 text-warning-ink" aria-hidden />
                <div>
                  <p className="font-medium text-warning-ink">Catálogo no configurado</p>
                  <p className="text-muted-foreground">
                    Completa la configuración para sincronizar productos
                  </p>
                </div>
              </>
            )}
          </Card>
          <Card title="Configuración">
            <form
              noValidate
              className="flex flex-col gap-4"
              onSubmit={event => {
                // Without this the browser would submit the form itself and load a new page,
                // losing the state held here.
                event.preventDefault()
                // The handler does not wait for the result; progress shows through `busy` on the
                // submit button, and `void` marks the promise as deliberately left alone.
                void submit()
              }}
            >
              {form.draft && <DraftNotice {...form.draft} />}
              <p className="text-muted-foreground">Ingresa los IDs de tu cuenta de Facebook Business</p>
              <Field
                label="ID del Catálogo"
                required
                error={errors.catalog_id}
                hint="El ID numérico de tu catálogo en Commerce Manager"
              >
                <Input
                  placeholder="Ej: 123456789012345"
                  value={fields.catalog_id}
                  onChange={event => change({ catalog_id: event.target.value })}
                />
              </Field>
              <Field
                label="ID del Negocio (Business ID)"
                error={errors.business_id}
                hint="El ID de tu cuenta de Facebook Business (opcional)"
              >
                <Input
                  placeholder="Ej: 987654321098765"
                  value={fields.business_id}
                  onChange={event => change({ business_id: event.target.value })}
                />
              </Field>
              <Field
                label="Número de WhatsApp asociado"
                error={errors.phone_number_id}
                hint="El número de WhatsApp Business que usará este catálogo"
              >
                <NativeSelect
                  placeholder="-- Seleccionar número --"
                  value={fields.phone_number_id}
                  options={numerosWhatsApp.map(number => ({
                    value: number.phone_number_id,
                    label: numberTitle(number),
                  }))}
                  onChange={event => change({ phone_number_id: event.target.value })}
                />
              </Field>
              <div className="flex gap-2 max-phone:flex-col">
                <SubmitButton busy={busy}>Guardar configuración</SubmitButton>
                <ButtonLink variant="outline" href={catalogue}>
                  Cancelar
                </ButtonLink>
              </div>
            </form>
          </Card>
        </div>
        <div className="flex min-w-0 flex-col gap-4">
          <Alert>
            <p className="mb-1 font-medium">¿Cómo obtener el ID del catálogo?</p>
            <ol className="flex list-decimal flex-col gap-1 pl-4">
              <li>
                Ve a{' '}
                <OutsideLink address="https://business.facebook.com/commerce" className="underline">
                  Facebook Commerce Manager <ExternalLink className="inline size-3.5" aria-hidden />
                </OutsideLink>
              </li>
              <li>Selecciona tu cuenta de negocio</li>
              <li>
                Ve a <b>Catálogos</b> en el menú lateral
              </li>
              <li>Selecciona o crea un catálogo</li>
              <li>El ID del catálogo aparece en la URL o en la sección de configuración</li>
            </ol>
          </Alert>
          <Card title="Requisitos">
            <ol className="flex flex-col gap-3">
              {REQUIREMENTS.map(([title, text], place) => (
                <li key={title} className="flex gap-3">
                  <span className="flex size-6 shrink-0 items-center justify-center rounded-md border border-border text-xs">
                    {place + 1}
                  </span>
                  <div>
                    <p className="font-medium">{title}</p>
                    <p className="text-muted-foreground">{text}</p>
                  </div>
                </li>
              ))}
            </ol>
          </Card>
        </div>
      </div>
    </AppLayout>
  )
}
