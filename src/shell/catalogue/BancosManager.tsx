import { BANKS } from '@/finance/catalogues/catalogues'
import type { BankEntry } from '@/finance/model/catalogues'
import { CatalogueButton } from '@/shell/catalogue/CatalogueButton'

type BancosManagerProps = {
  bancos?: BankEntry[]
  onBancosChange?: (bancos: BankEntry[]) => void
  disabled?: boolean
}

export const BancosManager = ({ bancos = [], onBancosChange, disabled }: BancosManagerProps) => (
  <CatalogueButton of={BANKS} rows={bancos} onChange={onBancosChange} disabled={disabled} />
)
