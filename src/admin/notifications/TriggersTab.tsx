/*
 * Shows each notification trigger as a card and offers creating, editing, switching on or off and
 * deleting. The triggers are a page prop with no local copy: a change is written to the server,
 * then `refresh` fetches the prop again and the cards redraw from it. The tab owns the dialog's
 * state, while each card makes its own toggle and delete requests.
 */
import { router } from '@inertiajs/react'
import clsx from 'clsx'
import { ArrowRight, Plus, Zap } from 'lucide-react'
import { useState } from 'react'
import {
  type NotificationTrigger,
  TRIGGER_RECIPIENT_KINDS,
  TriggerModelCatalogue,
} from '@/admin/model/notifications'
import { TriggerDialog } from '@/admin/notifications/TriggerDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Switch } from '@/ui/Switch'
import { appToast } from '@/ui/toast'

/**
 * `roles` and `permissions` are only passed through to the dialog, for its recipient picker.
 */
type TriggersTabProps = { triggers: NotificationTrigger[]; roles: string[]; permissions: string[] }

/**
 * Wraps Inertia's callback-style reload in a promise so that callers can wait for it. It resolves
 * in `onFinish`, which runs after failed visits as well, so an awaiting caller isn't left hanging
 * when the reload goes wrong.
 */
const refresh = () =>
  new Promise<void>(resolve => router.reload({ only: ['triggers'], onFinish: () => resolve() }))

/** The rules by which changes of records become notifications. */
export function TriggersTab({ triggers, roles, permissions }: TriggersTabProps) {
  // Null hides the dialog, 'new' opens it empty, and a trigger opens it for editing. The dialog's
  // `key` follows this value, so each trigger gets a form of its own.
  const [edited, setEdited] = useState<NotificationTrigger | 'new' | null>(null)
  return (
    <section className="flex flex-col gap-3">
      <div className="flex justify-end">
        <Button onClick={() => setEdited('new')}>
          <Plus /> Nuevo Trigger
        </Button>
      </div>
      {triggers.length === 0 && (
        <EmptyState
          icon={Zap}
          title="No hay triggers"
          description="Un trigger avisa a las personas cuando un registro cambia."
        />
      )}
      {triggers.map(trigger => (
        <TriggerCard key={trigger.id} trigger={trigger} onEdit={() => setEdited(trigger)} />
      ))}
      {edited && (
        <TriggerDialog
          key={edited === 'new' ? 'new' : edited.id}
          trigger={edited === 'new' ? undefined : edited}
          roles={roles}
          permissions={permissions}
          onClose={() => setEdited(null)}
          onSaved={() => {
            setEdited(null)
            // Not awaited: the dialog is already closed and nothing here depends on when the new
            // list arrives.
            void refresh()
          }}
        />
      )}
    </section>
  )
}

/**
 * Draws one trigger as a sentence: the watched model, the condition if there is one, then the
 * recipients and channels. It holds no copy of `activo`, so the switch shows what the last loaded
 * prop says.
 */
function TriggerCard({ trigger, onEdit }: { trigger: NotificationTrigger; onEdit: () => void }) {
  const { id, nombre, descripcion, modelo, activo, campo_condicion } = trigger
  // Own keys only, so a model called like an inherited property isn't mistaken for an entry. For a
  // model the catalogue lacks, the card falls back to a pin and the raw name.
  const model = Object.hasOwn(TriggerModelCatalogue, modelo) ? TriggerModelCatalogue[modelo] : undefined
  // One per card, so switching one trigger doesn't disable the switches of the others.
  const switching = useBusy<void>()
  // Sends the wanted state, the opposite of the one shown, rather than a bare request to flip. The
  // switch doesn't move ahead of the answer: it changes when the reloaded prop arrives.
  const toggle = () =>
    switching.run(async () => {
      const address = route('admin.notificaciones.triggers.toggle', id)
      const outcome = await writeJson<{ activo: boolean }>(
        'POST',
        address,
        { activo: !activo },
        {
          failed: 'Error al cambiar estado',
        },
      )
      // Leaves before the toast and the reload, so after a failure the switch stays as it was.
      if (outcome.kind !== 'recorded') return
      // The message follows the state the server returned, not the one that was asked for.
      appToast.success(outcome.data.activo ? 'Trigger activado' : 'Trigger desactivado')
      // Awaited inside `run`, so the task lasts until the reload is over. Ending it sooner would
      // leave the switch usable while `activo` is still the old value, and a second click would
      // send the same state again.
      await refresh()
    })
  // Asks first, and a refusal sends nothing. The list is reloaded for whatever outcome the write
  // resolves with.
  const remove = async () => {
    if (!window.confirm(`¿Eliminar el trigger "${nombre}"?`)) return
    const words = { success: 'Trigger eliminado', failed: 'Error al eliminar el trigger' }
    await writeJson('DELETE', route('admin.notificaciones.triggers.delete', id), undefined, words)
    await refresh()
  }
  // Each entry is either a label or false, and the filter drops the false ones. With app and
  // WhatsApp on and email off, two labels remain; with all three off the array is empty and the
  // row of channels isn't rendered.
  const channels = [
    trigger.notificar_app && '📱 App',
    trigger.notificar_email && '📧 Email',
    trigger.notificar_whatsapp && '💬 WhatsApp',
  ].filter(channel => channel !== false)
  // One element reused at several places in the sentence. Between the values it appears when
  // either is set: with only `valor_nuevo` set to 'cerrado', the card reads field, arrow,
  // 'cerrado'.
  const arrow = <ArrowRight className="size-3.5 text-muted-foreground" aria-hidden />
  return (
    <article
      aria-label={nombre}
      className={clsx(
        'card flex flex-col gap-3 p-4',
        // Dimmed, but still to be read.
        !activo && 'opacity-60 **:text-foreground!',
      )}
    >
      <header className="flex items-start gap-3">
        <span className="text-xl" aria-hidden>
          {model?.emoji ?? '📌'}
        </span>
        <div className="min-w-0 flex-1">
          <p className="flex flex-wrap items-center gap-2">
            <b>{nombre}</b>
            <Badge tone={activo ? 'primary' : 'neutral'}>{activo ? 'Activo' : 'Inactivo'}</Badge>
          </p>
          <p className="text-muted-foreground">{descripcion || 'Sin descripción'}</p>
        </div>
        <div className="flex items-center gap-1">
          <Switch
            checked={activo}
            disabled={switching.busy}
            aria-label={`Activar ${nombre}`}
            onCheckedChange={() => void toggle()}
          />
          <EditAndDeleteIcons of={nombre} edit={onEdit} onDelete={() => void remove()} />
        </div>
      </header>
      <div className="flex flex-wrap items-center gap-2">
        <Badge icon={null}>{model?.nombre ?? modelo}</Badge>
        {arrow}
        {campo_condicion && (
          <>
            <span>
              Cuando <code>{campo_condicion}</code>
            </span>
            {trigger.valor_anterior && <Badge icon={null}>{trigger.valor_anterior}</Badge>}
            {(trigger.valor_anterior || trigger.valor_nuevo) && arrow}
            {trigger.valor_nuevo && (
              <Badge icon={null} tone="success">
                {trigger.valor_nuevo}
              </Badge>
            )}
            {arrow}
          </>
        )}
        <span>Notificar a:</span>
        <Badge icon={null}>
          {TRIGGER_RECIPIENT_KINDS.find(({ value }) => value === trigger.tipo_destinatario)?.label}
        </Badge>
      </div>
      {channels.length > 0 && (
        <div className="flex flex-wrap gap-2">
          {channels.map(channel => (
            <Badge key={channel} icon={null}>
              {channel}
            </Badge>
          ))}
        </div>
      )}
    </article>
  )
}
