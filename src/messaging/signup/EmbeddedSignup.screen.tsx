/*
 * Connects WhatsApp numbers through Facebook's embedded sign-up window and edits the two ids it
 * needs. A press on the button checks the settings, the kit and the connection, then starts a
 * session and opens the window. Two things come back separately: a code in the login callback, and
 * the chosen account in a window message that the listener stores in the session ref. After a
 * short wait both are posted together, and the server's flash message becomes the result. Every
 * way out of a started sign-up goes through end, which clears the session and frees the button.
 */
import { Head } from '@inertiajs/react'
import { PlugZap, Settings } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import {
  type EmbeddedSignupSession,
  isOfSignup,
  sessionIn,
  useFacebookSdk,
} from '@/messaging/signup/facebook'
import { SetupStepCard } from '@/messaging/signup/SetupStepCard'
import { isConnected } from '@/messaging/writeNow'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { complaintOf, write } from '@/shell/forms/write'
import { PageHeader } from '@/shell/PageHeader'
import { numberTitle, type WhatsAppNumber } from '@/shell/templates/templates'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input } from '@/ui/Field'
import { appToast } from '@/ui/toast'

/**
 * Both ids must be filled before a sign-up can start: app_id sets up the kit, configuration_id
 * goes to the login call.
 */
export type EmbeddedSignupConfig = { app_id: string; configuration_id: string }
type Result = { success: boolean; message: string }

type EmbeddedSignupPageProps = {
  configuracion: EmbeddedSignupConfig
  numeros?: WhatsAppNumber[]
  /** Where the platform's kit is. */
  sdk: string
}

const TABS = [
  { value: 'conectar', label: 'Conectar', icon: <PlugZap /> },
  { value: 'configuracion', label: 'Configuración', icon: <Settings /> },
]
/** The account's data come in a message of their own, a little after the code. */
const ACCOUNT_COMES_MS = 500

/**
 * The settings live in the second tab of the same screen, so a sign-up that finds them empty can
 * switch there itself.
 */
export default function EmbeddedSignupPage({ configuracion, numeros = [], sdk }: EmbeddedSignupPageProps) {
  const [tab, setTab] = useState('conectar')
  const [connecting, setConnecting] = useState(false)
  const [result, setResult] = useState<Result>()
  // False until the kit has loaded; connect checks it at each press instead of disabling the
  // button, so the user is told why nothing opens.
  const isLoaded = useFacebookSdk(sdk, configuracion.app_id)
  /** Nothing while no sign-up runs. */
  const session = useRef<EmbeddedSignupSession | null>(null)

  useEffect(() => {
    // Reads the session from a ref, which is current at every message. With state, the listener
    // would have to be attached again at each change or would see an old value.
    const hear = ({ origin, data }: MessageEvent) => {
      // Messages are heard only while a sign-up runs, and only from an origin that isOfSignup
      // accepts. Without the origin check any page could name the account that is posted.
      if (session.current === null || !isOfSignup(origin, sdk)) return
      // sessionIn gives undefined for messages about other things; the account heard before then
      // stays.
      session.current = sessionIn(data) ?? session.current
    }
    window.addEventListener('message', hear)
    return () => window.removeEventListener('message', hear)
  }, [sdk])

  // Clearing the session here makes the listener deaf again, so a late message can't leak into the
  // next sign-up.
  const end = (result: Result) => {
    session.current = null
    setConnecting(false)
    setResult(result)
  }
  const handOver = async (code: string) => {
    // If the account's message hasn't come by now, the session is still {} and the three ids go as
    // null; the code is posted all the same.
    const { waba_id = null, phone_number_id = null, business_id = null } = session.current ?? {}
    const { configuration_id } = configuracion
    const outcome = await write(
      'POST',
      route('whatsapp.embedded-signup.callback'),
      { code, configuration_id, waba_id, phone_number_id, business_id },
      { preserveScroll: true, neverWaits: true },
    )
    // An outcome of kind queued is told as not sent, in words of its own; the other failures use
    // their own complaint.
    if (outcome.kind !== 'recorded')
      return end({
        success: false,
        message: outcome.kind === 'queued' ? 'No se envió.' : complaintOf(outcome),
      })
    // A recorded request can still carry a failure in the flash. error decides and wins over
    // success: with only success set, its text is shown as a success; with neither, the default
    // text is.
    const { success, error } = (outcome.page?.props.flash ?? {}) as Record<string, string | undefined>
    end({ success: !error, message: error ?? success ?? 'Número conectado.' })
  }
  // The window opens in the press itself, or the browser blocks it.
  const connect = () => {
    // These checks come before any state changes, so an early return leaves the button and the
    // last result as they were.
    if (!configuracion.app_id || !configuracion.configuration_id) {
      appToast.error('Debes configurar el App ID y Configuration ID primero')
      setTab('configuracion')
      return
    }
    if (!isLoaded || !window.FB) {
      appToast.error('Facebook SDK no está cargado. Recarga la página.')
      return
    }
    if (!isConnected()) return
    // An empty object, not null, marks a sign-up as running. It must stand before the window
    // opens, or the listener would drop the account's message.
    session.current = {}
    setConnecting(true)
    setResult(undefined)
    window.FB.login(
      ({ authResponse }) => {
        // A closed or refused window gives no authResponse or no code, and the sign-up ends at
        // once. With a code, handOver starts from a timer: the callback stays a plain function, as
        // the kit turns down async ones, and the account's message gets time to arrive.
        const code = authResponse?.code
        if (code) setTimeout(() => void handOver(code), ACCOUNT_COMES_MS)
        else end({ success: false, message: 'El usuario canceló el proceso o no autorizó la aplicación' })
      },
      {
        config_id: configuracion.configuration_id,
        response_type: 'code',
        override_default_response_type: true,
        scope: 'whatsapp_business_management,whatsapp_business_messaging',
        extras: { setup: {}, featureType: '', sessionInfoVersion: 2 },
      },
    )
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Conectar WhatsApp Business"
          subtitle="Registro de números con tu cuenta de Facebook"
          icon={<PlugZap />}
          tabs={{ value: tab, onChange: setTab, items: TABS }}
        />
      }
    >
      <Head title="Conectar WhatsApp Business" />
      {tab === 'conectar' ? (
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
          <Card title="Conectar un número" className="flex flex-col items-start gap-4">
            <p className="text-muted-foreground">
              Se abrirá una ventana de Facebook donde eliges la cuenta de WhatsApp Business y el número.
            </p>
            <Button onClick={connect} disabled={connecting} aria-busy={connecting}>
              <PlugZap /> {connecting ? 'Conectando...' : 'Conectar con Facebook'}
            </Button>
            {result && (
              <Alert tone={result.success ? 'success' : 'error'} className="w-full">
                {result.message}
              </Alert>
            )}
          </Card>
          <Card title="Números conectados" empty={numeros.length === 0 && 'Todavía no hay ninguno.'}>
            <ul className="flex flex-col gap-3">
              {numeros.map(number => (
                <li key={number.id} className="flex items-center gap-3">
                  <span className="min-w-0 flex-1">
                    <span className="block truncate font-medium">{numberTitle(number)}</span>
                    <span className="text-muted-foreground">{number.numero_telefono}</span>
                  </span>
                  <Badge tone={number.conectado === false ? 'neutral' : 'success'}>
                    {number.conectado === false ? 'Desconectado' : 'Conectado'}
                  </Badge>
                </li>
              ))}
            </ul>
          </Card>
        </div>
      ) : (
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
          <SignupSettings configuracion={configuracion} sdk={sdk} />
          <Card title="Cómo obtener estos datos">
            <ol className="flex flex-col gap-5">
              <SetupStepCard
                paso={1}
                titulo="Crea una app de Meta"
                descripcion="Elige el tipo «Empresa» y agrégale el producto WhatsApp."
                url="https://developers.facebook.com/apps"
                urlLabel="Abrir mis apps"
              />
              <SetupStepCard
                paso={2}
                titulo="Crea la configuración de registro"
                descripcion="En «Inicio de sesión con Facebook para empresas», agrega una configuración de registro insertado de WhatsApp."
                nota="La configuración tiene su propio identificador, distinto del de la app."
              />
              <SetupStepCard
                paso={3}
                titulo="Copia los dos identificadores"
                descripcion="Guárdalos aquí y vuelve a «Conectar»."
              />
            </ol>
          </Card>
        </div>
      )}
    </AppLayout>
  )
}

/**
 * Edits the two ids in a form of its own. sdk is the kit address this page was opened with, kept
 * to compare with the one that comes back after saving.
 */
function SignupSettings({ configuracion, sdk }: Pick<EmbeddedSignupPageProps, 'configuracion' | 'sdk'>) {
  const form = useWriteForm<EmbeddedSignupConfig>(() => configuracion, { isEdit: true })
  const { fields, errors, change, send, busy } = form
  const submit = async () => {
    const url = route('whatsapp.embedded-signup.configuracion.store')
    // The answer's page carries fresh props. If its sdk is the same, the saved ids are used
    // without a reload.
    const outcome = await send('POST', url, { preserveScroll: true })
    // Another app has another kit, which this document may neither load nor run beside the first one.
    if (outcome.kind === 'recorded' && outcome.page && outcome.page.props.sdk !== sdk) location.reload()
  }
  return (
    <FormCard
      draft={form.draft}
      title="Configuración de la app"
      onSubmit={() => void submit()}
      footer={
        <SubmitButton busy={busy} className="self-end">
          Guardar configuración
        </SubmitButton>
      }
    >
      <Field label="App ID" required error={errors.app_id}>
        <Input
          inputMode="numeric"
          value={fields.app_id}
          onChange={event => change({ app_id: event.target.value })}
        />
      </Field>
      <Field label="Configuration ID" required error={errors.configuration_id}>
        <Input
          inputMode="numeric"
          value={fields.configuration_id}
          onChange={event => change({ configuration_id: event.target.value })}
        />
      </Field>
    </FormCard>
  )
}
