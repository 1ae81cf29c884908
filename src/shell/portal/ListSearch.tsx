import type { ServerList } from '@/shell/lists/useServerList'
import { Input, NativeSelect } from '@/ui/Field'

type ListSearchProps = {
  list: ServerList
  placeholder: string
  state?: { name: string; label: string; options: readonly { value: string; label: string }[] }
}

/** The card above a portal's list: a search, and a choice of states of which the first stands for all. */
export function ListSearch({ list, placeholder, state }: ListSearchProps) {
  return (
    <search className="card flex gap-3 p-4 max-phone:flex-col">
      <Input
        type="search"
        aria-label={placeholder}
        placeholder={placeholder}
        value={list.value('search')}
        onChange={event => list.type('search', event.target.value)}
      />
      {state && (
        <NativeSelect
          aria-label={state.label}
          className="phone:max-w-48"
          value={list.value(state.name) || state.options[0]?.value}
          options={[...state.options]}
          onChange={event => list.choose({ [state.name]: event.target.value })}
        />
      )}
    </search>
  )
}

/** Whether an empty list may have more to show: "todos" is no filter. */
export const isNarrowed = (list: ServerList, state?: string) =>
  list.value('search') !== '' || (state !== undefined && !['', 'todos'].includes(list.value(state)))
