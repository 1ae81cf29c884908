/*
 * Shows the stored xCALLY connection, tests it on request and lets the user change it. Testing and
 * saving are separate paths. `useConnectionTest` posts without any form data and turns every
 * outcome into one `TestResult` for the alert, while `ConnectionForm` keeps its own fields and
 * sends them on submit. The API key travels only from the form to the server: the page receives
 * just whether one is stored, and the field is emptied after a recorded save.
 */
import { CircleCheck, LoaderCircle, PlugZap, Settings } from 'lucide-react'
import { useEffect, useState } from 'react'
import { CentralPage } from '@/callcentre/frame/CentralPage'
import { type HttpReply, request } from '@/lib/http'
import { FormCard } from '@/shell/forms/FormCard'
import { useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { SubmitButton } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'
import { SecretInput } from '@/ui/SecretInput'
import { SwitchField } from '@/ui/Switch'

type XcallyConfig = {
  xcally_url: string
  /** The key itself stays with the server. */
  has_api_key: boolean
  /**
   * From here on values may be null or absent. The form fills such gaps with its own starting
   * values.
   */
  wss_port?: number | null
  wss_enabled?: boolean | null
  api_version?: string | null
  activo?: boolean | null
  ultimo_sync?: string | null
}

/**
 * Used both when no port is stored and when the text typed as a port gives no usable number.
 */
const USUAL_PORT = 8089

export default function CentralSettingsPage({ config }: { config?: XcallyConfig | null }) {
  const { result, isTesting, test } = useConnectionTest()
  // Compared with true, so a missing configuration and a null `activo` both show as inactive.
  const isActive = config?.activo === true
  return (
    <CentralPage
      title="Configuración xCALLY"
      subtitle="Conexión con el servidor xCALLY MOTION de tu empresa"
      icon={<Settings />}
      badge={<Badge tone={isActive ? 'success' : 'neutral'}>{isActive ? 'Activo' : 'Inactivo'}</Badge>}
      actions={[
        {
          label: 'Probar Conexión',
          icon: isTesting ? <LoaderCircle className="animate-spin" /> : <PlugZap />,
          variant: 'outline',
          disabled: isTesting || !config,
          // Disabled while a test runs, so that two do not overlap, and without a configuration,
          // when there is nothing stored to try.
          onClick: () => void test(),
        },
      ]}
    >
      <div className="flex max-w-2xl flex-col gap-4">
        {config && (
          <section className="card flex flex-wrap items-center justify-between gap-3 p-4">
            <div className="min-w-0">
              <p className="wrap-anywhere font-medium">{config.xcally_url}</p>
              <p className="text-muted-foreground text-sm">Último sync: {config.ultimo_sync || 'Nunca'}</p>
            </div>
            <Badge tone={config.has_api_key ? 'neutral' : 'error'}>
              {config.has_api_key ? 'API Key ✓' : 'Sin API Key'}
            </Badge>
          </section>
        )}
        {result && (
          <Alert tone={result.success ? 'success' : 'error'}>
            <p className="wrap-anywhere">{result.success ? result.message : result.error}</p>
            {result.data?.version !== undefined && result.data.version !== null && (
              <p className="wrap-anywhere text-sm">Versión: {JSON.stringify(result.data.version)}</p>
            )}
          </Alert>
        )}
        <ConnectionForm config={config} />
      </div>
    </CentralPage>
  )
}

/**
 * Every field is optional because the body of the reply is cast to this type without a check of
 * its fields.
 */
type TestResult = { success?: boolean; message?: string; error?: string; data?: { version?: unknown } | null }

const UNREACHABLE: TestResult = { success: false, error: 'Error de red al conectar' }

/** The server tries the connection that is saved, not what stands in the form. */
function useConnectionTest() {
  const [result, setResult] = useState<TestResult>()
  const [isTesting, setTesting] = useState(false)
  const test = async () => {
    setTesting(true)
    // Clears the previous verdict, so an old success does not stay in view while the new test
    // runs.
    setResult(undefined)
    // The second argument of `then` turns a rejected request into a result. Without it the
    // rejection would skip the next line and leave the button disabled.
    setResult(await request('POST', route('admin.central.config.test')).then(judged, () => UNREACHABLE))
    setTesting(false)
  }
  return { result, isTesting, test }
}

/**
 * Brings a reply to one of two forms: a success as the server sent it, or a failure that surely
 * has an `error` text.
 */
function judged({ ok, data }: HttpReply): TestResult {
  // A reply that is text or empty gives no verdict to read, so it counts as no connection.
  if (typeof data !== 'object' || data === null) return UNREACHABLE
  const result = data as TestResult
  // Both must agree: a 200 with `success: false` is a failure, and so is an error status whose
  // body claims success.
  if (ok && result.success === true) return result
  // `||` also passes over empty texts. `{ message: 'Clave rechazada' }` with a 422 gives that
  // message as the error, and `{}` gives the general one.
  return { ...result, success: false, error: result.error || result.message || UNREACHABLE.error }
}

function ConnectionForm({ config }: { config?: XcallyConfig | null }) {
  // `??` replaces only null and undefined, so a stored `false` for either switch stays false. The
  // key starts empty because its value is not part of `config`.
  const start = {
    xcally_url: config?.xcally_url ?? '',
    api_key: '',
    wss_port: config?.wss_port ?? USUAL_PORT,
    wss_enabled: config?.wss_enabled ?? true,
    api_version: config?.api_version ?? 'v2',
    activo: config?.activo ?? true,
  }
  const form = useWriteForm(start, { isEdit: true })
  const { fields, errors, change, send, busy, reset, draft } = form
  const [isSaved, setSaved] = useState(false)
  // Takes the "Guardado" notice away after two seconds. The cleanup stops the timer if the form is
  // unmounted sooner.
  useEffect(() => {
    if (!isSaved) return
    const timer = setTimeout(() => setSaved(false), 2_000)
    return () => clearTimeout(timer)
  }, [isSaved])
  // Keys are never kept on the device.
  useLeaveQuestion(fields.api_key !== '', 'La API Key que escribiste se perderá.')

  const submit = async () => {
    // `data` receives the fields and drops `api_key` from the body altogether when it is empty,
    // rather than sending an empty text.
    const outcome = await send('POST', route('admin.central.config.update'), {
      // An empty key leaves the stored one as it is.
      data: ({ api_key, ...others }) => (api_key ? { ...others, api_key } : others),
      preserveScroll: true,
      queuedAs: { title: 'Conexión con xCALLY' },
    })
    // With any other outcome the fields stay as typed, key included, and no "Guardado" is shown.
    if (outcome.kind !== 'recorded') return
    // Keeps the saved values but blanks the key, which also ends the condition for the question on
    // leaving.
    reset({ ...fields, api_key: '' })
    setSaved(true)
  }
  // The port is parsed on every keystroke: "80a" becomes 80, while an empty field, text or 0
  // becomes 8089, so the field holds a number at all times. The handler does not clamp to the
  // range; 1 to 65535 is stated only by `min` and `max` on the input. The label and placeholder of
  // the key field depend on `has_api_key`, telling the user whether leaving it empty keeps a
  // stored key.
  return (
    <FormCard
      browserChecks
      draft={draft}
      onSubmit={() => void submit()}
      footer={
        <div className="flex items-center gap-3">
          <SubmitButton busy={busy} busyText="Guardando...">
            Guardar Configuración
          </SubmitButton>
          {busy && <LoaderCircle className="size-4 animate-spin text-muted-foreground" aria-hidden />}
          {isSaved && (
            <span role="status" className="flex items-center gap-1.5 text-success-ink">
              <CircleCheck className="size-4" aria-hidden /> Guardado
            </span>
          )}
        </div>
      }
    >
      <section className="card flex flex-col gap-4 p-4">
        <header>
          <h3 className="font-semibold">Datos de Conexión</h3>
          <p className="text-muted-foreground">
            Configura los datos necesarios para conectar con tu servidor xCALLY MOTION.
          </p>
        </header>
        <Field label="URL del Servidor xCALLY" required error={errors.xcally_url}>
          <Input
            type="url"
            required
            placeholder="https://central.tuempresa.cl"
            value={fields.xcally_url}
            onChange={event => change({ xcally_url: event.target.value })}
          />
        </Field>
        <Field
          label={`API Key ${config?.has_api_key ? '(dejar vacío para mantener la actual)' : ''}`}
          error={errors.api_key}
        >
          <SecretInput
            placeholder={config?.has_api_key ? '••••••••' : 'Ingresa tu API Key'}
            stored={config?.has_api_key}
            value={fields.api_key}
            onValueChange={api_key => change({ api_key })}
          />
        </Field>
        <Field label="Versión de API">
          <Input
            placeholder="v2"
            value={fields.api_version}
            onChange={event => change({ api_version: event.target.value })}
          />
        </Field>
        <div className="grid grid-cols-1 gap-4 sm:grid-cols-2">
          <Field label="Puerto WSS" error={errors.wss_port}>
            <Input
              type="number"
              min={1}
              max={65_535}
              value={fields.wss_port}
              onChange={event => change({ wss_port: Number.parseInt(event.target.value, 10) || USUAL_PORT })}
            />
          </Field>
          <div className="self-center">
            <SwitchField
              label="WebSocket Habilitado"
              description={fields.wss_enabled ? 'Sí' : 'No'}
              checked={fields.wss_enabled}
              onCheckedChange={wss_enabled => change({ wss_enabled })}
            />
          </div>
        </div>
        <div className="rounded-md border border-border p-3">
          <SwitchField
            label="Integración Activa"
            description="Desactivar pausará toda comunicación con xCALLY"
            checked={fields.activo}
            onCheckedChange={activo => change({ activo })}
          />
        </div>
      </section>
    </FormCard>
  )
}
