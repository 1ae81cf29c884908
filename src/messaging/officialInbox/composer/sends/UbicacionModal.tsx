/*
 * Holds four ways to exchange a place with the customer behind one row of tabs: send the device's
 * position, send a typed address, or ask for either. The active tab is a `Task`, which selects the
 * fields, the button text, the toasts and the route. `content` makes the body for that task or
 * returns the complaint as a string, and `submit` tells the two apart. Address and request texts
 * are kept by conversation and survive closing, while the tab and the measured point belong to the
 * open dialog.
 */
import clsx from 'clsx'
import { Building2, LocateFixed, type LucideIcon, MapPinned, MessageCircleQuestionMark } from 'lucide-react'
import { useState } from 'react'
import { readPosition } from '@/lib/device/position'
import { chatKey } from '@/messaging/model/officialInbox'
import type { ToolProps } from '@/messaging/officialInbox/composer/tools'
import { useSending } from '@/messaging/officialInbox/composer/useSending'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { Button } from '@/ui/Button'
import { Field, Input, Textarea } from '@/ui/Field'
import { OutsideLink } from '@/ui/OutsideLink'
import { toast } from '@/ui/toast'

/**
 * These names also form the end of the route name in `submit`, so renaming one changes the route
 * that is asked for.
 */
type Task = 'enviar-ubicacion' | 'solicitar-ubicacion' | 'enviar-direccion' | 'solicitar-direccion'

const TASKS: Record<Task, { submit: string; success: string; failed: string }> = {
  'enviar-ubicacion': {
    submit: 'Enviar ubicación',
    success: 'Ubicación enviada correctamente',
    failed: 'Error enviando ubicación',
  },
  'solicitar-ubicacion': {
    submit: 'Pedir ubicación',
    success: 'Solicitud de ubicación enviada',
    failed: 'Error solicitando ubicación',
  },
  'enviar-direccion': {
    submit: 'Enviar dirección',
    success: 'Dirección enviada correctamente',
    failed: 'Error enviando dirección',
  },
  'solicitar-direccion': {
    submit: 'Pedir dirección',
    success: 'Solicitud de dirección enviada',
    failed: 'Error solicitando dirección',
  },
}
const TABS: { value: Task; label: string; icon: LucideIcon }[] = [
  { value: 'enviar-ubicacion', label: 'Mi ubicación', icon: LocateFixed },
  { value: 'solicitar-ubicacion', label: 'Pedir ubicación', icon: MapPinned },
  { value: 'enviar-direccion', label: 'Enviar dirección', icon: Building2 },
  { value: 'solicitar-direccion', label: 'Pedir dirección', icon: MessageCircleQuestionMark },
]

/**
 * Starting texts that the user can edit. The keys are the two asking tasks, which lets `content`
 * look a text up by the task itself.
 */
const REQUESTS = {
  'solicitar-ubicacion': 'Hola, ¿nos compartes tu ubicación para llegar hasta ti?',
  'solicitar-direccion': 'Hola, ¿nos escribes tu dirección completa, con número y comuna?',
}

/**
 * Serves as the blank address and, through `typeof`, as the list of allowed field names.
 */
const ADDRESS = { name: '', street: '', city: '', state: '', zip: '', country: '' }
const ADDRESS_FIELDS: [field: keyof typeof ADDRESS, label: string, placeholder?: string][] = [
  ['name', 'Nombre del lugar', 'Oficina central'],
  ['street', 'Calle y número'],
  ['city', 'Ciudad'],
  ['state', 'Región'],
  ['zip', 'Código postal'],
  ['country', 'País', 'Chile'],
]

/**
 * Partial, because a part is stored once it is edited. What is absent falls back to the defaults
 * above.
 */
const NOTHING: Partial<{ address: typeof ADDRESS; requests: typeof REQUESTS }> = {}
const typedPlaces = keptInput('ubicación', NOTHING)

/** By the code of the device's refusal. */
const NOT_FOUND: Record<number, string> = {
  0: 'Tu navegador no soporta geolocalización',
  1: 'Permiso de ubicación denegado',
  2: 'Ubicación no disponible',
  3: 'Tiempo de espera agotado',
}

type Point = { latitude: number; longitude: number }

/** Tells the customer where somebody is, or asks where the customer is. */
export function UbicacionModal(props: ToolProps) {
  const [task, setTask] = useState<Task>('enviar-ubicacion')
  // Lives here and not in `OwnPosition`, which leaves the screen with its tab. A point found once
  // is still there after a look at another tab.
  const [point, setPoint] = useState<Point | null>(null)
  const key = chatKey(props.conversation)
  const typed = useKeptInput(typedPlaces, key)
  // The defaults stand in for undefined alone. A message the user has erased stays an empty string
  // and leads to the complaint, instead of turning back into the starting text.
  const { requests = REQUESTS, address = ADDRESS } = typed
  const { send, busy, complain } = useSending({
    ...props,
    // A recorded message clears the address and both request texts at once, whichever task was
    // sent.
    onClose: () => {
      typedPlaces.change(key, NOTHING)
      props.onClose()
    },
  })

  /** What goes out, or what is missing. */
  const content = (): object | string => {
    if (task === 'enviar-ubicacion')
      return point
        ? { ...point, name: 'Mi ubicación actual', address: null }
        : 'Primero debes obtener tu ubicación actual'
    // Blanks alone don't count as street or city, though the values go out as typed. An empty
    // country becomes "Chile" and the other empty fields become null. With street "Los Aromos 12",
    // city "Talca" and nothing else, the body has country "Chile" and null for name, state and
    // zip.
    if (task === 'enviar-direccion') {
      const { name, street, city, state, zip, country } = address
      if (!street.trim() || !city.trim()) return 'La calle y ciudad son obligatorias'
      return {
        ...{ street, city, country: country || 'Chile' },
        ...{ name: name || null, state: state || null, zip: zip || null },
      }
    }
    // The two sending tasks have returned by now, so TypeScript knows that `task` is a key of
    // `requests`. A task added to the type needs a branch above or a text in `REQUESTS` to
    // compile.
    return requests[task].trim() ? { mensaje: requests[task] } : 'Debes escribir un mensaje'
  }
  const submit = () => {
    const made = content()
    // A string is a complaint and an object is a body, so no branch of `content` may return a
    // string that is meant to be sent.
    if (typeof made === 'string') return complain(made)
    const { success, failed } = TASKS[task]
    const body = { conversacion_id: props.conversation.id, ...made }
    void send(route(`whatsapp.chat-oficial.${task}`), {
      body,
      success,
      failed,
      filling: typedPlaces.filling(key),
    })
  }
  // Edits spread `typed`, not the values filled with defaults, so a part that wasn't touched stays
  // absent from the kept input. The `key` on the message field gives each asking task a text area
  // of its own; without it React would reuse one for both, with its cursor and scroll position.
  return (
    <FormDialog
      open
      onClose={props.onClose}
      title="Ubicación"
      submitText={TASKS[task].submit}
      busyText="Enviando..."
      busy={busy}
      onSubmit={submit}
    >
      <div role="tablist" aria-label="Qué enviar" className="grid grid-cols-2 gap-1.5">
        {TABS.map(({ value, label, icon: Icon }) => (
          <button
            key={value}
            type="button"
            role="tab"
            aria-selected={value === task}
            disabled={busy}
            onClick={() => setTask(value)}
            className={clsx(
              'flex min-h-control items-center gap-2 rounded-md border px-3 text-left [&>svg]:size-4 [&>svg]:shrink-0',
              value === task
                ? 'border-primary bg-primary-soft font-medium text-primary-ink'
                : 'border-border text-muted-foreground hover:bg-muted',
            )}
          >
            <Icon aria-hidden /> {label}
          </button>
        ))}
      </div>
      {task === 'enviar-ubicacion' && <OwnPosition point={point} onFind={setPoint} complain={complain} />}
      {task === 'enviar-direccion' && (
        <div className="grid gap-3 phone:grid-cols-2">
          {ADDRESS_FIELDS.map(([field, label, placeholder]) => (
            <Field key={field} label={label} required={field === 'street' || field === 'city'}>
              <Input
                maxLength={field === 'zip' ? 20 : 100}
                placeholder={placeholder}
                value={address[field]}
                onChange={({ target }) =>
                  typedPlaces.change(key, { ...typed, address: { ...address, [field]: target.value } })
                }
              />
            </Field>
          ))}
        </div>
      )}
      {(task === 'solicitar-ubicacion' || task === 'solicitar-direccion') && (
        <Field key={task} label="Mensaje" required>
          <Textarea
            maxLength={1024}
            value={requests[task]}
            onChange={({ target }) =>
              typedPlaces.change(key, { ...typed, requests: { ...requests, [task]: target.value } })
            }
          />
        </Field>
      )}
    </FormDialog>
  )
}

type OwnPositionProps = {
  point: Point | null
  onFind: (point: Point) => void
  complain: ReturnType<typeof useSending>['complain']
}

/**
 * Reads the device's position and hands it up through `onFind`. Its busy state is its own, apart
 * from that of sending, and errors go to the dialog's `complain`, so a new one replaces the last.
 */
function OwnPosition({ point, onFind, complain }: OwnPositionProps) {
  const { busy, run } = useBusy<void>()
  const locate = () =>
    run(async () => {
      // Takes away the complaint of an earlier try before the device is asked again.
      complain()
      // Asks for a fresh, precise position instead of a remembered one, with a limit of ten
      // seconds.
      const answer = await readPosition({ enableHighAccuracy: true, timeout: 10_000, maximumAge: 0 })
      if ('error' in answer) {
        // A code without a text of its own gets the general message. The point found earlier stays
        // in place after a failure.
        complain(NOT_FOUND[answer.error.code] ?? 'Error obteniendo ubicación')
        return
      }
      const { latitude, longitude } = answer.position
      // Compared with null, because 0 is a real coordinate on the equator or the prime meridian.
      if (latitude === null || longitude === null) return complain('Error obteniendo ubicación')
      onFind({ latitude, longitude })
      toast.success('Ubicación obtenida correctamente')
    })
  // Rounding is for the eye alone: -33.456789 is shown as -33.45679, while the map link and the
  // message carry the full number.
  return (
    <div className="flex flex-col items-start gap-3">
      <Button variant="outline" disabled={busy} aria-busy={busy} onClick={() => void locate()}>
        <LocateFixed /> {busy ? 'Buscando...' : point ? 'Actualizar mi ubicación' : 'Obtener mi ubicación'}
      </Button>
      {point ? (
        <p className="tabular-nums">
          {point.latitude.toFixed(5)}, {point.longitude.toFixed(5)} ·{' '}
          <OutsideLink address={`https://www.google.com/maps?q=${point.latitude},${point.longitude}`}>
            Ver en el mapa
          </OutsideLink>
        </p>
      ) : (
        <p className="text-muted-foreground">El cliente recibirá el punto donde estás ahora.</p>
      )}
    </div>
  )
}
