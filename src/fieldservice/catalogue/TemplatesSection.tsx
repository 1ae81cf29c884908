/*
 * Lists the work order templates of one service and lets a user with the permission add, edit,
 * copy, switch or delete them. The rows come from a lookup on the index route, and writes feed
 * back into it in two ways: a toggle puts the stored record into the list, while a copy or a
 * delete loads the list again. Both go through `change`, which admits one write at a time and
 * marks its row as busy. Without the permission the rows stay visible but have no buttons.
 */
import clsx from 'clsx'
import { Copy, Pencil, Plus, Trash2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Section } from '@/fieldservice/catalogue/Section'
import { useLookup } from '@/lib/useLookup'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { isDone } from '@/shell/forms/judgedWrite'
import { write, writeJson } from '@/shell/forms/write'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'
import { appToast } from '@/ui/toast'

/**
 * `configuracion` may be absent, null or without `bloques`; the row then says 0 bloques.
 */
type OtTemplate = {
  id: number
  nombre: string
  activo: boolean
  es_default: boolean
  configuracion?: { bloques?: unknown[] } | null
}
type Answer = { plantillas?: OtTemplate[] }

/** The work orders that a service prints. */
export function TemplatesSection({ servicio }: { servicio: number }) {
  const empresa = useTenantId()
  const mayEdit = can(useUser(), 'crear plantillas ot field service')
  const place = { empresa, servicio }
  // The id is spread in when there is one: address('index') carries empresa and servicio,
  // address('edit', 4) adds plantilla 4. Spreading undefined adds nothing, so the other addresses
  // get no empty parameter.
  const address = (action: string, plantilla?: number) =>
    route(`fieldservice.plantillas-ot.${action}`, { ...place, ...(plantilla && { plantilla }) })
  const list = useLookup<Answer>(address('index'))
  // Data and an error together mean there are rows to show, but the latest request failed. The
  // effect depends on this boolean, so the toast comes when it turns true and not on every render.
  const isOutdated = list.data !== undefined && list.error !== undefined
  useEffect(() => {
    if (isOutdated) appToast.error('No se pudo actualizar la lista: ves la anterior.')
  }, [isOutdated])
  // Id of the template whose write is under way, or null. It disables the write buttons of that
  // row; clicks on other rows are dropped by the check in `change`.
  const [busyId, setBusyId] = useState<number | null>(null)
  const templates = list.data?.plantillas ?? []

  // The row is marked before the work starts and freed once it ends, so `work` has to await its
  // request, or the row would be free too early.
  const change = async ({ id }: OtTemplate, work: () => Promise<void>) => {
    if (busyId !== null) return
    setBusyId(id)
    await work()
    setBusyId(null)
  }
  // Sends the opposite of the value on screen: a template with activo true gives campo 'activo'
  // and valor false. One route serves both flags, told apart by `campo`.
  const toggle = (template: OtTemplate, campo: 'activo' | 'es_default') =>
    change(template, async () => {
      const outcome = await writeJson<{ plantilla?: OtTemplate }>(
        'PATCH',
        address('toggle-estado', template.id),
        { campo, valor: !template[campo] },
      )
      // Undefined when the outcome is not 'recorded' or the answer holds no template. The list
      // then stays as it was, since there is no stored record to show.
      const stored = outcome.kind === 'recorded' ? outcome.data.plantilla : undefined
      if (!stored) return
      // Replaces the row by id and keeps the order: with ids 3, 5, 8 and a stored 5, just the
      // middle one changes.
      list.change(now => ({
        plantillas: (now?.plantillas ?? []).map(one => (one.id === stored.id ? stored : one)),
      }))
      // Another one may have been the default until now.
      if (campo === 'es_default') list.reload()
    })
  // A copy or a delete changes which rows exist, so the list is asked for again instead of
  // patched, provided isDone accepts the outcome.
  const send = (template: OtTemplate, method: 'POST' | 'DELETE', action: string, title: string) =>
    change(template, async () => {
      const outcome = await write(
        method,
        address(action, template.id),
        {},
        {
          preserveScroll: true,
          queuedAs: { title },
        },
      )
      if (isDone(outcome)) list.reload()
    })
  const remove = (template: OtTemplate) => {
    if (!confirm('¿Estás seguro de eliminar esta plantilla?')) return
    void send(template, 'DELETE', 'destroy', `Eliminar ${template.nombre}`)
  }

  // Placeholders are for the time before there is any data; a later reload keeps the rows on
  // screen. The empty notice waits for this too, or it would flash during the first load.
  const isFirstLoad = list.loading && !list.data
  return (
    <Section
      title="Plantillas de Orden de Trabajo"
      subtitle="Configura el diseño del PDF generado al cerrar tickets de este servicio."
      action={
        mayEdit && (
          <ButtonLink size="small" href={address('create')}>
            <Plus aria-hidden />
            Nueva Plantilla
          </ButtonLink>
        )
      }
    >
      {isFirstLoad && [1, 2].map(place => <div key={place} className="card h-24 animate-pulse bg-muted" />)}
      {!isFirstLoad && templates.length === 0 && (
        <div className="card flex flex-col items-center gap-2 p-6 text-center">
          <p className="font-medium">Sin plantillas configuradas</p>
          <p className="text-muted-foreground">
            Crea una plantilla para personalizar las órdenes de trabajo de este servicio.
          </p>
          {mayEdit && (
            <ButtonLink className="mt-2" href={address('create')}>
              Crear primera plantilla
            </ButtonLink>
          )}
        </div>
      )}
      {templates.map(template => {
        const { id, nombre, es_default, activo, configuracion } = template
        const busy = busyId === id
        return (
          <div
            key={id}
            className={clsx(
              'card flex flex-wrap items-center gap-2.5 px-4 py-3',
              !activo && 'bg-muted text-muted-foreground',
            )}
          >
            <span className="font-semibold">{nombre}</span>
            {es_default && <Badge tone="primary">Por defecto</Badge>}
            <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activa' : 'Inactiva'}</Badge>
            <span className="text-muted-foreground">{configuracion?.bloques?.length ?? 0} bloques</span>
            {mayEdit && (
              <div className="ml-auto flex flex-wrap gap-1">
                <ButtonLink variant="ghost" size="small" href={address('edit', id)}>
                  <Pencil aria-hidden />
                  Editar
                </ButtonLink>
                <Button
                  variant="ghost"
                  size="small"
                  disabled={busy}
                  onClick={() => void send(template, 'POST', 'duplicate', `Duplicar ${nombre}`)}
                >
                  <Copy aria-hidden />
                  Duplicar
                </Button>
                <Button
                  variant="ghost"
                  size="small"
                  disabled={busy}
                  onClick={() => void toggle(template, 'es_default')}
                >
                  {es_default ? 'Quitar default' : 'Hacer default'}
                </Button>
                <Button
                  variant="ghost"
                  size="small"
                  disabled={busy}
                  onClick={() => void toggle(template, 'activo')}
                >
                  {activo ? 'Desactivar' : 'Activar'}
                </Button>
                <Button
                  variant="ghost"
                  size="icon"
                  aria-label={`Eliminar ${nombre}`}
                  disabled={busy}
                  onClick={() => remove(template)}
                >
                  <Trash2 className="text-error-ink" />
                </Button>
              </div>
            )}
          </div>
        )
      })}
    </Section>
  )
}
