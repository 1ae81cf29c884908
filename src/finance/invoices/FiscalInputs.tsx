import type { FiscalFieldDefinition } from '@/finance/model/invoices'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type FiscalInputsProps = {
  definitions: readonly FiscalFieldDefinition[]
  values: Record<string, string>
  errors: Record<string, string | undefined>
  onChange: (name: string, value: string) => void
}

const TYPES: Record<string, string> = { number: 'number', date: 'date', email: 'email' }

/** What a country asks for beyond the fields that all invoices have. */
export const FiscalInputs = ({ definitions, values, errors, onChange }: FiscalInputsProps) =>
  [...definitions]
    .sort((a, b) => a.orden - b.orden)
    .map(({ nombre, etiqueta, tipo, requerido, placeholder, ayuda, opciones, full_width }) => {
      const input = {
        value: values[nombre] ?? '',
        placeholder: placeholder || undefined,
        onChange: (event: { target: { value: string } }) => onChange(nombre, event.target.value),
      }
      return (
        <Field
          key={nombre}
          label={etiqueta}
          required={requerido}
          hint={ayuda || undefined}
          error={errors[nombre]}
          className={full_width ? 'col-span-full' : undefined}
        >
          {tipo === 'select' ? (
            <NativeSelect
              {...input}
              placeholder={placeholder || 'Elegir'}
              options={opciones.map(value => ({ value, label: value }))}
            />
          ) : tipo === 'textarea' ? (
            <Textarea {...input} />
          ) : (
            <Input type={TYPES[tipo] ?? 'text'} {...input} />
          )}
        </Field>
      )
    })
