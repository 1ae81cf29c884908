/*
 * A select for the warehouse type, with the list of types kept right below it: each can be edited
 * or deleted, and new ones added, without leaving the form around it. The choice itself belongs to
 * the parent and travels as a slug through `value` and `onChange`. Changes to the list go to the
 * server by id, and the new list comes back through the `items` prop, as no copy is held here. The
 * state `edited` decides whether TypeDialog is on the page and for which type. Adding and editing
 * share that dialog, while deleting asks for a plain confirmation.
 */
import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { TipoAlmacen } from '@/finance/model/stock'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { ColorField } from '@/ui/ColorField'
import { Field, Input } from '@/ui/Field'
import { safeColor } from '@/ui/ink'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

/**
 * The three routes are route names, not addresses; `route` resolves them at the moment of writing,
 * with the id for update and destroy.
 */
type WarehouseTypesInlineCrudProps = {
  label: string
  items: readonly TipoAlmacen[]
  value: string
  onChange: (slug: string) => void
  error?: string
  routeStore: string
  routeUpdate: string
  routeDestroy: string
}

/**
 * Starting colour of a type that has none, and the usual one offered by the colour field.
 */
const GREY = '#6B7280'

/** The page around it keeps what was typed there. */
const aside = (title: string) => ({
  preserveScroll: true,
  preserveState: true,
  queuedAs: { title, isAside: true },
})

/** A choice whose list is kept beside it. */
export function WarehouseTypesInlineCrud(props: WarehouseTypesInlineCrudProps) {
  // Only the destroy route is needed here. The store and update routes reach the dialog with the
  // spread props.
  const { label, items, value, onChange, error, routeDestroy } = props
  // Three cases: null keeps the dialog away, 'new' opens it empty, and a type opens it filled. The
  // dialog's key follows this value, so going from one type to another mounts a fresh form instead
  // of reusing the fields of the last.
  const [edited, setEdited] = useState<TipoAlmacen | 'new' | null>(null)
  const { busy, run } = useBusy()
  // Runs inside `run`, so `busy` spans the question as well as the request. It is one flag for the
  // whole list: while one type is being deleted, the delete buttons of all of them are disabled.
  const remove = async ({ id, nombre }: TipoAlmacen) => {
    // Ends before anything is sent; the busy state is then released with nothing changed.
    if (!window.confirm(`¿Eliminar "${nombre}"?`)) return
    await write('DELETE', route(routeDestroy, id), {}, aside(`Eliminar el tipo ${nombre}`))
  }
  return (
    <div className="relative flex min-w-0 flex-col gap-2">
      <Field label={label} required hint={items.length === 0 && 'Agrega el primero.'} error={error}>
        <SearchableSelect
          value={value}
          onValueChange={onChange}
          placeholder="Seleccionar..."
          options={items.map(({ slug, nombre, color }) => ({
            value: slug,
            label: nombre,
            color: safeColor(color),
          }))}
        />
      </Field>
      <Button
        variant="ghost"
        size="small"
        className="absolute -top-1.5 right-0"
        onClick={() => setEdited('new')}
      >
        <Plus /> Agregar
      </Button>
      {items.length > 0 && (
        // On a phone one row that goes on to the side: the next field stays in sight.
        <ul className="flex gap-1.5 max-phone:overflow-x-auto max-phone:[&>*]:shrink-0 phone:flex-wrap">
          {items.map(item => (
            <li
              key={item.id}
              className="inline-flex items-center gap-1 rounded-full border py-0.5 pr-0.5 pl-2.5 text-xs"
              style={{ borderColor: safeColor(item.color) }}
            >
              <span
                className="size-2 rounded-full"
                style={{ backgroundColor: safeColor(item.color) }}
                aria-hidden
              />
              {item.nombre}
              <Button
                variant="ghost"
                size="icon"
                className="size-7 max-phone:size-10"
                aria-label={`Editar ${item.nombre}`}
                onClick={() => setEdited(item)}
              >
                <Pencil />
              </Button>
              <Button
                variant="ghost"
                size="icon"
                className="size-7 max-phone:size-10"
                aria-label={`Eliminar ${item.nombre}`}
                disabled={busy}
                onClick={() => void run(() => remove(item))}
              >
                <Trash2 />
              </Button>
            </li>
          ))}
        </ul>
      )}
      {edited && (
        <TypeDialog
          {...props}
          key={edited === 'new' ? 'new' : edited.id}
          type={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(null)}
        />
      )}
    </div>
  )
}

/**
 * Without `type` the dialog creates, with it the dialog updates that record.
 */
type TypeDialogProps = WarehouseTypesInlineCrudProps & { type?: TipoAlmacen; onClose: () => void }

function TypeDialog({ label, routeStore, routeUpdate, type, onClose }: TypeDialogProps) {
  // The colour uses `||`, so an empty string turns grey too, while the name uses `??` and may stay
  // empty. A new type has no id, so 'nuevo' takes its place as the form's mark.
  const form = useWriteForm(() => ({ nombre: type?.nombre ?? '', color: type?.color || GREY }), {
    of: type?.id ?? 'nuevo',
    isEdit: type !== undefined,
  })
  const { fields, errors, change, send, reset, busy } = form
  const submit = async () => {
    // Built on submitting, so the title has the name as typed now and not the one the type had
    // when the dialog opened.
    const options = aside(`Tipo ${fields.nombre}`)
    const outcome = type
      ? await send('PUT', route(routeUpdate, type.id), options)
      : await send('POST', route(routeStore), options)
    // Any other outcome leaves the dialog open, with what was typed and the errors beside the
    // fields.
    if (isDone(outcome)) onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={() => {
        // The next one begins empty.
        reset()
        // Comes after the reset, because it clears `edited` in the parent and so takes this dialog
        // and its form off the page.
        onClose()
      }}
      title={`${type ? 'Editar' : 'Agregar'} ${label}`}
      description={type ? undefined : `Crea un nuevo valor para ${label.toLowerCase()}`}
      submitText={type ? 'Actualizar' : 'Guardar'}
      busyText="Guardando..."
      busy={busy}
      disabled={!fields.nombre.trim()}
      onSubmit={() => void submit()}
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input
          value={fields.nombre}
          placeholder={type ? undefined : `Nombre de ${label.toLowerCase()}`}
          onChange={event => change({ nombre: event.target.value })}
        />
      </Field>
      <ColorField
        label="Color"
        usual={GREY}
        value={fields.color}
        onChange={color => change({ color })}
        error={errors.color}
      />
    </FormDialog>
  )
}
