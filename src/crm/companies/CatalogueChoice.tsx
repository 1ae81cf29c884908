import { type ReactNode, useState } from 'react'
import { capital } from '@/crm/companies/capital'
import type { EmpresaCatalogoItem } from '@/crm/model/catalogues'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { Field, NativeSelect } from '@/ui/Field'

type CatalogueChoiceProps<Entry extends EmpresaCatalogoItem> = {
  label: string
  placeholder?: string
  value: string
  onChange: (value: string) => void
  error?: string
  entries: Entry[]
  /** What a company holds of an entry: its name, unless said otherwise. */
  keyOf?: (entry: Entry) => string
  /** The gear that changes the list. */
  manager: (entries: Entry[], onChange: (entries: Entry[]) => void) => ReactNode
}

/** A choice out of a list that the company keeps itself, with the way to change that list. */
export function CatalogueChoice<Entry extends EmpresaCatalogoItem>(props: CatalogueChoiceProps<Entry>) {
  const { label, placeholder, value, onChange, error, keyOf = ({ nombre }) => nombre, manager } = props
  const user = useUser()
  const [entries, setEntries] = useState(props.entries)
  const options = entries.map(entry => ({ value: keyOf(entry), label: capital(entry.nombre) }))
  const isListed = !value || options.some(option => option.value === value)

  /** A renamed entry takes its choice along, a deleted one leaves none. */
  const follow = (fresh: Entry[]) => {
    const chosen = entries.find(entry => keyOf(entry) === value)
    const now = fresh.find(({ id }) => id === chosen?.id)
    const held = now ? keyOf(now) : ''
    if (chosen && held !== value) onChange(held)
    setEntries(fresh)
  }
  return (
    <div className="flex items-start gap-1">
      <Field label={label} error={error} className="flex-1">
        <NativeSelect
          placeholder={placeholder}
          options={isListed ? options : [...options, { value, label: capital(value) }]}
          value={value}
          onChange={event => onChange(event.target.value)}
        />
      </Field>
      {can(user, 'configurar crm') && <div className="pt-6.5">{manager(entries, follow)}</div>}
    </div>
  )
}
