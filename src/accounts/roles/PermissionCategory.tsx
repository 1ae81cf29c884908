/*
 * Draws one category of permissions as a foldable list of checkboxes with its count and a button
 * for the whole set. It keeps only whether it is open; what is selected comes from above, and each
 * click goes back up through onSelect as names plus the wanted state.
 */
import clsx from 'clsx'
import { ChevronDown, ChevronRight } from 'lucide-react'
import { useId, useState } from 'react'
import type { PermissionModule } from '@/accounts/model/roles'
import { CountOf } from '@/accounts/roles/CountOf'
import { countOf, isFull, namesIn } from '@/accounts/roles/counts'
import type { SelectionProps } from '@/accounts/roles/RolePermissionsEditor'
import { Checkbox } from '@/ui/Checkbox'

/**
 * Takes the category's type out of PermissionModule, so a change in the model reaches this
 * component.
 */
type PermissionCategoryProps = SelectionProps & { category: PermissionModule['categorias'][number] }

/**
 * The header button sends all the names: at 3/8 it asks for them on, which completes the set, and
 * at 8/8 it asks for them off. A checkbox sends just its own name.
 */
export function PermissionCategory({ category, selected, onSelect }: PermissionCategoryProps) {
  // Prefixes the checkbox ids, so a label finds its own box even if another category on the page
  // lists the same name.
  const id = useId()
  // Starts open, and does so again after the surrounding module was closed, since closing it
  // unmounts this component and drops its state.
  const [open, setOpen] = useState(true)
  const names = namesIn(category)
  const count = countOf(names, selected)
  const Chevron = open ? ChevronDown : ChevronRight
  return (
    <section className="rounded-md border border-border">
      <header className="flex min-h-10 items-center gap-2 py-1 pr-2 pl-3">
        <button
          type="button"
          aria-expanded={open}
          onClick={() => setOpen(!open)}
          className="flex min-w-0 flex-1 items-center gap-1.5 self-stretch rounded-sm text-left font-medium"
        >
          <span className="truncate">{category.nombre}</span>
          <Chevron className="size-4 shrink-0 text-muted-foreground" aria-hidden />
        </button>
        <CountOf count={count} />
        <button
          type="button"
          onClick={() => onSelect(names, !isFull(count))}
          className={clsx(
            'shrink-0 rounded-sm px-1 font-medium text-xs hover:underline max-phone:py-2',
            isFull(count) ? 'text-success-ink' : 'text-primary-ink',
          )}
        >
          {isFull(count) ? 'Desmarcar' : 'Marcar todos'}
        </button>
      </header>
      {open && (
        <ul className="flex flex-col border-border border-t p-1">
          {names.map(name => (
            <li key={name}>
              <label
                htmlFor={`${id}-${name}`}
                className={clsx(
                  'flex min-h-8 cursor-pointer items-center gap-2.5 rounded-sm px-2 text-xs max-phone:min-h-11',
                  selected.has(name)
                    ? 'bg-primary-soft font-medium text-foreground'
                    : 'text-muted-foreground hover:bg-muted',
                )}
              >
                <Checkbox
                  id={`${id}-${name}`}
                  checked={selected.has(name)}
                  onCheckedChange={on => onSelect([name], on)}
                />
                {name}
              </label>
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}
