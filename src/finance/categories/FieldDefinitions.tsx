/*
 * Edits the list of extra fields that a category asks of its expenses. The parent owns the list:
 * adding, changing, removing or reordering calls onChange with a new array. FieldDefinitions
 * itself remembers only which position is open in the dialog. DefinitionDialog works on a draft of
 * that one field and gives it back through onKeep after its checks pass, so cancelling leaves the
 * list untouched. Fields are identified by nombre throughout, which is why the dialog refuses a
 * name already taken.
 */
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { type CampoAdicional, fieldKey } from '@/finance/model/categories'
import { useLineKeys } from '@/lib/useLineKeys'
import { useTyped } from '@/offline/typed/useTyped'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { Dialog } from '@/ui/Dialog'
import { Explanation } from '@/ui/Explanation'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SortableList } from '@/ui/SortableList'

type FieldDefinitionsProps = {
  /**
   * nombre must be unique in here, as it serves as row id, as sort key and as the handle for
   * removal.
   */
  fields: CampoAdicional[]
  onChange: (fields: CampoAdicional[]) => void
  /** Names that stored expenses hold values under. */
  fixed: readonly string[]
  error?: string
}

/**
 * The value is what goes into tipo. An empty tipo is treated as text, and one not listed here is
 * shown raw in the list. Columns of an array field get the same choices without array, so lists do
 * not nest.
 */
const KINDS = [
  { value: 'text', label: 'Texto' },
  { value: 'textarea', label: 'Texto largo' },
  { value: 'number', label: 'Número' },
  { value: 'date', label: 'Fecha' },
  { value: 'select', label: 'Lista de opciones' },
  { value: 'boolean', label: 'Sí o no' },
  { value: 'select_user', label: 'Persona de la empresa' },
  { value: 'array', label: 'Lista de filas' },
]

/**
 * Starting point of a new field. Its empty nombre is also what makes the dialog title read as new
 * instead of edit.
 */
const EMPTY: CampoAdicional = { nombre: '', label: '', tipo: 'text', requerido: false }

/** What expenses of a category are asked beyond the usual. */
export function FieldDefinitions({ fields, onChange, fixed, error }: FieldDefinitionsProps) {
  // at is the position the dialog writes back to; for a new field it equals fields.length, one
  // past the end.
  const [opened, setOpened] = useState<{ at: number; field: CampoAdicional } | null>(null)
  // Asks only when stored expenses hold values under the name; any other field goes at once.
  const remove = async (at: number) => {
    const { nombre, label } = fields[at]!
    const question = {
      title: `¿Quitar el campo "${label || nombre}"?`,
      description: 'Hay gastos que lo tienen escrito: deja de verse en ellos.',
      confirmText: 'Quitar',
      variant: 'destructive' as const,
    }
    // The order of the two tests matters: the first one short-circuits, so ask opens no dialog for
    // an unused field. Filtering by nombre works because names are unique.
    if (!fixed.includes(nombre) || (await ask(question)))
      onChange(fields.filter(field => field.nombre !== nombre))
  }
  return (
    <section className="flex flex-col gap-3" aria-label="Campos personalizados">
      {fields.length === 0 && (
        <p className="text-muted-foreground">Los gastos de esta categoría piden solo lo de siempre.</p>
      )}
      <SortableList
        label="Campos"
        items={fields.map(field => ({ ...field, id: field.nombre }))}
        nameOf={({ label, nombre }) => label || nombre}
        onMove={(_field, { order }) => onChange(order.map(id => fields.find(({ nombre }) => nombre === id)!))}
      >
        {field => {
          // The row handed back is a copy with an added id. Looking up its position lets the
          // dialog open the original entry from fields, so that id does not end up in the saved
          // definition.
          const at = fields.findIndex(({ nombre }) => nombre === field.nombre)
          return (
            <div className="flex flex-1 items-center gap-2">
              <button
                type="button"
                className="min-w-0 flex-1 text-left hover:underline"
                onClick={() => setOpened({ at, field: fields[at]! })}
              >
                <span className="block truncate">
                  {field.label || field.nombre}
                  {field.requerido && <span className="text-error-ink"> *</span>}
                </span>
                <span className="block text-muted-foreground text-xs">
                  {KINDS.find(({ value }) => value === (field.tipo || 'text'))?.label ?? field.tipo}
                </span>
              </button>
              <Button
                variant="ghost"
                size="icon"
                aria-label={`Quitar ${field.label || field.nombre}`}
                onClick={() => void remove(at)}
              >
                <X />
              </Button>
            </div>
          )
        }}
      </SortableList>
      {error && (
        <p role="alert" className="text-error-ink text-xs">
          {error}
        </p>
      )}
      <Button
        variant="outline"
        className="self-start"
        onClick={() => setOpened({ at: fields.length, field: EMPTY })}
      >
        <Plus /> Agregar campo
      </Button>
      {opened && (
        <DefinitionDialog
          key={opened.at}
          field={opened.field}
          isFixed={fixed.includes(opened.field.nombre)}
          taken={fields.flatMap(({ nombre }, at) => (at === opened.at ? [] : nombre))}
          onClose={() => setOpened(null)}
          onKeep={field => {
            // One call covers both cases. With three fields, at 1 replaces the second, while at 3
            // finds nothing to remove and appends the new one.
            onChange(fields.toSpliced(opened.at, 1, field))
            setOpened(null)
          }}
        />
      )}
    </section>
  )
}

type DefinitionDialogProps = {
  field: CampoAdicional
  /**
   * Locks the internal name, because the answers of existing expenses are stored under it. The
   * other settings stay editable.
   */
  isFixed: boolean
  /**
   * Names of the other fields only. The one being edited is left out, or keeping it under its own
   * name would count as a duplicate.
   */
  taken: readonly string[]
  onClose: () => void
  onKeep: (field: CampoAdicional) => void
}

/**
 * "Rojo", a blank line and " Azul " give ["Rojo", "Azul"]; text with only blanks gives an empty
 * array.
 */
const linesOf = (text: string) =>
  text
    .split('\n')
    .map(line => line.trim())
    .filter(Boolean)

/**
 * Options are held as raw text beside the draft. Splitting them on each keystroke would swallow
 * the new line or trailing space the user has just typed.
 */
type Definition = { draft: CampoAdicional; options: string }

/**
 * Changes stay in the draft until keep accepts them; leaving by any route goes through onClose,
 * which drops them.
 */
function DefinitionDialog({ field, isFixed, taken, ...props }: DefinitionDialogProps) {
  // null means nothing has been typed yet, and the draft is then read from field. Both ways out of
  // the dialog set it back to null, so that abandoned or finished typing does not come back later.
  const [typed, setTyped] = useTyped<Definition | null>('campo adicional', null, field.nombre)
  const { draft, options } = typed ?? { draft: field, options: (field.opciones ?? []).join('\n') }
  // Holds one complaint at a time. It is set only by keep, so a message stays beside its input
  // until the next attempt.
  const [complaint, setComplaint] = useState<{ at: string; text: string }>()
  // Always writes draft and options together, as typed replaces both; leaving options out would
  // lose the text.
  const change = (changes: Partial<CampoAdicional>) => setTyped({ draft: { ...draft, ...changes }, options })
  const columns = draft.campos ?? []
  // Columns have no id, and their nombre changes with every letter of the label, so neither could
  // serve as a stable React key.
  const keys = useLineKeys(columns)
  // Gives an input its message only if the current complaint is about that input.
  const at = (name: string) => (complaint?.at === name ? complaint.text : undefined)
  const onClose = () => {
    setTyped(null)
    props.onClose()
  }
  // Checks run from label to name to options to columns and stop at the first failure. Only when
  // all pass is the draft cleared and the field handed to the parent, which closes the dialog.
  const keep = () => {
    // One trailing underscore is dropped: "numero_" is kept as "numero". If nothing remains, the
    // name is derived from the label, the same value the input shows as its placeholder.
    const nombre = draft.nombre.replace(/_$/, '') || fieldKey(draft.label ?? '')
    if (!nombre) return setComplaint({ at: 'label', text: 'Escribe cómo se llama el campo.' })
    if (taken.includes(nombre))
      return setComplaint({ at: 'nombre', text: 'Ya hay un campo con este nombre.' })
    // Null for other kinds, so the next check, which compares the length with 0, passes them by.
    const opciones = draft.tipo === 'select' ? linesOf(options) : null
    if (opciones?.length === 0) return setComplaint({ at: 'opciones', text: 'Escribe al menos una opción.' })
    if (draft.tipo === 'array' && columns.length === 0)
      return setComplaint({ at: 'campos', text: 'Una lista necesita al menos una columna.' })
    setTyped(null)
    // opciones and campos survive only for the kind that uses them. Switching from select to text
    // and back within the dialog loses nothing, but keeping the field as text stores null for
    // opciones.
    props.onKeep({ ...draft, nombre, opciones, campos: draft.tipo === 'array' ? columns : null })
  }
  // Copies the one changed column and reuses the rest. The label input sends label and nombre
  // together, so a column's name follows its label.
  const setColumn = (index: number, changes: Partial<CampoAdicional>) =>
    change({ campos: columns.map((column, at) => (at === index ? { ...column, ...changes } : column)) })
  return (
    <Dialog
      open
      onOpenChange={isOpen => isOpen || onClose()}
      title={field.nombre ? 'Editar campo' : 'Nuevo campo'}
      staysOpen
      footer={
        <>
          <Button variant="outline" onClick={onClose}>
            Cancelar
          </Button>
          <Button onClick={keep}>Listo</Button>
        </>
      }
    >
      <div className="flex flex-col gap-4">
        <Field label="Etiqueta" required error={at('label')}>
          <Input
            value={draft.label ?? ''}
            placeholder="Número de boleta"
            onChange={event => change({ label: event.target.value })}
          />
        </Field>
        <Field
          label={
            <>
              Nombre interno{' '}
              <Explanation of="Nombre interno">
                Con él se guardan las respuestas. No cambia una vez que un gasto lo usa.
              </Explanation>
            </>
          }
          error={at('nombre')}
        >
          <Input
            className="font-mono"
            value={draft.nombre}
            disabled={isFixed}
            placeholder={fieldKey(draft.label ?? '') || 'numero_boleta'}
            onChange={event => change({ nombre: fieldKey(event.target.value) })}
          />
        </Field>
        <Field label="Tipo">
          <NativeSelect
            value={draft.tipo || 'text'}
            options={KINDS}
            onChange={event => change({ tipo: event.target.value })}
          />
        </Field>
        {draft.tipo === 'select' && (
          <Field label="Opciones, una por línea" error={at('opciones')}>
            <Textarea
              rows={4}
              value={options}
              onChange={event => setTyped({ draft, options: event.target.value })}
            />
          </Field>
        )}
        {draft.tipo === 'array' && (
          <fieldset className="flex flex-col gap-2">
            <legend className="pb-1.5 font-medium text-muted-foreground text-sm">Columnas</legend>
            {columns.map((column, index) => (
              <div key={keys[index]} className="flex items-center gap-2">
                <Input
                  aria-label={`Columna ${index + 1}`}
                  value={column.label ?? ''}
                  placeholder="Cantidad"
                  onChange={event =>
                    setColumn(index, { label: event.target.value, nombre: fieldKey(event.target.value) })
                  }
                />
                <NativeSelect
                  aria-label={`Tipo de la columna ${index + 1}`}
                  value={column.tipo || 'text'}
                  options={KINDS.filter(({ value }) => value !== 'array')}
                  onChange={event => setColumn(index, { tipo: event.target.value })}
                />
                <Button
                  variant="ghost"
                  size="icon"
                  aria-label={`Quitar la columna ${index + 1}`}
                  onClick={() => change({ campos: columns.toSpliced(index, 1) })}
                >
                  <X />
                </Button>
              </div>
            ))}
            <Button
              variant="outline"
              size="small"
              className="self-start"
              onClick={() => change({ campos: [...columns, { nombre: '', label: '', tipo: 'text' }] })}
            >
              <Plus /> Agregar columna
            </Button>
            {at('campos') && (
              <p role="alert" className="text-error-ink text-xs">
                {at('campos')}
              </p>
            )}
          </fieldset>
        )}
        {!['boolean', 'array', 'select', 'select_user', 'date'].includes(draft.tipo || 'text') && (
          <Field label="Texto de ejemplo">
            <Input
              value={draft.placeholder ?? ''}
              onChange={event => change({ placeholder: event.target.value })}
            />
          </Field>
        )}
        <CheckboxField
          label="Obligatorio"
          checked={draft.requerido ?? false}
          onCheckedChange={requerido => change({ requerido })}
        />
      </div>
    </Dialog>
  )
}
