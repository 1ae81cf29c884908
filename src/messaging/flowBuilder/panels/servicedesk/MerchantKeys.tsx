/*
 * Holds the fields, shared by the contact and device lists, that say how to find a merchant, and
 * the label their previews show for the chosen criterion. The fields read config from the panel
 * around them, while the label function is handed it, since the callers run outside that panel's
 * children.
 */
import { ChoiceKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { usePanel } from '@/messaging/flowBuilder/panels/parts/Panel'
import type { NodeConfig } from '@/messaging/model/flows'

const CRITERIOS_BUSQUEDA_COMERCIO = [
  {
    value: 'codigo_comercio',
    label: 'Codigo Comercio',
    note: 'Busca directamente por codigo de comercio',
    placeholder: '{{codigo_comercio}} o 12345678',
  },
  {
    value: 'numero_kvr',
    label: 'Numero KVR',
    note: 'Resuelve primero el comercio del incidente KVR',
    placeholder: '{{numero_kvr}} o KVR123',
  },
  {
    value: 'numero_qpl',
    label: 'Numero QPL',
    note: 'Resuelve primero el comercio del ticket QPL',
    placeholder: '{{numero_qpl}} o 1234567',
  },
]

/**
 * A missing or empty criterion means 'codigo_comercio'; an unknown one gives undefined, and each
 * caller below picks its own substitute.
 */
const criterionOf = ({ criterio }: NodeConfig) =>
  CRITERIOS_BUSQUEDA_COMERCIO.find(({ value }) => value === (criterio || 'codigo_comercio'))

/**
 * The empty string lets a preview skip its bold marks instead of showing bare asterisks.
 */
export const criterionLabel = (config: NodeConfig): string => criterionOf(config)?.label ?? ''

/** How a step finds the merchant whose contacts or devices it lists. */
export function MerchantKeys({ label }: { label: string }) {
  const { config } = usePanel()
  // An unknown criterion borrows the placeholder of the last entry, so reordering the table
  // changes it.
  const known = criterionOf(config) ?? CRITERIOS_BUSQUEDA_COMERCIO.at(-1)
  return (
    <>
      <ChoiceKey
        name="criterio"
        usual="codigo_comercio"
        label={label}
        options={CRITERIOS_BUSQUEDA_COMERCIO}
        columns={1}
      />
      <TextKey name="valor" label="Valor" required mono placeholder={known?.placeholder} inserts />
    </>
  )
}
