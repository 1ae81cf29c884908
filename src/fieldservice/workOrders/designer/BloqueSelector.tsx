/*
 * Shows the block catalogue as a grid of buttons and reports the type of the one pressed. It
 * creates nothing itself: the parent makes the block and decides where it goes.
 */
import { Plus } from 'lucide-react'
import { catalogoBloques } from '@/fieldservice/workOrders/bloqueDefaults'
import type { BlockType } from '@/fieldservice/workOrders/template'

/** The kinds of blocks that a work order can have. */
export function BloqueSelector({ onAdd }: { onAdd: (tipo: BlockType) => void }) {
  // The heading's fixed id names the section, so a second copy on the same page would duplicate
  // it. Long descriptions are cut off in the button, and its title keeps the full text.
  return (
    <section aria-labelledby="agregar-bloque">
      <h3 id="agregar-bloque" className="mb-2 font-semibold">
        Agregar bloque
      </h3>
      <div className="grid grid-cols-2 gap-1.5">
        {catalogoBloques.map(({ tipo, label, description }) => (
          <button
            key={tipo}
            type="button"
            title={description}
            onClick={() => onAdd(tipo)}
            className="flex min-w-0 items-center gap-2 rounded-md border border-border bg-card px-2.5 py-2 text-left hover:border-primary hover:bg-primary-soft"
          >
            <Plus className="size-4 shrink-0 text-primary-ink" aria-hidden />
            <span className="min-w-0">
              <span className="block truncate font-medium">{label}</span>
              <span className="block truncate text-muted-foreground text-xs">{description}</span>
            </span>
          </button>
        ))}
      </div>
    </section>
  )
}
