/*
 * Lists the ticket types of a service with the equipment types linked to each, and lets a user
 * with permission change those links. The section remembers which ticket type is being edited, and
 * that alone decides whether the dialog is shown. The dialog works on a list of equipment ids,
 * seeded from the current links, and posts the complete list on saving. It closes once the write
 * counts as done; the section itself doesn't alter the types it was given.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import { useState } from 'react'
import { NoTypes, Section } from '@/fieldservice/catalogue/Section'
import type { TicketTypeRecord } from '@/fieldservice/model/catalogue'
import { PrioridadBadgeCompacta } from '@/fieldservice/model/tickets'
import { useTenantId } from '@/lib/useTenantId'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button } from '@/ui/Button'
import { Checkbox } from '@/ui/Checkbox'

type Equipment = { id: number; nombre: string }
type AssociationSectionProps = {
  /**
   * Id of the service, used in the routes together with the tenant and the ticket type.
   */
  servicio: number
  types: TicketTypeRecord[]
  /**
   * All that the dialog offers for ticking; the linked ones are read from each type's own
   * `tipos_equipo`.
   */
  equipment: Equipment[]
  /**
   * When false the links stay visible, but the buttons that open the dialog are disabled, and so
   * is saving.
   */
  canManage: boolean
  createType: string
}

export function AssociationSection(props: AssociationSectionProps) {
  const { servicio, types, equipment, canManage, createType } = props
  const empresa = useTenantId()
  // The ticket type whose dialog is open, null when none is. Both buttons of a type without
  // equipment set it, the one in the header and the one beside the empty text.
  const [edited, setEdited] = useState<TicketTypeRecord | null>(null)
  // The dialog is mounted only while a type is being edited, and its key is that type's id. A
  // different type therefore gets a new instance with a form of its own instead of inheriting the
  // previous ids.
  return (
    <Section
      title="Tipos de Equipo por Tipo de Ticket"
      subtitle="Asocia tipos de equipo a cada tipo de ticket del servicio"
    >
      {types.length === 0 && (
        <NoTypes
          createType={createType}
          text="Los tipos de equipo se asocian a los tipos de ticket. Crea al menos un tipo de ticket primero."
        />
      )}
      {types.map(type => (
        <div key={type.id} className="card">
          <header className="flex min-h-11 flex-wrap items-center gap-2.5 border-border border-b px-4 py-2">
            <h3 className="font-semibold">
              <Link
                href={route('fieldservice.servicios.tipos-tickets.show', {
                  empresa,
                  servicio,
                  tipoTicket: type.id,
                })}
                className="hover:underline"
              >
                {type.nombre}
              </Link>
            </h3>
            <PrioridadBadgeCompacta prioridad={type.prioridad} />
            <Button
              variant="outline"
              size="small"
              className="ml-auto"
              disabled={!canManage}
              onClick={() => setEdited(type)}
            >
              {canManage ? 'Gestionar Tipos de Equipo' : 'Sin Permisos'}
            </Button>
          </header>
          {type.tipos_equipo?.length ? (
            <ul className="grid gap-2.5 p-4 sm:grid-cols-2 lg:grid-cols-3">
              {type.tipos_equipo.map(({ id, nombre, descripcion }) => (
                <li key={id} className="rounded-md border border-border px-3 py-2">
                  <p className="font-medium">{nombre}</p>
                  {descripcion && <p className="text-muted-foreground text-xs">{descripcion}</p>}
                </li>
              ))}
            </ul>
          ) : (
            <div className="flex flex-wrap items-center justify-between gap-3 p-4">
              <p className="text-muted-foreground">No hay tipos de equipo asociados</p>
              <Button variant="outline" disabled={!canManage} onClick={() => setEdited(type)}>
                Asociar Tipos de Equipo
              </Button>
            </div>
          )}
        </div>
      ))}
      {edited && (
        <AssociationDialog
          key={edited.id}
          servicio={servicio}
          type={edited}
          equipment={equipment}
          canManage={canManage}
          onClose={() => setEdited(null)}
        />
      )}
    </Section>
  )
}

type AssociationDialogProps = {
  servicio: number
  type: TicketTypeRecord
  equipment: Equipment[]
  canManage: boolean
  onClose: () => void
}

/**
 * Edits the links of one ticket type. Ticking changes just the form's list of ids; nothing is sent
 * before the form is submitted.
 */
function AssociationDialog({ servicio, type, equipment, canManage, onClose }: AssociationDialogProps) {
  const empresa = useTenantId()
  // Starts from the ids linked now, so equipment types 3 and 8 give [3, 8] and their boxes appear
  // ticked. A type without `tipos_equipo` starts with an empty list.
  const form = useWriteForm(
    { tipos_equipo_ids: (type.tipos_equipo ?? []).map(({ id }) => id) },
    { of: type.id, isEdit: true },
  )
  // May hold an id that `equipment` lacks. Such an id has no row to untick, yet it stays in the
  // list and is sent again on saving.
  const chosen = form.fields.tipos_equipo_ids
  // Derives the new list from the fields passed to the callback, not from `chosen`, and leaves the
  // old array untouched. From [3, 8], toggling 8 gives [3] and toggling 5 gives [3, 8, 5].
  const toggle = (id: number) =>
    form.change(({ tipos_equipo_ids: ids }) => ({
      tipos_equipo_ids: ids.includes(id) ? ids.filter(one => one !== id) : [...ids, id],
    }))
  // Sends the form's whole list, not the difference from before, so unticking every box submits an
  // empty list.
  const save = async () => {
    const place = { empresa, servicio, tipoTicket: type.id }
    const address = route('fieldservice.servicios.tipos-tickets.tipos-equipo.sync', place)
    // Names the ticket type, so that requests for several types can be told apart.
    const queuedAs = { title: `Tipos de equipo de ${type.nombre}` }
    // Closing depends on the outcome of the write: if `isDone` rejects it, the dialog stays open
    // with the ticks in place.
    if (isDone(await form.send('POST', address, { preserveScroll: true, queuedAs }))) onClose()
  }
  // `disabled` repeats the permission check of the buttons that lead here, so saving doesn't
  // depend on how the dialog was opened. With no equipment types at all, a hint to create some
  // takes the place of the list.
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={`Gestionar Tipos de Equipo - ${type.nombre}`}
      description="Selecciona los tipos de equipo que deseas asociar a este tipo de ticket"
      submitText="Guardar Asociación"
      busy={form.busy}
      disabled={!canManage}
      onSubmit={save}
    >
      {equipment.length === 0 ? (
        <div className="py-4 text-center text-muted-foreground">
          <p>No hay tipos de equipo disponibles</p>
          <p>Primero debes crear tipos de equipo en la configuración</p>
        </div>
      ) : (
        <ul className="flex flex-col gap-1.5">
          {equipment.map(({ id, nombre }) => (
            <li key={id}>
              {/* biome-ignore lint/a11y/noLabelWithoutControl: the box stands inside */}
              <label
                className={clsx(
                  'flex min-h-11 cursor-pointer items-center gap-3 rounded-md border px-3',
                  chosen.includes(id) ? 'border-primary bg-primary-soft' : 'border-border',
                )}
              >
                <Checkbox checked={chosen.includes(id)} onCheckedChange={() => toggle(id)} />
                {nombre}
              </label>
            </li>
          ))}
        </ul>
      )}
    </FormDialog>
  )
}
