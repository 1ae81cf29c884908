import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { TipoAlmacen } from '@/finance/model/stock'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'
import { ColorField } from '@/ui/ColorField'
import { Field, Input } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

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

const GREY = '#6B7280'
/** Nothing but a colour reaches the page's styles. */
const safeColor = (color: string | null | undefined) => (/^#[0-9a-f]{6}$/i.test(color ?? '') ? color! : GREY)

/** A choice whose list is kept beside it. */
export function WarehouseTypesInlineCrud(props: WarehouseTypesInlineCrudProps) {
  const { label, items, value, onChange, error, routeDestroy } = props
  const [edited, setEdited] = useState<TipoAlmacen | 'new' | null>(null)
  const remove = async ({ id, nombre }: TipoAlmacen) => {
    if (!(await ask({ title: `¿Eliminar "${nombre}"?`, confirmText: 'Eliminar', variant: 'destructive' })))
      return
    await write('DELETE', route(routeDestroy, id), {}, { preserveScroll: true, preserveState: true })
  }
  return (
    <div className="flex flex-col gap-2">
      <div className="flex items-end gap-1">
        <Field label={label} required error={error} className="min-w-0 flex-1">
          <SearchableSelect
            value={value}
            onValueChange={onChange}
            placeholder="Seleccionar..."
            options={items.map(({ slug, nombre }) => ({ value: slug, label: nombre }))}
          />
        </Field>
        <Button variant="outline" onClick={() => setEdited('new')}>
          <Plus /> Agregar
        </Button>
      </div>
      {items.length > 0 && (
        <ul className="flex flex-wrap gap-1.5">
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
                aria-label={`Editar ${item.nombre}`}
                onClick={() => setEdited(item)}
              >
                <Pencil />
              </Button>
              <Button
                variant="ghost"
                size="icon"
                aria-label={`Eliminar ${item.nombre}`}
                onClick={() => void remove(item)}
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

type TypeDialogProps = WarehouseTypesInlineCrudProps & { type?: TipoAlmacen; onClose: () => void }

function TypeDialog({ label, routeStore, routeUpdate, type, onClose }: TypeDialogProps) {
  const { fields, errors, change, send, busy } = useWriteForm(
    () => ({ nombre: type?.nombre ?? '', color: type?.color || GREY }),
    { of: type?.id ?? 'nuevo' },
  )
  const submit = async () => {
    // The page around the dialog keeps what was typed there.
    const options = { preserveScroll: true, preserveState: true }
    const outcome = type
      ? await send('PUT', route(routeUpdate, type.id), options)
      : await send('POST', route(routeStore), options)
    if (isDone(outcome)) onClose()
  }
  return (
    <FormDialog
      open
      onClose={onClose}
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
        value={fields.color}
        onChange={color => change({ color })}
        error={errors.color}
      />
    </FormDialog>
  )
}
