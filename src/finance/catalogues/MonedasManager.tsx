/*
 * Wires the currency catalogue into the shared InlineManager: its route group, its fields and how
 * one row reads. It holds no state of its own.
 */
import type { Currency } from '@/crm/model/deals'
import { InlineManager } from '@/finance/catalogues/InlineManager'

type MonedasManagerProps = {
  /**
   * Takes precedence: when both callbacks are given, only this one reaches InlineManager and
   * onUpdate is ignored.
   */
  onMonedasChange?: (currencies: Currency[]) => void
  onUpdate?: (currencies: Currency[]) => void
}

/**
 * simbolo is the one field not marked needed, so the row template leaves out its parentheses when
 * it is empty.
 */
const FIELDS = [
  { name: 'codigo', label: 'Código', placeholder: 'CLP', needed: true, isCode: true, maxLength: 5 },
  { name: 'nombre', label: 'Nombre', placeholder: 'Peso Chileno', needed: true },
  { name: 'simbolo', label: 'Símbolo', placeholder: '$', maxLength: 5 },
] as const

/** The currencies of the CRM, which finance shares. */
export const MonedasManager = ({ onMonedasChange, onUpdate }: MonedasManagerProps) => (
  <InlineManager<Currency>
    title="Administrar Monedas"
    routes="crm.monedas"
    fields={FIELDS}
    emptyText="Sin monedas"
    onUpdate={onMonedasChange ?? onUpdate}
  >
    {({ codigo, nombre, simbolo }) => (
      <>
        <b>{codigo}</b> - {nombre} {simbolo && <span className="text-muted-foreground">({simbolo})</span>}
      </>
    )}
  </InlineManager>
)
