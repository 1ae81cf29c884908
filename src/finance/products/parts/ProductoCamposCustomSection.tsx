/*
 * Shows the company's custom fields that fit one kind of product and, where the parent takes
 * changes, a button that opens the catalogue defining them. The parent holds both the definitions
 * and the typed values; edits leave through onChange and onCamposChange, and nothing is kept here.
 * The filter narrows what is filled in, not what the catalogue manages.
 */
import type { ProductoCampoCustom } from '@/finance/model/products'
import { CatalogueButton } from '@/shell/catalogue/CatalogueButton'
import { CustomFieldsSection } from '@/shell/customFields/CustomFieldsSection'
import { customFieldCatalogue } from '@/shell/customFields/customFieldCatalogue'

type ProductoCamposCustomSectionProps = {
  camposCustom?: ProductoCampoCustom[]
  valores?: Record<string, string>
  onChange: (id: number, value: string) => void
  errors?: Record<string, string | undefined>
  disabled?: boolean
  tipoProducto?: 'producto' | 'servicio'
  /**
   * Without it the catalogue button is left out, so the fields can be filled in here but not
   * redefined.
   */
  onCamposChange?: (campos: ProductoCampoCustom[]) => void
}

const FIELDS = customFieldCatalogue('/api/v1/finanzas/producto-campos-custom', 'de productos y servicios', [
  { name: 'grupo', label: 'Grupo (opcional)', placeholder: 'General' },
  {
    name: 'aplica_a',
    label: 'Aplica a',
    kind: 'choice',
    start: 'ambos',
    options: [
      { value: 'ambos', label: 'Productos y Servicios' },
      { value: 'producto', label: 'Solo Productos' },
      { value: 'servicio', label: 'Solo Servicios' },
    ],
  },
  { name: 'unidad_medida', label: 'Unidad (opcional)', placeholder: 'kg' },
])

/** The company's own fields, as far as they apply to products or to services. */
export function ProductoCamposCustomSection(props: ProductoCamposCustomSectionProps) {
  const { camposCustom = [], valores = {}, onChange, errors, disabled, onCamposChange } = props
  const { tipoProducto = 'producto' } = props
  // For 'servicio', fields marked 'ambos' or 'servicio' stay and 'producto' ones drop out. The
  // editor below gets camposCustom unfiltered, so definitions for the other kind remain within its
  // reach.
  const fields = camposCustom.filter(({ aplica_a }) => aplica_a === 'ambos' || aplica_a === tipoProducto)
  return (
    <CustomFieldsSection
      fields={fields}
      values={valores}
      onChange={onChange}
      errors={errors}
      disabled={disabled}
      empty="No hay campos personalizados para este tipo."
      editor={
        onCamposChange && (
          <CatalogueButton of={FIELDS} rows={camposCustom} onChange={onCamposChange} disabled={disabled} />
        )
      }
    />
  )
}
