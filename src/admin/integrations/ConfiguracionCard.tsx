/*
 * Shows one integration as a card and edits it in a dialog. `startOf` turns the server's setting
 * into form values, the form collects the edits, and `guardarConfiguracion` sends them and refills
 * the form from the answer. The outcome of a test lives outside the form in `result`, and an edit,
 * a successful save or a successful clear drops it. Services with an OAuth provider get no dialog
 * footer; AccountSection receives the save and clear functions instead and reports its tests back
 * through `setResult`.
 */
import { router } from '@inertiajs/react'
import {
  Landmark,
  type LucideIcon,
  Mail,
  MapPin,
  MessagesSquare,
  Phone,
  PlugZap,
  ReceiptText,
  Settings2,
  ShieldCheck,
  Sparkles,
  Trash2,
} from 'lucide-react'
import { useState } from 'react'
import { AccountSection } from '@/admin/integrations/AccountSection'
import { ConfiguracionFormFields } from '@/admin/integrations/ConfiguracionFormFields'
import { useCarpetasDrive } from '@/admin/integrations/driveFolders'
import { EstadoBadge } from '@/admin/integrations/EstadoBadge'
import { type TestResult, tryOut } from '@/admin/integrations/tryOut'
import {
  badgeState,
  configuracionCompleta,
  type IntegrationSetting,
  integrationOf,
  type OauthInfo,
  providerOf,
  type SettingsPermissions,
  type SettingValue,
} from '@/admin/model/integrations'
import { formatDateTime } from '@/lib/format'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { Alert } from '@/ui/Alert'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { appToast } from '@/ui/toast'

const ICONS: Record<string, LucideIcon> = {
  google_maps: MapPin,
  textmebot: MessagesSquare,
  recaptcha: ShieldCheck,
  gemini_ai: Sparkles,
  tovix_flujos: Sparkles,
  facebook_messenger: MessagesSquare,
  instagram_messenger: MessagesSquare,
  omnis: Phone,
  whatsapp_oficial: MessagesSquare,
  google_oauth: Mail,
  microsoft_oauth: Mail,
  qpl: Phone,
  apollo: Sparkles,
  prometeo: Landmark,
  facturacion_electronica_chile: ReceiptText,
  facturacion_electronica_argentina: ReceiptText,
}

export type Values = Record<string, SettingValue>

/** The settings alone: how the last test went travels beside them. */
function startOf(key: string, { configuracion }: IntegrationSetting): Values {
  // A service that has never been configured counts as an empty object, so its known fields all
  // start as null.
  const held = configuracion ?? {}
  // For a known integration its field list decides the names, so stored keys outside that list
  // stay out of the form. A category without a list falls back to whatever keys are stored.
  const names = integrationOf(key)?.fields.map(({ name }) => name) ?? Object.keys(held)
  // Names starting with an underscore are the server's test records and must not be sent back as
  // settings. Without a field list, { api_key: 'k', _connection_status: 'connected' } becomes {
  // api_key: 'k' }. Only null and undefined turn into null here; false and empty strings are kept.
  return Object.fromEntries(
    names.filter(name => !name.startsWith('_')).map(name => [name, held[name] ?? null]),
  )
}

type ConfiguracionCardProps = {
  categoria: string
  data: IntegrationSetting
  permisos: SettingsPermissions
  isGlobal: boolean
  oauthInfo: OauthInfo
}

/** One outside service: how it stands, and everything that can be done about it. */
export function ConfiguracionCard({
  categoria,
  data,
  permisos,
  isGlobal,
  oauthInfo,
}: ConfiguracionCardProps) {
  const [isOpen, setOpen] = useState(false)
  // The newest test made from this card. While it is undefined, the stored outcome is shown
  // instead.
  const [result, setResult] = useState<TestResult>()
  // Stays in the dialog until the next permitted attempt to save; typing alone does not remove it.
  const [saveError, setSaveError] = useState('')
  const form = useWriteForm<Values>(() => startOf(categoria, data), { of: categoria, isEdit: true })
  const testing = useBusy<void>()
  const clearing = useBusy<void>()
  // Hooks cannot be called conditionally, so each card has this, although ConfiguracionFormFields
  // hands it on for one category only.
  const drive = useCarpetasDrive()

  // One changed field is enough. This hides the last test on the card, keeps the dialog from
  // closing lightly and changes what linking asks first.
  const isEdited = Object.keys(form.edited).length > 0
  const stored = data.configuracion ?? {}
  // What was found out about the stored values says nothing about those that somebody types.
  const latest = result && (result.success ? 'connected' : 'error')
  // With unsaved edits no status is passed on at all. Otherwise a fresh test beats the stored one:
  // a failed test over a stored 'connected' gives 'error'.
  const tested = isEdited ? {} : { _connection_status: latest ?? stored._connection_status }
  const testedAt = stored._connection_tested_at
  // The fresh message comes first, then the stored one with its time. If no test time is stored as
  // a string, this is false and the line is not drawn.
  const lastTest =
    result?.message ??
    (typeof testedAt === 'string' &&
      `${stored._connection_message || 'Última prueba'} · ${formatDateTime(testedAt)}`)
  // `startOf` kept the underscore names out of the form, so the status has to be laid over the
  // fields again for the badge.
  const state = badgeState(categoria, data, { ...form.fields, ...tested }, oauthInfo)
  const isComplete = configuracionCompleta(categoria, form.fields)
  const known = integrationOf(categoria)
  const provider = providerOf(categoria)
  const Icon = ICONS[categoria] ?? PlugZap

  // Either permission is enough. The plain flag decides what AccountSection draws, while
  // `mayWrite` also tells the user why an action was stopped.
  const isWriter = Boolean(permisos.puede_gestionar_empresa || permisos.puede_gestionar_globales)
  const mayWrite = (action: string) => {
    if (isWriter) return true
    appToast.error(`No tienes permisos para ${action} configuraciones`)
    return false
  }
  /** What was said against it, if anything. */
  const guardarConfiguracion = async (): Promise<string | undefined> => {
    // Returning a text, not just stopping, lets AccountSection see that nothing was saved and
    // break off the linking.
    if (!mayWrite('guardar')) return 'sin permiso'
    setSaveError('')
    const outcome = await form.send('PUT', route('admin.configuraciones.update', categoria), {
      loading: 'Guardando configuración...',
      failed: 'Error al guardar la configuración',
      neverWaits: true,
    })
    if (outcome.kind !== 'recorded') {
      // Joins the messages of all refused fields: { client_id: 'Falta', client_secret: 'Muy corto'
      // } gives "Falta, Muy corto". Any other outcome gives false and a refusal without messages
      // gives an empty string, so `||` is needed below to reach the general text.
      const refusal = outcome.kind === 'refused' && Object.values(outcome.errors).join(', ')
      const complaint = refusal || 'Error al guardar la configuración'
      setSaveError(complaint)
      return complaint
    }
    // The last test was made with the configuration that has just been replaced.
    setResult(undefined)
    // Keys don't stay where they were typed: from now on the fields hold what the server sends in their place.
    const saved = outcome.page?.props.configuraciones as Record<string, IntegrationSetting> | undefined
    // If the answer carries no entry for this category, the fields are left as they are.
    if (saved?.[categoria]) form.reset(startOf(categoria, saved[categoria]))
    return undefined
  }
  const probarConexion = () =>
    testing.run(async () => {
      setResult(undefined)
      const address = route('admin.configuraciones.test', categoria)
      // No form values go along, so the test covers what the server has stored. That is why the
      // message gets a prefix when there are unsaved edits.
      const { success, message } = await tryOut(address, 'Error al conectar con el servidor')
      const words = message || (success ? 'Conexión exitosa' : 'Error en la conexión')
      setResult({
        success,
        message: isEdited ? `Se probó la configuración guardada. ${words}` : words,
      })
      appToast[success ? 'success' : 'error'](words)
      // Fetches the stored outcome and time of the test, which the card falls back on once
      // `result` is dropped.
      router.reload({ only: ['configuraciones'] })
    })
  const limpiarConfiguracion = async () => {
    if (!mayWrite('limpiar')) return
    const question = `¿Estás seguro de que deseas limpiar toda la configuración de "${data.nombre}"? Esta acción no se puede deshacer.`
    if (!window.confirm(question)) return
    await clearing.run(async () => {
      const outcome = await write(
        'DELETE',
        route('admin.configuraciones.clear', categoria),
        {},
        { neverWaits: true },
      )
      // After a failed clear the fields and the last test must stay, because the stored
      // configuration may still be there.
      if (!isDone(outcome)) return
      // The `data` prop can still hold the old values at this point, so the form starts over from
      // an empty configuration. For a service with a field list that means each name with null,
      // for instance { client_id: null, client_secret: null }.
      form.reset(startOf(categoria, { ...data, configuracion: {} }))
      setResult(undefined)
    })
  }

  return (
    <article aria-label={data.nombre} className="card flex flex-col gap-3 p-4">
      <header className="flex items-start gap-3">
        <Icon className="mt-0.5 size-5 shrink-0 text-muted-foreground" aria-hidden />
        <div className="min-w-0 flex-1">
          <h3 className="font-semibold">{data.nombre}</h3>
          <p className="text-muted-foreground text-sm">{known?.hint}</p>
        </div>
      </header>
      <div className="flex flex-wrap items-center gap-2">
        <EstadoBadge state={state} />
        {isEdited && <span className="text-muted-foreground text-sm">Cambios sin guardar</span>}
      </div>
      {lastTest && !isEdited && <p className="text-muted-foreground text-xs">{lastTest}</p>}
      <footer className="mt-auto flex flex-wrap gap-2">
        <Button variant="outline" size="small" onClick={() => setOpen(true)}>
          <Settings2 /> Configurar
        </Button>
        {!provider && (
          <Button
            variant="ghost"
            size="small"
            disabled={testing.busy}
            aria-label={`${testing.busy ? 'Probando...' : 'Probar conexión'} ${data.nombre}`}
            onClick={() => void probarConexion()}
          >
            <PlugZap /> {testing.busy ? 'Probando...' : 'Probar conexión'}
          </Button>
        )}
      </footer>
      <Dialog
        open={isOpen}
        onOpenChange={setOpen}
        title={data.nombre}
        description={isGlobal ? 'Vale para todas las empresas' : known?.hint}
        className="phone:max-w-2xl"
        staysOpen={isEdited}
        footer={
          provider ? undefined : (
            <>
              <Button
                variant="outline"
                className="phone:mr-auto"
                disabled={clearing.busy}
                onClick={() => void limpiarConfiguracion()}
              >
                <Trash2 /> {clearing.busy ? 'Limpiando...' : 'Limpiar'}
              </Button>
              <Button variant="outline" disabled={testing.busy} onClick={() => void probarConexion()}>
                {testing.busy ? 'Probando...' : 'Probar conexión'}
              </Button>
              <SubmitButton type="button" busy={form.busy} onClick={() => void guardarConfiguracion()}>
                Guardar
              </SubmitButton>
            </>
          )
        }
      >
        <form
          className="flex flex-col gap-4"
          noValidate
          onSubmit={event => {
            // Without this the browser would submit the form itself and reload the page.
            event.preventDefault()
            void guardarConfiguracion()
          }}
        >
          {form.draft && <DraftNotice {...form.draft} />}
          {saveError && <Alert tone="error">{saveError}</Alert>}
          <ConfiguracionFormFields
            categoria={categoria}
            configuracion={form.fields}
            stored={stored}
            errors={form.errors}
            handleInputChange={(field, value) => {
              // What was found out belongs to the values it was found out with.
              setResult(undefined)
              form.change({ [field]: value })
            }}
            drive={drive}
          />
          {provider && (
            <AccountSection
              provider={provider}
              account={oauthInfo[provider]}
              configuracion={form.fields}
              isEdited={isEdited}
              mayWrite={isWriter}
              saving={form.busy}
              clearing={clearing.busy}
              guardarConfiguracion={guardarConfiguracion}
              limpiarConfiguracion={limpiarConfiguracion}
              onTested={setResult}
            />
          )}
          {!provider && !isComplete && (
            <p className="text-muted-foreground text-sm">Faltan datos para usar este servicio.</p>
          )}
          {result && <Alert tone={result.success ? 'success' : 'error'}>{result.message}</Alert>}
          {/* Enter saves, as in every form. */}
          <button type="submit" className="hidden" tabIndex={-1} aria-hidden />
        </form>
      </Dialog>
    </article>
  )
}
