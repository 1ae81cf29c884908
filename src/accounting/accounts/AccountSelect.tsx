import type { AccountOption } from '@/accounting/model/accounts'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

type AccountSelectProps = {
  accounts: AccountOption[]
  value: number | string | null | undefined
  /** Null for no account. */
  onChange: (id: number | null) => void
  /** The first choice, for no account. Without it an account can only give way to another one. */
  none?: string
  placeholder?: string
  'aria-label'?: string
}

/** An account by its code and name. One that isn't offered any more stays in force until somebody chooses another. */
export const AccountSelect = ({
  accounts,
  value,
  onChange,
  none,
  placeholder = 'Elegir cuenta',
  ...rest
}: AccountSelectProps) => (
  <SearchableSelect
    options={none === undefined ? optionsOf(accounts) : [{ value: '', label: none }, ...optionsOf(accounts)]}
    value={String(value ?? '')}
    onValueChange={id => onChange(id ? Number(id) : null)}
    placeholder={placeholder}
    {...rest}
  />
)

type Options = { value: string; label: string }[]
const known = new WeakMap<AccountOption[], Options>()

/** Made once for all lines of an entry. */
function optionsOf(accounts: AccountOption[]): Options {
  const options =
    known.get(accounts) ??
    accounts.map(({ id, codigo, nombre }) => ({ value: String(id), label: `${codigo} - ${nombre}` }))
  known.set(accounts, options)
  return options
}
