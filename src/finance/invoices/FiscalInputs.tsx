/*
 * Draws an input for each extra field of a country, by rising `orden`. The definitions are copied
 * before sorting, because `sort` works in place and the list belongs to the caller.
 */
import type { FiscalFieldDefinition } from '@/finance/model/invoices'
import { CustomFieldInput } from '@/shell/customFields/CustomFieldInput'

type FiscalInputsProps = {
  definitions: readonly FiscalFieldDefinition[]
  /**
   * Keyed by `nombre`, as the errors are; a field without a value shows as empty.
   */
  values: Record<string, string>
  errors: Record<string, string | undefined>
  /**
   * Gets the field's `nombre`, not its label.
   */
  onChange: (name: string, value: string) => void
}

/** What a country asks for beyond the fields that all invoices have. */
export const FiscalInputs = ({ definitions, values, errors, onChange }: FiscalInputsProps) =>
  [...definitions]
    .sort((a, b) => a.orden - b.orden)
    .map(({ nombre, etiqueta, requerido, ...field }) => (
      <CustomFieldInput
        key={nombre}
        field={{ ...field, id: nombre, nombre: etiqueta, es_requerido: requerido }}
        value={values[nombre] ?? ''}
        error={errors[nombre]}
        onChange={value => onChange(nombre, value)}
      />
    ))
