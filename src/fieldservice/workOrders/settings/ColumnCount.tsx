/*
 * Offers one to three columns, stored as a number in `columnas`, with 2 as the usual choice for a
 * block that names none.
 */
import type { BlockSettingsProps } from '@/fieldservice/workOrders/settings/BloqueConfigPanel'
import { OwnChoice } from '@/fieldservice/workOrders/settings/ownSettings'

export const ColumnCount = (props: BlockSettingsProps) => (
  <OwnChoice
    {...props}
    name="columnas"
    label="Columnas"
    usual={2}
    options={[
      { value: 1, label: '1 columna' },
      { value: 2, label: '2 columnas' },
      { value: 3, label: '3 columnas' },
    ]}
  />
)
