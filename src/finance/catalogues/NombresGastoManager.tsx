/*
 * Joins the expense-name definition with the caller's rows and callback in one CatalogueButton;
 * the caller owns the list, and an undefined nombres becomes an empty one.
 */
import { EXPENSE_NAMES } from '@/finance/catalogues/catalogues'
import type { NombreGasto } from '@/finance/model/catalogues'
import { CatalogueButton } from '@/shell/catalogue/CatalogueButton'

type NombresGastoManagerProps = {
  nombres?: NombreGasto[]
  onNombresChange?: (nombres: NombreGasto[]) => void
  disabled?: boolean
}

export const NombresGastoManager = ({
  nombres = [],
  onNombresChange,
  disabled,
}: NombresGastoManagerProps) => (
  <CatalogueButton of={EXPENSE_NAMES} rows={nombres} onChange={onNombresChange} disabled={disabled} />
)
