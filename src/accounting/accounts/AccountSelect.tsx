import type { AccountOption } from '@/accounting/model/accounts'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

type AccountSelectProps = {
  accounts: AccountOption[]
  value: number | string | null | undefined
  /** Null for no account. */
  onChange: (id: number | null) => void
  /** The first choice, for no account. */
  none: string
  disabled?: boolean
  'aria-label'?: string
}

/** An account by its code and name. One that isn't offered any more stays chosen until somebody changes it. */
export function AccountSelect({ accounts, value, onChange, none, ...rest }: AccountSelectProps) {
  const chosen = value ? String(value) : ''
  const options = accounts.map(({ id, codigo, nombre }) => ({
    value: String(id),
    label: `${codigo} - ${nombre}`,
  }))
  const isMissing = chosen !== '' && !options.some(option => option.value === chosen)
  return (
    <SearchableSelect
      options={[
        { value: '', label: none },
        ...(isMissing ? [{ value: chosen, label: `Cuenta ${chosen}` }] : []),
        ...options,
      ]}
      value={chosen}
      onValueChange={id => onChange(id ? Number(id) : null)}
      placeholder={none}
      {...rest}
    />
  )
}
