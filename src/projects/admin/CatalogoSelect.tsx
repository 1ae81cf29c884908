/*
 * Lets someone choose a value from a catalogue and edit that catalogue in the same place. The
 * select reports the slug of the choice; the chips beside it open a dialog to add or change a
 * value, or delete one after a question. The lists come in as props and are not copied into state
 * here, so a change shows when the parent passes new items. The names of the server routes are
 * handed down from the outermost component to where they are used.
 */
import { Pencil, Plus, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { ProjectCatalogValue } from '@/projects/model/projects'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'
import { ColorField } from '@/ui/ColorField'
import { Field, Input } from '@/ui/Field'
import { safeColor } from '@/ui/ink'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

/**
 * Stands in for a missing colour on the chips and in the select, and is the colour a new value
 * starts with.
 */
const GREY = '#6B7280'

/**
 * Names for route(), not addresses. Those for changing and deleting are completed with the value's
 * id, the one for storing takes nothing.
 */
export type CatalogueRoutes = { routeStore: string; routeUpdate: string; routeDestroy: string }

type CatalogoSelectProps = CatalogueRoutes & {
  label: string
  items: ProjectCatalogValue[]
  /**
   * The slug of the chosen item, with an empty string for no choice. Writes to the catalogue go by
   * id instead.
   */
  value: string
  onChange: (slug: string) => void
  error?: string
}

/** A choice out of one of the company's lists, which can be changed on the spot. */
export function CatalogoSelect({ label, items, value, onChange, error, ...routes }: CatalogoSelectProps) {
  return (
    <div className="relative flex min-w-0 flex-col gap-2">
      <Field label={label} required hint={items.length === 0 && 'Agrega el primero.'} error={error}>
        <SearchableSelect
          placeholder="Seleccionar..."
          value={value}
          options={items.map(({ slug, nombre, color }) => ({
            value: slug,
            label: nombre,
            color: safeColor(color, GREY),
          }))}
          onValueChange={onChange}
        />
      </Field>
      <CatalogueValues
        {...routes}
        label={label}
        items={items}
        addClassName="absolute -top-2 right-0"
        onRemoved={({ slug }) => slug === value && onChange('')}
      />
    </div>
  )
}

type CatalogueValuesProps = CatalogueRoutes & {
  label: string
  items: ProjectCatalogValue[]
  /** Where the button stands that adds one, if not behind them. */
  addClassName?: string
  /**
   * Called after a deletion that counts as done, not after a refused or cancelled one. The select
   * uses it to clear its choice if the deleted value was the chosen one; otherwise the form would
   * go on holding a slug that is no longer offered.
   */
  onRemoved?: (value: ProjectCatalogValue) => void
}

/** The values of a list as chips, with what can be done to them. */
export function CatalogueValues(props: CatalogueValuesProps) {
  const { label, items, addClassName, onRemoved, ...routes } = props
  // Undefined while no dialog is open, 'new' for adding, or the value being changed. The dialog's
  // key follows it, so moving from one value to another mounts a new dialog, whose form starts
  // from that value and not from the last one's input.
  const [edited, setEdited] = useState<ProjectCatalogValue | 'new'>()
  const remove = async (value: ProjectCatalogValue) => {
    // Waits for the answer; nothing has been sent if the person declines.
    const isSure = await ask({
      title: `¿Eliminar ${label.toLowerCase()}?`,
      description: `Se eliminará "${value.nombre}". Esta acción no se puede deshacer.`,
      confirmText: 'Eliminar',
      variant: 'destructive',
    })
    if (!isSure) return
    const outcome = await write(
      'DELETE',
      route(routes.routeDestroy, value.id),
      {},
      {
        preserveScroll: true,
        queuedAs: { title: `Eliminar ${value.nombre}`, isAside: true },
      },
    )
    if (isDone(outcome)) onRemoved?.(value)
  }
  // The border takes a colour just when the value has one of its own, while the dot falls back to
  // grey, so each chip has a visible dot.
  return (
    <div className="flex flex-wrap items-center gap-1.5">
      {items.map(value => (
        <span
          key={value.id}
          className="inline-flex items-center gap-1.5 rounded-full border py-0.5 pr-1 pl-2.5 text-xs"
          style={{ borderColor: value.color ? safeColor(value.color, GREY) : undefined }}
        >
          <span className="size-2 rounded-full" style={{ background: safeColor(value.color, GREY) }} />
          {value.nombre}
          <ChipButton label={`Editar ${value.nombre}`} onClick={() => setEdited(value)}>
            <Pencil className="size-3" />
          </ChipButton>
          <ChipButton label={`Eliminar ${value.nombre}`} onClick={() => void remove(value)}>
            <Trash2 className="size-3" />
          </ChipButton>
        </span>
      ))}
      <Button variant="ghost" size="small" className={addClassName} onClick={() => setEdited('new')}>
        <Plus /> Agregar
      </Button>
      {edited && (
        <ValueDialog
          {...routes}
          key={edited === 'new' ? 'new' : edited.id}
          label={label}
          held={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(undefined)}
        />
      )}
    </div>
  )
}

type ChipButtonProps = { label: string; onClick: () => void; children: ReactNode }

/**
 * The type matters: within a form, a button without one submits it. The content is a mere icon, so
 * the label is what a screen reader has to go by, and it names the value to tell the chips apart.
 */
const ChipButton = ({ label, onClick, children }: ChipButtonProps) => (
  <button
    type="button"
    aria-label={label}
    onClick={onClick}
    className="rounded-full p-1 text-muted-foreground hover:text-foreground max-phone:p-2"
  >
    {children}
  </button>
)

/**
 * Without held the dialog creates a value; with it, that value is changed.
 */
type ValueDialogProps = CatalogueRoutes & { label: string; held?: ProjectCatalogValue; onClose: () => void }

function ValueDialog({ label, held, onClose, routeStore, routeUpdate }: ValueDialogProps) {
  // An empty colour counts as missing and becomes grey, hence || and not ??. The id is part of the
  // form's name, so the input for one value isn't taken for that of another in the same list.
  const form = useWriteForm(
    { nombre: held?.nombre ?? '', color: held?.color || GREY },
    { of: `${label} ${held?.id ?? ''}`, isEdit: held !== undefined },
  )
  const { fields, errors, change, busy } = form
  const save = async () => {
    // The same test on held picks both the method and the route, so the two can't disagree: PUT
    // with the id for an existing value, POST without one for a new value.
    const outcome = await form.send(
      held ? 'PUT' : 'POST',
      held ? route(routeUpdate, held.id) : route(routeStore),
      { preserveScroll: true, queuedAs: { title: `${label}: ${fields.nombre}`, isAside: true } },
    )
    // Closing unmounts the dialog, so the form needs no reset. After a failure it stays open with
    // the input and the errors.
    if (isDone(outcome)) onClose()
  }
  // A name of spaces alone trims to nothing and keeps the submit button disabled, though the name
  // is sent as typed.
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={`${held ? 'Editar' : 'Agregar'} ${label}`}
      description={held ? undefined : `Crea un nuevo valor para ${label.toLowerCase()}`}
      submitText={held ? 'Actualizar' : 'Guardar'}
      busy={busy}
      disabled={!fields.nombre.trim()}
      onSubmit={() => void save()}
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input
          value={fields.nombre}
          placeholder={`Nombre de ${label.toLowerCase()}`}
          onChange={event => change({ nombre: event.target.value })}
        />
      </Field>
      <ColorField
        label="Color"
        value={fields.color}
        error={errors.color}
        onChange={color => change({ color })}
      />
    </FormDialog>
  )
}
