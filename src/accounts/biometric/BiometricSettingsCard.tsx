/*
 * Shows whether signing in with the device is on and lets the user switch it on or off.
 * `useBiometricAuth` knows the state and does the work; `useCredentials` keeps the list of
 * registered devices beside it. The two are separate, so after a successful switch the card brings
 * the list up to date itself, by fetching it again or emptying it.
 */
import { Fingerprint, LoaderCircle, ShieldCheck } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useBiometricAuth } from '@/accounts/biometric/useBiometricAuth'
import { formatDate } from '@/lib/format'
import { request } from '@/lib/http'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

type Credential = { id: number | string; device_name: string; created_at: string }
/**
 * Names the running operation, so the button can say which one it is; null means that none runs.
 */
type Task = 'enabling' | 'disabling'

const KINDS: Record<string, { heading: string; line: string }> = {
  fingerprint: {
    heading: 'Huella Digital',
    line: 'Usa tu huella digital para iniciar sesión rápidamente',
  },
  face: { heading: 'Reconocimiento Facial', line: 'Usa reconocimiento facial para iniciar sesión' },
  iris: { heading: 'Escaneo de Iris', line: 'Usa escaneo de iris para iniciar sesión' },
}
/**
 * For a kind that `KINDS` does not list, such as 'passkey', and for none at all.
 */
const ANY_KIND = { heading: 'Biometría', line: 'Usa biometría para iniciar sesión rápidamente' }

/** Signing in with the device: whether it is on, for which devices, and the switch. */
export function BiometricSettingsCard() {
  const { isAvailable, isEnabled, biometryType, register, disable } = useBiometricAuth()
  const { credentials, reload, empty } = useCredentials()
  const [task, setTask] = useState<Task | null>(null)
  // Stands after the hooks, because React needs them called in the same order on every render,
  // whether or not the card is shown.
  if (!isAvailable) return null
  const { heading, line } = KINDS[biometryType ?? ''] ?? ANY_KIND

  // Runs one operation with the buttons disabled. `onDone` follows on true alone: a registration
  // that was refused or cancelled with false leaves the list as it was. The task is cleared either
  // way, without waiting for the reload that `onDone` may have started.
  const run = async (name: Task, operation: () => Promise<boolean>, onDone: () => void) => {
    setTask(name)
    if (await operation()) onDone()
    setTask(null)
  }
  const switchOff = async () => {
    // Asked before the task is set, so declining leaves the card untouched.
    if (!confirm('¿Estás seguro de que deseas desactivar la autenticación biométrica?')) return
    // After switching off, the list is emptied on the spot, with no further request to the server.
    await run('disabling', disable, empty)
  }

  return (
    <section className="card p-4" aria-label={heading}>
      <header className="flex items-center gap-3">
        <span
          className={`flex size-10 items-center justify-center rounded-full ${isEnabled ? 'bg-success-soft text-success-ink' : 'bg-muted text-muted-foreground'}`}
        >
          {isEnabled ? <ShieldCheck className="size-5" /> : <Fingerprint className="size-5" />}
        </span>
        <div className="min-w-0">
          <h3 className="flex items-center gap-2 font-semibold">
            {heading}
            {isEnabled && <Badge tone="success">Activo</Badge>}
          </h3>
          <p className="text-muted-foreground">{line}</p>
        </div>
      </header>
      <div className="mt-4 flex flex-col items-start gap-3">
        {isEnabled ? (
          <>
            <Devices credentials={credentials} />
            <Button variant="outline" disabled={task !== null} onClick={switchOff}>
              {task === 'disabling' ? <Busy text="Desactivando..." /> : `Desactivar ${heading}`}
            </Button>
            <p className="text-muted-foreground text-xs">
              Al desactivar, deberás usar tu contraseña para iniciar sesión.
            </p>
          </>
        ) : (
          <>
            <Benefits heading={heading} />
            <Button disabled={task !== null} onClick={() => run('enabling', register, reload)}>
              {task === 'enabling' ? <Busy text="Activando..." /> : `Activar ${heading}`}
            </Button>
          </>
        )}
      </div>
    </section>
  )
}

/** The user's registered devices; null while they are on their way. */
function useCredentials() {
  // Null and an empty list mean different things to `Devices`: still loading, and loaded with
  // nothing to list.
  const [credentials, setCredentials] = useState<Credential[] | null>(null)
  const reload = async () => setCredentials(await fetchCredentials())
  // Fetches once when the card mounts, even if the feature turns out to be unavailable, since the
  // hook runs before that check.
  useEffect(() => {
    void fetchCredentials().then(setCredentials)
  }, [])
  return { credentials, reload, empty: () => setCredentials([]) }
}

/**
 * Turns failures into an empty list instead of throwing, so callers need no error handling and the
 * loading text does not stay for ever.
 */
async function fetchCredentials(): Promise<Credential[]> {
  try {
    const { ok, data } = await request<{ credentials?: Credential[] }>('GET', '/biometric/status')
    // A refused request gives false and a reply without the field gives undefined; both end as [].
    return (ok && data.credentials) || []
  } catch {
    return []
  }
}

function Devices({ credentials }: { credentials: Credential[] | null }) {
  if (!credentials) return <p className="text-muted-foreground">Cargando dispositivos...</p>
  // Reached when the server lists no device and also when the list could not be fetched. The card
  // draws this part while the feature is on, so the text speaks of this device and leaves the list
  // out.
  if (!credentials.length) return <p>Biometría activada en este dispositivo</p>
  return (
    <div className="w-full">
      <h4 className="font-medium">Dispositivos registrados:</h4>
      <ul className="mt-1 divide-y divide-border">
        {credentials.map(({ id, device_name, created_at }) => (
          <li key={id} className="py-2">
            <p className="break-words">{device_name}</p>
            <p className="text-muted-foreground text-xs">Registrado: {formatDate(created_at)}</p>
          </li>
        ))}
      </ul>
    </div>
  )
}

const Benefits = ({ heading }: { heading: string }) => (
  <div className="w-full rounded-md bg-muted px-4 py-3">
    <h4 className="font-medium">Beneficios de usar {heading}</h4>
    <ul className="mt-1 list-disc pl-4 text-muted-foreground">
      <li>Inicia sesión sin escribir tu contraseña</li>
      <li>Más seguro que recordar contraseñas</li>
      <li>Funciona incluso sin conexión a internet</li>
    </ul>
  </div>
)

/**
 * The icon is hidden from screen readers, as the text already says what is going on.
 */
function Busy({ text }: { text: string }) {
  return (
    <>
      <LoaderCircle className="animate-spin" aria-hidden />
      {text}
    </>
  )
}
