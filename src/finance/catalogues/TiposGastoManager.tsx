/*
 * Joins the expense-kind definition with the caller's rows and callback in one CatalogueButton,
 * holding no state; an undefined tipos becomes an empty list.
 */
import { EXPENSE_KINDS } from '@/finance/catalogues/catalogues'
import type { ExpenseKind } from '@/finance/model/catalogues'
import { CatalogueButton } from '@/shell/catalogue/CatalogueButton'

type TiposGastoManagerProps = {
  tipos?: ExpenseKind[]
  onTiposChange?: (tipos: ExpenseKind[]) => void
  disabled?: boolean
}

export const TiposGastoManager = ({ tipos = [], onTiposChange, disabled }: TiposGastoManagerProps) => (
  <CatalogueButton of={EXPENSE_KINDS} rows={tipos} onChange={onTiposChange} disabled={disabled} />
)
