/*
 * Lists the entries that the panel hands over, already filtered, and remembers which subgroups the
 * user has folded. That memory lives as long as the component does: the panel gives it the
 * module's id as key, so another module starts with everything open.
 */
import { ChevronDown, ChevronRight } from 'lucide-react'
import { useState } from 'react'
import type { MenuGroup, MenuSubgroup } from '../menu'
import { ModulePanelItem } from './ModulePanelItem'

type ModulePanelEntriesProps = {
  module: MenuGroup
  /** Shows every subgroup open, whatever was closed before. */
  searching: boolean
  onItemClick?: () => void
}

/** The module's own entries, then its subgroups; one with a single entry needs no heading. */
export function ModulePanelEntries({ module, searching, onItemClick }: ModulePanelEntriesProps) {
  // Holds the closed keys rather than the open ones, so a subgroup starts open without being
  // registered.
  const [closed, setClosed] = useState<string[]>([])
  const toggle = (key: string) =>
    setClosed(closed.includes(key) ? closed.filter(other => other !== key) : [...closed, key])

  return (
    <>
      {module.children?.map(item => (
        <ModulePanelItem key={item.href} item={item} onItemClick={onItemClick} />
      ))}
      {Object.entries(module.subgroups ?? {}).map(([key, subgroup]) => {
        // Two items are enough to tell the cases apart: none draws nothing, one draws a bare link,
        // more draw a heading. The count is taken after the filter, so a subgroup of three loses
        // its heading while a search leaves one of them.
        const [first, second] = subgroup.items
        if (!first) return null
        if (!second) {
          return (
            // Apart from an opened subgroup above, to which it doesn't belong.
            <div key={key} className="[section+&]:mt-3">
              <ModulePanelItem item={first} onItemClick={onItemClick} />
            </div>
          )
        }
        // A search overrides the folding without changing `closed`, so the folds return once the
        // text is cleared.
        const open = searching || !closed.includes(key)
        return (
          <section key={key} className="mt-3 first:mt-0">
            <SubgroupHeading subgroup={subgroup} open={open} onToggle={() => toggle(key)} />
            {open &&
              subgroup.items.map(item => (
                <ModulePanelItem key={item.href} item={item} onItemClick={onItemClick} compact />
              ))}
          </section>
        )
      })}
    </>
  )
}

type SubgroupHeadingProps = { subgroup: MenuSubgroup; open: boolean; onToggle: () => void }

function SubgroupHeading({ subgroup: { name, icon: Icon }, open, onToggle }: SubgroupHeadingProps) {
  // Points down while the entries show and right while they are folded.
  const Chevron = open ? ChevronDown : ChevronRight
  return (
    <h3>
      <button
        type="button"
        aria-expanded={open}
        onClick={onToggle}
        className="-outline-offset-2 flex min-h-7 w-full items-center gap-2 rounded-sm px-2 font-bold text-2xs uppercase tracking-wide hover:bg-sidebar-hover"
      >
        <Icon className="size-3.5 shrink-0 opacity-75" />
        <span className="line-clamp-2 flex-1 text-left opacity-85">{name}</span>
        <Chevron className="size-3.5 shrink-0" />
      </button>
    </h3>
  )
}
