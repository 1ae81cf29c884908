/*
 * Adds or edits a row of any master table in a dialog built from the descriptions of its columns.
 * The values live in one record under the keys of the columns, and each column's type or options
 * choose the control that changes them. Saving sends the record to the route of its section and
 * closes the dialog once the write counts as done.
 */
import type { HrMasterTableColumn, MasterRow } from '@/hr/model/masterTables'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { AmountInput } from '@/ui/AmountInput'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

type MasterRowDialogProps = {
  /**
   * Part of the write routes and of the name under which the form is known.
   */
  section: string
  columns: HrMasterTableColumn[]
  /** Missing for a new one. */
  row?: MasterRow
  /**
   * Called when the dialog is dismissed and also after a finished write.
   */
  onClose: () => void
}

/** One form for every table: the columns say what there is to fill in. */
export function MasterRowDialog({ section, columns, row, onClose }: MasterRowDialogProps) {
  // Switches hold booleans and all else holds text: a stored 12 becomes "12" and null an empty
  // text. In a new row the switches start off, except `activo`. The section is part of the form's
  // name because ids may repeat between tables: row 7 of two sections gives two names.
  const form = useWriteForm<Record<string, string | boolean>>(
    () =>
      Object.fromEntries(
        columns.map(({ key, type }) => [
          key,
          type === 'boolean' ? Boolean(row ? row[key] : key === 'activo') : String(row?.[key] ?? ''),
        ]),
      ),
    { of: `${section}-${row?.id ?? 'new'}`, isEdit: row !== undefined },
  )
  const { fields, errors, change } = form
  const submit = async () => {
    const options = { preserveScroll: true, preserveState: true }
    const outcome = row
      ? await form.send('PUT', route('rrhh.configuracion.update', [section, row.id!]), options)
      : await form.send('POST', route('rrhh.configuracion.store', section), options)
    // With any other outcome the dialog stays open, so what was typed is kept and the errors can
    // be seen beside their fields.
    if (isDone(outcome)) onClose()
  }
  // Options win over the type, so a number column that has them becomes a select. A switch is not
  // marked as required, since off is an answer too.
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={row ? 'Editar registro' : 'Agregar registro'}
      submitText="Guardar"
      busy={form.busy}
      checksItself
      onSubmit={() => void submit()}
    >
      {columns.map(({ key, label, type, opciones, opcional }) =>
        type === 'boolean' ? (
          <SwitchField
            key={key}
            label={label}
            checked={fields[key] === true}
            onCheckedChange={value => change({ [key]: value })}
            error={errors[key]}
          />
        ) : (
          <Field key={key} label={label} required={!opcional} error={errors[key]}>
            {opciones ? (
              <NativeSelect
                value={String(fields[key])}
                onChange={event => change({ [key]: event.target.value })}
                placeholder="Seleccionar..."
                options={opciones}
              />
            ) : type === 'number' ? (
              <AmountInput value={String(fields[key])} onValueChange={value => change({ [key]: value })} />
            ) : (
              <Input
                type={type === 'date' ? 'date' : 'text'}
                value={String(fields[key])}
                onChange={event => change({ [key]: event.target.value })}
              />
            )}
          </Field>
        ),
      )}
    </FormDialog>
  )
}
