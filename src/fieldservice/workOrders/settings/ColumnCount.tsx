import type { BlockSettingsProps } from '@/fieldservice/workOrders/settings/BloqueConfigPanel'
import { numberIn } from '@/fieldservice/workOrders/settings/controls'
import { Field, NativeSelect } from '@/ui/Field'

export function ColumnCount({ bloque, onChange }: BlockSettingsProps) {
  return (
    <Field label="Columnas">
      <NativeSelect
        value={numberIn(bloque.columnas, 2)}
        options={[
          { value: 1, label: '1 columna' },
          { value: 2, label: '2 columnas' },
          { value: 3, label: '3 columnas' },
        ]}
        onChange={event => onChange({ columnas: Number(event.target.value) })}
      />
    </Field>
  )
}
