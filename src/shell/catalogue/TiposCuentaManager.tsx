/*
 * Binds the shared gear button to the catalogue of account kinds, passing the caller's rows and
 * change handler through; an omitted list counts as empty.
 */
import { ACCOUNT_KINDS, type BankEntry } from '@/shell/catalogue/bankCatalogues'
import { CatalogueButton } from '@/shell/catalogue/CatalogueButton'

type TiposCuentaManagerProps = {
  tipos?: BankEntry[]
  onTiposChange?: (tipos: BankEntry[]) => void
  disabled?: boolean
}

export const TiposCuentaManager = ({ tipos = [], onTiposChange, disabled }: TiposCuentaManagerProps) => (
  <CatalogueButton of={ACCOUNT_KINDS} rows={tipos} onChange={onTiposChange} disabled={disabled} />
)
