import type { ServerList } from '@/shell/lists/useServerList'
import { MultiSelectSearch } from '@/ui/pickers/MultiSelectSearch'

type SeveralFilterProps = {
  list: ServerList
  name: string
  /** Stands for the whole list: "Todos los técnicos". */
  all: string
  options: { value: string | number; label: string }[]
}

/** Several values at once; the address holds them separated by commas. */
export function SeveralFilter({ list, name, all, options }: SeveralFilterProps) {
  return (
    <MultiSelectSearch
      aria-label={all}
      placeholder={all}
      className="w-56 max-phone:w-full"
      maxDisplay={1}
      options={options.map(({ value, label }) => ({ value: String(value), label }))}
      value={list.value(name).split(',').filter(Boolean)}
      onValueChange={chosen => list.choose({ [name]: chosen.join(',') })}
    />
  )
}
