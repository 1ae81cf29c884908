/*
 * Shows a single role with its label, kind and description, a mark for whether an account is set,
 * and a picker for that account. The row holds no state: the choice comes in as valor and goes
 * back through onChange together with its role.
 */
import { CircleAlert, CircleCheck } from 'lucide-react'
import { AccountSelect } from '@/accounting/accounts/AccountSelect'
import { type AccountOption, accountKinds } from '@/accounting/model/accounts'
import { type AccountRole, accountMappingKeys } from '@/accounting/model/mapping'
import { Badge } from '@/ui/Badge'

/**
 * A valor of null or 0 counts as unassigned for the mark. Clearing the picker is not reported,
 * because onChange runs only for a truthy id.
 */
type MapeoCuentaRowProps = {
  clave: AccountRole
  valor: number | null
  onChange: (clave: AccountRole, cuenta: number) => void
  cuentasDisponibles: AccountOption[]
  error?: string
}

/** One role of the system and the account that plays it. */
export function MapeoCuentaRow({ clave, valor, onChange, cuentasDisponibles, error }: MapeoCuentaRowProps) {
  // The role must be listed in accountMappingKeys, or destructuring the failed find would throw.
  // The kind found here also limits the picker to accounts whose tipo equals it.
  const [, label, description, kind] = accountMappingKeys.find(([key]) => key === clave)!
  return (
    <li className="flex items-center gap-4 rounded-md border border-border p-3 max-phone:flex-col max-phone:items-stretch">
      <div className="min-w-0 flex-1">
        <p className="flex flex-wrap items-center gap-2 font-medium">
          {label}
          <Badge tone={accountKinds.term(kind).tone}>{kind}</Badge>
          {valor ? (
            <CircleCheck className="size-4 text-success-ink" aria-label="Asignada" role="img" />
          ) : (
            <CircleAlert className="size-4 text-warning-ink" aria-label="Sin asignar" role="img" />
          )}
        </p>
        <p className="text-muted-foreground text-xs">{description}</p>
        {error && (
          <p role="alert" className="text-error-ink text-xs">
            {error}
          </p>
        )}
      </div>
      <div className="phone:w-[300px]">
        <AccountSelect
          aria-label={label}
          accounts={cuentasDisponibles.filter(({ tipo }) => tipo === kind)}
          value={valor}
          onChange={id => id && onChange(clave, id)}
          placeholder="Sin asignar"
        />
      </div>
    </li>
  )
}
