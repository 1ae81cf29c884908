/*
 * Sets up the shared InlineManager for units of measure, giving it the route group, the fields and
 * the row template.
 */
import { InlineManager } from '@/finance/catalogues/InlineManager'
import type { UnidadMedida } from '@/finance/model/catalogues'

/**
 * Both fields are marked needed, and the row template relies on that: it prints abreviatura in
 * parentheses without checking for an empty one.
 */
const FIELDS = [
  { name: 'nombre', label: 'Nombre', placeholder: 'Ej: Kilogramo', needed: true },
  { name: 'abreviatura', label: 'Abrev.', placeholder: 'kg', needed: true },
] as const

export const UnidadesMedidaManager = ({ onUpdate }: { onUpdate?: (units: UnidadMedida[]) => void }) => (
  <InlineManager<UnidadMedida>
    title="Administrar Unidades de Medida"
    routes="finanzas.unidades-medida"
    fields={FIELDS}
    emptyText="Sin unidades de medida"
    onUpdate={onUpdate}
  >
    {({ nombre, abreviatura }) => (
      <>
        {nombre} <span className="text-muted-foreground">({abreviatura})</span>
      </>
    )}
  </InlineManager>
)
