/*
 * Lets administrators choose which roles the portal's customers see and whether their chat is on.
 * Opening the dialog loads the settings into two states: stored, the last known record on the
 * server, and settings, what the form shows and changes. Saving sends the form's values along with
 * headers worked out from stored; if the server refuses, the current record is read and merged
 * into the form before it can be sent again. A counter ties each load to its opening, so late
 * answers are dropped.
 */
import { Shield } from 'lucide-react'
import { useRef, useState } from 'react'
import { call } from '@/lib/http'
import { editHeaders, followRecord } from '@/shell/forms/edits'
import { FormDialog } from '@/shell/forms/FormDialog'
import { judgedCall } from '@/shell/forms/judgedCall'
import { complaintOf } from '@/shell/forms/write'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { Loading } from '@/ui/Loading'
import { SwitchField } from '@/ui/Switch'
import { appToast } from '@/ui/toast'

type Role = { id: number; name: string }
type Settings = {
  roles_disponibles: Role[]
  roles_visibles: string[]
  chat_habilitado: boolean
  updated_at?: string
}

/**
 * Also the mark for "nothing loaded yet", compared by identity: settings === NONE brings up the
 * retry message. A copy with the same values wouldn't be recognised.
 */
const NONE: Settings = { roles_disponibles: [], roles_visibles: [], chat_habilitado: true }
/**
 * Thirty seconds in milliseconds, for reading and for saving.
 */
const PATIENCE = { timeout: 30_000 }

/**
 * Fills in what the reply leaves out, so the form can count on both lists being arrays. A missing
 * chat_habilitado is read as true, but a false from the server stays false, because ?? replaces
 * only null and undefined.
 */
async function readSettings(): Promise<Settings> {
  const reply = await call<Partial<Settings>>('GET', route('chat.api.soporte-config'), PATIENCE)
  return {
    roles_disponibles: reply.roles_disponibles ?? [],
    roles_visibles: reply.roles_visibles ?? [],
    chat_habilitado: reply.chat_habilitado ?? true,
    updated_at: reply.updated_at,
  }
}

/** Which colleagues the customers of the support portal find in their chat. For administrators. */
export function SupportPortalChatSettingsDialog() {
  const [isOpen, setOpen] = useState(false)
  const [stored, setStored] = useState(NONE)
  const [settings, setSettings] = useState(NONE)
  // Submitting is possible in 'ready' alone. 'loading' shows the spinner, and 'saving' also marks
  // the dialog as busy.
  const [status, setStatus] = useState<'loading' | 'ready' | 'saving' | 'failed'>('loading')
  /** Answers for an earlier opening come to nothing. */
  const opening = useRef(0)

  const open = async () => {
    // The first opening gets 1, closing makes it 2 and opening again 3. An answer for opening 1
    // then finds 3 and is dropped.
    const mine = ++opening.current
    setOpen(true)
    setStatus('loading')
    try {
      const found = await readSettings()
      if (opening.current !== mine) return
      // Both states start out as the same object. Changes to the form must therefore build new
      // objects and arrays; altering settings in place would alter stored too, and the comparison
      // between them would be lost.
      setStored(found)
      setSettings(found)
      setStatus('ready')
    } catch {
      // A failure of an earlier opening is ignored as well, so it can't put an error over a dialog
      // that is loading again.
      if (opening.current !== mine) return
      setStatus('failed')
      appToast.error('Error al cargar configuración de roles')
    }
  }
  const close = () => {
    // Raising the counter makes a load still under way come to nothing once the dialog is closed.
    opening.current++
    setOpen(false)
  }
  /** What a colleague has stored meanwhile stands there beside one's own choice: the next press means both. */
  const follow = async () => {
    // Reads the counter without raising it: this belongs to the current opening and is dropped if
    // the dialog closes meanwhile.
    const mine = opening.current
    const now = await readSettings().catch(() => undefined)
    // If this read fails, the form and stored both stay as they were, and the user's choices
    // aren't lost.
    if (!now || opening.current !== mine) return
    // The merge needs three versions: the form, the record it started from and the record as it is
    // now. stored is still the old one here, since setStored doesn't change the variable of the
    // running function.
    setSettings(fields => followRecord({ fields, base: stored }, stored, now).fields)
    // The next save builds its headers from this record and its updated_at, no longer from the one
    // that was refused.
    setStored(now)
  }
  const save = async () => {
    setStatus('saving')
    // Only the two editable values are sent. The list of available roles stays out of the body,
    // and updated_at goes to editHeaders instead.
    const { roles_visibles, chat_habilitado } = settings
    const body = { roles_visibles, chat_habilitado }
    const outcome = await judgedCall('PUT', route('chat.api.soporte-config.actualizar'), {
      body,
      headers: editHeaders(stored, body, stored.updated_at),
      ...PATIENCE,
    })
    // Awaited before the status returns to 'ready', so the form can't be sent again until the
    // merge is done.
    if (outcome.kind === 'refused') await follow()
    setStatus('ready')
    // Whatever the reason, an outcome other than 'recorded' keeps the dialog open with the choices
    // in it; only a recorded one closes it.
    if (outcome.kind !== 'recorded')
      return appToast.error('Error al guardar configuración', complaintOf(outcome))
    appToast.success('Configuración de roles actualizada')
    close()
  }

  const label = 'Configurar roles visibles en Portal Soporte'
  return (
    <>
      <Button variant="ghost" size="icon" aria-label={label} title={label} onClick={() => void open()}>
        <Shield />
      </Button>
      <FormDialog
        open={isOpen}
        onClose={close}
        title="Roles visibles en Portal Soporte"
        description="Selecciona qué roles internos serán visibles en el directorio de contactos del chat del Portal de Soporte para los clientes."
        submitText="Guardar"
        busyText="Guardando..."
        busy={status === 'saving'}
        // What wasn't loaded would be stored as "nobody".
        disabled={status !== 'ready'}
        onSubmit={() => void save()}
      >
        {status === 'loading' ? (
          <Loading />
        ) : status === 'failed' && settings === NONE ? (
          <p className="flex flex-col items-center gap-2 text-muted-foreground">
            No pudimos cargar la configuración
            <Button variant="outline" onClick={() => void open()}>
              Reintentar
            </Button>
          </p>
        ) : (
          <SettingsFields settings={settings} onChange={change => setSettings({ ...settings, ...change })} />
        )}
      </FormDialog>
    </>
  )
}

type FieldsProps = { settings: Settings; onChange: (change: Partial<Settings>) => void }

/**
 * Holds no state of its own: each change goes up as a partial object, which the dialog lays over
 * the current settings.
 */
function SettingsFields({ settings, onChange }: FieldsProps) {
  // Roles are chosen by name, not by id; the id serves only as the key of the row.
  const { roles_disponibles: roles, roles_visibles: chosen, chat_habilitado } = settings
  // Takes the complete new list, not a difference. With "a" and "b" chosen, clearing "a" passes a
  // new array with just "b", and "Ninguno" passes an empty one, which brings up the warning at the
  // end.
  const choose = (roles_visibles: string[]) => onChange({ roles_visibles })
  return (
    <>
      <SwitchField
        label="Chat habilitado"
        description="Permitir que los clientes usen el chat del portal"
        checked={chat_habilitado}
        onCheckedChange={checked => onChange({ chat_habilitado: checked })}
      />
      <div className="flex items-center gap-2">
        <h3 className="font-medium">Roles visibles</h3>
        <Badge icon={null}>
          {chosen.length}/{roles.length}
        </Badge>
        <span className="flex-1" />
        <Button variant="ghost" size="small" onClick={() => choose(roles.map(({ name }) => name))}>
          Todos
        </Button>
        <Button variant="ghost" size="small" onClick={() => choose([])}>
          Ninguno
        </Button>
      </div>
      {roles.length === 0 ? (
        <p className="text-muted-foreground">No hay roles configurados</p>
      ) : (
        <div className="flex max-h-60 flex-col gap-2 overflow-y-auto">
          {roles.map(({ id, name }) => (
            <CheckboxField
              key={id}
              label={name}
              checked={chosen.includes(name)}
              onCheckedChange={isChosen =>
                choose(isChosen ? [...chosen, name] : chosen.filter(one => one !== name))
              }
            />
          ))}
        </div>
      )}
      {chosen.length === 0 && (
        <p className="rounded-md bg-warning-soft px-3 py-2 text-sm text-warning-ink">
          Sin roles seleccionados, los clientes no verán contactos en el directorio.
        </p>
      )}
    </>
  )
}
