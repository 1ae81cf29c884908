import { ACCOUNT_KINDS } from '@/finance/catalogues/catalogues'
import type { BankEntry } from '@/finance/model/catalogues'
import { CatalogueButton } from '@/shell/catalogue/CatalogueButton'

type TiposCuentaManagerProps = {
  tipos?: BankEntry[]
  onTiposChange?: (tipos: BankEntry[]) => void
  disabled?: boolean
}

export const TiposCuentaManager = ({ tipos = [], onTiposChange, disabled }: TiposCuentaManagerProps) => (
  <CatalogueButton of={ACCOUNT_KINDS} rows={tipos} onChange={onTiposChange} disabled={disabled} />
)
