import { useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import { onDemand } from '@/ui/onDemand'
import type { RemoteSelectProps } from '@/ui/pickers/RemoteSelect'

/** Lists shouldn't wait for it. */
const RemoteSelect = onDemand<RemoteSelectProps>(
  () => import('@/ui/pickers/RemoteSelect').then(file => file.RemoteSelect),
  ({ options, value, placeholder }) => (
    <button type="button" className="control truncate text-left">
      {options.find(option => option.value === value)?.label ?? placeholder}
    </button>
  ),
)

export type Choice = { id: number; name: string }

type RecordPickerProps = {
  /** Answers a search with a few records. */
  address: string
  /** Names the field, and stands for no record: "Sin empresa". */
  none: string
  /** The present record, so that it has its name from the beginning. */
  known?: Choice | null
  value: string
  onChange: (id: string) => void
}

/**
 * One record among thousands: the server searches, once somebody looks.
 * `<RecordPicker address={route('crm.deals.buscar-empresas')} none="Sin empresa" known={empresa} value={id} onChange={setId} />`
 */
export function RecordPicker({ address, none, known, value, onChange }: RecordPickerProps) {
  const [search, setSearch] = useState('')
  const [isUsed, setUsed] = useState(false)
  const url = `${address}${address.includes('?') ? '&' : '?'}${new URLSearchParams({ search })}`
  const found = useLookup<Choice[]>(isUsed ? url : null, { keepsLast: true, wait: search ? 250 : 0 })

  const others = (found.data ?? []).filter(({ id }) => id !== known?.id)
  const choices = search ? (found.data ?? []) : [...(known ? [known] : []), ...others]
  const options = choices.map(({ id, name }) => ({ value: String(id), label: name }))
  return (
    <div className="min-w-0" onPointerDownCapture={() => setUsed(true)} onFocusCapture={() => setUsed(true)}>
      <RemoteSelect
        of={found}
        placeholder={none}
        options={search ? options : [{ value: '', label: none }, ...options]}
        value={value || null}
        onSearch={setSearch}
        onValueChange={id => onChange(id ?? '')}
      />
    </div>
  )
}
