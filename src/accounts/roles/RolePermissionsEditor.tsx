/*
 * Lets a user tick a role's permissions by module, by category or one by one. The list of names
 * belongs to the parent: clicks at all three levels end in the same select function, which works
 * out a new list and hands it to onChange. The cards below keep only their open state and derive
 * their counts from the selection on each render.
 */
import { Check, ChevronDown, ChevronRight } from 'lucide-react'
import { useState } from 'react'
import type { PermissionModule } from '@/accounts/model/roles'
import { CountOf } from '@/accounts/roles/CountOf'
import { countOf, isFull, namesIn } from '@/accounts/roles/counts'
import { moduleLook } from '@/accounts/roles/moduleLooks'
import { PermissionCategory } from '@/accounts/roles/PermissionCategory'
import { counted } from '@/lib/format'
import { Button } from '@/ui/Button'

type RolePermissionsEditorProps = {
  modules: PermissionModule[]
  /** The names that the role holds. */
  permissions: string[]
  /**
   * Receives the whole new list, not just what changed.
   */
  onChange: (permissions: string[]) => void
}

/** What a role may do, by module and category. */
export function RolePermissionsEditor({ modules, permissions, onChange }: RolePermissionsEditorProps) {
  // Built anew on each render for quick lookups by the cards; the array remains the source.
  const selected = new Set(permissions)
  // Holding a and b, switching on b and c gives a, b, c without a duplicate, and switching them
  // off gives a. Only the names passed in are touched, so permissions that no module lists survive
  // both ways.
  const select = (names: string[], on: boolean) => {
    const changed = new Set(names)
    onChange(on ? [...new Set([...permissions, ...names])] : permissions.filter(name => !changed.has(name)))
  }
  return (
    <div className="flex flex-col gap-3">
      {modules.map(module => (
        <ModuleCard key={module.modulo} module={module} selected={selected} onSelect={select} />
      ))}
    </div>
  )
}

/**
 * The on flag is the state wanted for all the names, not a toggle. PermissionCategory imports this
 * as a type only, so the two files don't depend on each other in a circle at run time.
 */
export type SelectionProps = {
  selected: ReadonlySet<string>
  onSelect: (names: string[], on: boolean) => void
}

/**
 * The button in the header works on the names of all the module's categories together: it switches
 * them on unless the set is full, and off if it is.
 */
function ModuleCard({ module, selected, onSelect }: SelectionProps & { module: PermissionModule }) {
  const { modulo, categorias } = module
  const names = namesIn(...categorias)
  // Also decides whether the card starts open. useState reads that once, so clearing the last
  // permission doesn't shut the card under the user's hand.
  const count = countOf(names, selected)
  // What the role holds is in sight; the rest opens when it's looked for.
  const [open, setOpen] = useState(count.active > 0)
  const { icon: Icon, color } = moduleLook(modulo)
  const Chevron = open ? ChevronDown : ChevronRight
  return (
    <section className="card border-l-4" style={{ borderLeftColor: color }}>
      <header className="flex flex-wrap items-center gap-x-3 gap-y-2 px-4 py-3">
        <span
          className="flex size-9 shrink-0 items-center justify-center rounded-md"
          style={{ color, background: `color-mix(in srgb, ${color} 14%, transparent)` }}
        >
          <Icon className="size-5" aria-hidden />
        </span>
        <div className="min-w-0 flex-1 max-phone:basis-[calc(100%-3rem)]">
          <button
            type="button"
            aria-expanded={open}
            onClick={() => setOpen(!open)}
            className="flex items-center gap-1.5 rounded-sm font-semibold hover:text-primary-ink max-phone:min-h-9"
          >
            {modulo}
            <Chevron className="size-4 text-muted-foreground" aria-hidden />
          </button>
          <p className="text-muted-foreground text-xs">
            {counted(categorias.length, 'categoría')} · {counted(count.total, 'permiso')}
          </p>
        </div>
        <CountOf count={count} />
        <Button
          size="small"
          className="max-phone:h-9 max-phone:flex-1"
          variant={isFull(count) ? 'secondary' : 'outline'}
          onClick={() => onSelect(names, !isFull(count))}
        >
          {isFull(count) && <Check />}
          {isFull(count) ? 'Todos' : 'Seleccionar todos'}
        </Button>
      </header>
      {open && (
        <div className="grid grid-cols-1 items-start gap-3 border-border border-t p-4 phone:grid-cols-2 xl:grid-cols-3">
          {categorias.map(category => (
            <PermissionCategory
              key={category.nombre}
              category={category}
              selected={selected}
              onSelect={onSelect}
            />
          ))}
        </div>
      )}
    </section>
  )
}
