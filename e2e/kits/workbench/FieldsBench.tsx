/*
 * Shows fields for amounts, secrets and custom values next to what they store. The custom fields
 * are edited in one card and read in another from the same `values`, so a change is seen in both
 * at once.
 */
import { useState } from 'react'
import { CustomFieldsSection } from '@/shell/customFields/CustomFieldsSection'
import { CustomValue } from '@/shell/customFields/CustomValue'
import { AmountInput } from '@/ui/AmountInput'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { Field } from '@/ui/Field'
import { SecretInput } from '@/ui/SecretInput'

/**
 * One field of each of four types. Two share a group, and only the weight has a unit.
 */
const FIELDS = [
  { id: 1, nombre: 'Garantía', tipo: 'select', opciones: ['Seis meses', 'Un año'], es_requerido: true },
  { id: 2, nombre: 'Peso', tipo: 'number', unidad_medida: 'kg' },
  { id: 3, nombre: 'Vence', tipo: 'date', grupo: 'Revisión' },
  { id: 4, nombre: 'Revisado en terreno', tipo: 'boolean', grupo: 'Revisión' },
]

/** Amounts, secrets and the fields that a company adds to its records. */
export function FieldsBench() {
  // Kept as a string of plain digits; the hint prints it as it is, so any formatting by the input
  // can be told from what the form holds.
  const [price, setPrice] = useState('25000')
  const [secret, setSecret] = useState('')
  // Keyed by field id, with every value a string whatever its type. Only the weight starts filled
  // in; the others are `undefined` until they are changed.
  const [values, setValues] = useState<Record<string, string>>({ 2: '1.5' })
  return (
    <div className="grid max-w-4xl gap-4 md:grid-cols-2">
      <Card title="Precio y clave" className="flex flex-col gap-4">
        <Field label="Precio" hint={`El formulario guarda "${price}"`}>
          <AmountInput value={price} onValueChange={setPrice} />
        </Field>
        <Field label="Clave de la API">
          <SecretInput stored value={secret} onValueChange={setSecret} />
        </Field>
      </Card>
      <Card>
        <CustomFieldsSection
          fields={FIELDS}
          values={values}
          onChange={(id, value) => setValues(now => ({ ...now, [id]: value }))}
        />
      </Card>
      <Card title="Así se leen">
        <Facts
          facts={FIELDS.map(({ id, nombre, tipo }) => [
            nombre,
            <CustomValue key={id} tipo={tipo} value={values[id]} />,
          ])}
        />
      </Card>
    </div>
  )
}
