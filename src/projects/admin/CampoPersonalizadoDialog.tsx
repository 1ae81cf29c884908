/*
 * Shows the dialog that creates a project's custom field or changes an existing one, with an
 * editor for the choices of a list type. The values live in the write form; the options editor
 * holds just the text being typed and hands its changes back as functions on the current list.
 * Saving sends the values, and the dialog closes once the outcome counts as done.
 */
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { useLineKeys } from '@/lib/useLineKeys'
import { fieldOption, type ProjectCustomField } from '@/projects/model/fields'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBeforeSubmit } from '@/shell/forms/useBeforeSubmit'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect } from '@/ui/Field'

type CampoPersonalizadoDialogProps = {
  open: boolean
  onOpenChange: (open: boolean) => void
  /**
   * From the value that is stored to the label that is shown, in the order of the select.
   */
  tiposCampo: Record<string, string>
  /** The one that is changed; a new one without it. */
  field?: ProjectCustomField
}

const EMPTY: Omit<ProjectCustomField, 'id'> = {
  nombre_campo: '',
  tipo_campo: 'texto',
  requerido: false,
  descripcion: '',
  opciones: [],
}
/**
 * The types whose options are shown and sent. A new type with choices has to be added here, or its
 * options appear in neither place.
 */
const HAS_OPTIONS = ['select', 'multiselect']

/**
 * Picks the editable values by name, so that the id of an existing field doesn't get into the
 * form's data.
 */
const fieldsOf = ({ nombre_campo, tipo_campo, requerido, descripcion, opciones }: typeof EMPTY) => ({
  nombre_campo,
  tipo_campo,
  requerido,
  descripcion,
  opciones,
})

export function CampoPersonalizadoDialog(props: CampoPersonalizadoDialogProps) {
  const { open, onOpenChange, tiposCampo, field } = props
  const start = fieldsOf(field ?? EMPTY)
  // The name tells forms apart: field 12 is "campo 12", one not yet created "campo nuevo". The
  // component can stay mounted while closed, so the form is told whether it is shown.
  const form = useWriteForm(start, {
    of: `campo ${field?.id ?? 'nuevo'}`,
    isShown: open,
    isEdit: field !== undefined,
  })
  const { fields, errors, change, busy } = form
  const hasOptions = HAS_OPTIONS.includes(fields.tipo_campo)
  const save = async () => {
    const outcome = await form.send(
      field ? 'PUT' : 'POST',
      field ? route('proyectos.config.campos.update', field.id) : route('proyectos.config.campos.store'),
      {
        // Options stay in the form when the type changes, and are taken out here. With two options
        // entered under select and the type then set to texto, the body has the other four values
        // and no opciones; spreading false adds nothing. Going back to select before saving shows
        // both again.
        data: ({ opciones, ...rest }) => ({
          ...rest,
          ...(HAS_OPTIONS.includes(rest.tipo_campo) && opciones.length > 0 && { opciones }),
        }),
        preserveScroll: true,
        queuedAs: { title: `Campo ${fields.nombre_campo}` },
      },
    )
    // Any other outcome leaves the dialog open with what was entered, so the errors can be shown
    // beside the fields.
    if (!isDone(outcome)) return
    form.reset(field ? start : EMPTY)
    onOpenChange(false)
  }
  return (
    <FormDialog
      form={form}
      open={open}
      onClose={() => onOpenChange(false)}
      title={field ? 'Editar Campo Personalizado' : 'Nuevo Campo Personalizado'}
      description={field ? undefined : 'Agrega un campo adicional para tus proyectos'}
      submitText={field ? 'Guardar cambios' : 'Crear Campo'}
      busy={busy}
      disabled={!fields.nombre_campo.trim()}
      onSubmit={() => void save()}
    >
      <div className="grid grid-cols-1 gap-4 phone:grid-cols-2">
        <Field label="Nombre del Campo" required error={errors.nombre_campo}>
          <Input
            value={fields.nombre_campo}
            placeholder="Ej: Número de Contrato"
            onChange={event => change({ nombre_campo: event.target.value })}
          />
        </Field>
        <Field label="Tipo de Campo" required error={errors.tipo_campo}>
          <NativeSelect
            value={fields.tipo_campo}
            options={Object.entries(tiposCampo).map(([value, label]) => ({ value, label }))}
            onChange={event => change({ tipo_campo: event.target.value })}
          />
        </Field>
      </div>
      <Field label="Descripción / Placeholder" error={errors.descripcion}>
        <Input
          value={fields.descripcion}
          placeholder="Texto de ayuda para el campo"
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <CheckboxField
        label="Campo requerido"
        checked={fields.requerido}
        onCheckedChange={requerido => change({ requerido })}
      />
      {hasOptions && (
        <Options
          options={fields.opciones}
          error={errors.opciones}
          onChange={edit => change(now => ({ opciones: edit(now.opciones) }))}
        />
      )}
    </FormDialog>
  )
}

type Option = ProjectCustomField['opciones'][number]

type OptionsProps = {
  options: Option[]
  error?: string
  /**
   * Takes a function instead of a finished list, so an edit works on the options as they are when
   * it is applied, not as they were when drawn. Removing index 1 of three keeps the first and the
   * third.
   */
  onChange: (edit: (options: Option[]) => Option[]) => void
}

function Options({ options, error, onChange }: OptionsProps) {
  const [text, setText] = useState('')
  // Blank text adds nothing but is cleared as well. The result is true in both cases, so an empty
  // input doesn't hold up a submission.
  const add = () => {
    if (text.trim()) onChange(now => [...now, fieldOption(text)])
    setText('')
    return true
  }
  // Text typed but not yet added becomes an option when the form is submitted, instead of being
  // lost.
  const part = useBeforeSubmit<HTMLDivElement>(add)
  // Two options may have the same label, so labels wouldn't do as React keys.
  const keys = useLineKeys(options)
  return (
    <Field label="Opciones" error={error}>
      <div ref={part} className="flex gap-2">
        <Input
          value={text}
          placeholder="Agregar opción..."
          onChange={event => setText(event.target.value)}
          onKeyDown={event => {
            if (event.key !== 'Enter') return
            // Enter in an input would otherwise submit the form around it, when the person meant
            // to add one option.
            event.preventDefault()
            add()
          }}
        />
        <Button variant="outline" size="icon" aria-label="Agregar opción" onClick={add}>
          <Plus />
        </Button>
      </div>
      <div className="flex flex-wrap gap-1.5">
        {options.map(({ label }, index) => (
          <span key={keys[index]} className="badge bg-muted">
            {label}
            <button
              type="button"
              aria-label={`Quitar ${label}`}
              className="p-0.5 max-phone:p-1.5"
              onClick={() => onChange(now => now.toSpliced(index, 1))}
            >
              <X className="size-3" />
            </button>
          </span>
        ))}
      </div>
    </Field>
  )
}
