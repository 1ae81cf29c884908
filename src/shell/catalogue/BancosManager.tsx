/*
 * Binds the shared gear button to the bank catalogue, passing the caller's rows and change handler
 * through; an omitted list counts as empty.
 */
import { BANKS, type BankEntry } from '@/shell/catalogue/bankCatalogues'
import { CatalogueButton } from '@/shell/catalogue/CatalogueButton'

type BancosManagerProps = {
  bancos?: BankEntry[]
  onBancosChange?: (bancos: BankEntry[]) => void
  disabled?: boolean
}

export const BancosManager = ({ bancos = [], onBancosChange, disabled }: BancosManagerProps) => (
  <CatalogueButton of={BANKS} rows={bancos} onChange={onBancosChange} disabled={disabled} />
)
