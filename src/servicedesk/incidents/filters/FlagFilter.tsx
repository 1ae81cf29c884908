/*
 * A checkbox for one on/off filter: the list holds '1' under its name for on, and unticking writes
 * an empty text.
 */
import type { ServerList } from '@/shell/lists/useServerList'
import { Checkbox } from '@/ui/Checkbox'

type FlagFilterProps = { list: ServerList; name: string; children: string }

export function FlagFilter({ list, name, children }: FlagFilterProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the box is an input
    <label className="flex min-h-control items-center gap-2">
      <Checkbox
        checked={list.value(name) === '1'}
        onCheckedChange={isOn => list.choose({ [name]: isOn ? '1' : '' })}
      />
      {children}
    </label>
  )
}
