/*
 * Edits the list of extra invoice fields that one country asks for. The whole list is one field of
 * useWriteForm: adding, changing and removing each put a new array in its place, and nothing
 * reaches the server before `save`. That checks the list, sends it whole, and then has the page
 * load its fiscal settings again.
 */
import { router } from '@inertiajs/react'
import { Plus, Trash2 } from 'lucide-react'
import { fiscalComplaint } from '@/finance/model/fiscal'
import type { FiscalFieldDefinition, PaisFiscalConfig } from '@/finance/model/invoices'
import { useLineKeys } from '@/lib/useLineKeys'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect } from '@/ui/Field'

/**
 * 'select' is the one value that the dialog itself looks at: only then does a definition show the
 * input for its options.
 */
const KINDS = [
  { value: 'text', label: 'Texto' },
  { value: 'number', label: 'Número' },
  { value: 'date', label: 'Fecha' },
  { value: 'textarea', label: 'Texto largo' },
  { value: 'select', label: 'Lista de opciones' },
]

/**
 * The country has to be chosen before the dialog is drawn, as its id goes into both the form and
 * the address.
 */
type FiscalFieldsDialogProps = {
  country: PaisFiscalConfig
  /** The page gets the new fields with its next props. */
  onSaved: () => void
  onClose: () => void
}

/** The fields that one country's invoices have besides those of all. */
export function FiscalFieldsDialog({ country, onSaved, onClose }: FiscalFieldsDialogProps) {
  // The form is tied to the country's id, so one country's edits are not taken for another's.
  const form = useWriteForm(() => ({ campos_adicionales: country.campos_adicionales }), {
    of: country.pais_id,
    isEdit: true,
  })
  const { fields, change, sendJson, busy } = form
  // The list as it is being edited, not the one in `country`, which stays as the server sent it.
  const definitions = fields.campos_adicionales
  // The name cannot serve as the key: it is empty in a new field and changes with each letter
  // typed, which would make React build the row anew and lose the focus.
  const keys = useLineKeys(definitions)
  // Replaces one definition and leaves the others as the same objects. An index outside the list
  // changes nothing.
  const set = (index: number, changes: Partial<FiscalFieldDefinition>) =>
    change(now => ({
      campos_adicionales: now.campos_adicionales.map((one, at) =>
        at === index ? { ...one, ...changes } : one,
      ),
    }))
  // The new field comes last: with two fields present it gets `orden` 2, and FiscalInputs sorts by
  // that number. Name and label start empty for the user to fill in, and `opciones` is a list from
  // the start because the input joins it as soon as the kind is 'select'.
  const add = () =>
    change(now => ({
      campos_adicionales: [
        ...now.campos_adicionales,
        {
          nombre: '',
          etiqueta: '',
          tipo: 'text',
          requerido: false,
          placeholder: '',
          ayuda: '',
          opciones: [],
          full_width: false,
          orden: now.campos_adicionales.length,
        },
      ],
    }))
  // Works on the definitions of the render in which the button was pressed, so the list that is
  // checked is the list that is sent.
  const save = async () => {
    const complaint = fiscalComplaint(definitions)
    // `alert` returns nothing, so this both tells the complaint and ends the saving, with the
    // dialog still open.
    if (complaint) return alert(complaint)
    // Fields that were removed are simply absent from the body, since the complete list is sent
    // and not the differences.
    const outcome = await sendJson(
      'PUT',
      route('finanzas.configuracion.fiscal.campos.update', country.pais_id),
      {
        body: { pais_id: country.pais_id, campos_adicionales: definitions },
        failed: 'Error al guardar los campos personalizados. Inténtalo de nuevo.',
      },
    )
    // On any other outcome the dialog keeps the edits, so that the user can try again.
    if (outcome.kind !== 'recorded') return
    // Before the reload, so that the invoice form holds on to the old settings and can tell the
    // new ones from them.
    onSaved()
    router.reload({ only: ['configuracionesFiscales'] })
    onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={`Campos de ${country.pais_nombre}`}
      description="Se piden en cada factura de este país."
      submitText="Guardar"
      busyText="Guardando..."
      busy={busy}
      checksItself
      onSubmit={() => void save()}
    >
      <ul className="flex flex-col gap-4">
        {definitions.map((field, index) => (
          <li key={keys[index]} className="grid gap-3 rounded-md border border-border p-3 phone:grid-cols-2">
            <Field label="Nombre">
              <Input value={field.nombre} onChange={event => set(index, { nombre: event.target.value })} />
            </Field>
            <Field label="Etiqueta">
              <Input
                value={field.etiqueta}
                onChange={event => set(index, { etiqueta: event.target.value })}
              />
            </Field>
            <Field label="Tipo">
              <NativeSelect
                value={field.tipo}
                options={KINDS}
                onChange={event => set(index, { tipo: event.target.value })}
              />
            </Field>
            <Field label="Ayuda">
              <Input value={field.ayuda} onChange={event => set(index, { ayuda: event.target.value })} />
            </Field>
            {field.tipo === 'select' && (
              <Field label="Opciones" hint="Separadas por comas" className="col-span-full">
                <Input
                  value={field.opciones.join(', ')}
                  onChange={event => set(index, { opciones: event.target.value.split(/,\s*/) })}
                />
              </Field>
            )}
            <div className="col-span-full flex flex-wrap items-center gap-4">
              <CheckboxField
                label="Obligatorio"
                checked={field.requerido}
                onCheckedChange={requerido => set(index, { requerido })}
              />
              <CheckboxField
                label="Ancho completo"
                checked={field.full_width}
                onCheckedChange={full_width => set(index, { full_width })}
              />
              <Button
                variant="ghost"
                size="icon"
                className="ml-auto"
                aria-label={`Quitar ${field.etiqueta || 'el campo'}`}
                onClick={() => change({ campos_adicionales: definitions.toSpliced(index, 1) })}
              >
                <Trash2 />
              </Button>
            </div>
          </li>
        ))}
      </ul>
      <Button variant="outline" onClick={add} className="self-start">
        <Plus /> Agregar campo
      </Button>
    </FormDialog>
  )
}
