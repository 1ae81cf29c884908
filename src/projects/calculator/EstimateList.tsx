/*
 * Shows estimates as a grid of cards with their totals, or an empty state when there are none. A
 * click on a card hands the whole record to onSelect, and the caller decides what opening means.
 * Deleting goes through a shared hook, which supplies both the confirmation flow and the list to
 * draw. The totals are those stored with the record, not recomputed from its cost lines.
 */
import { Calculator, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import {
  type CostEstimateRecord,
  formatEstimateAmount,
  grandTotal,
  monthsOf,
} from '@/projects/model/estimates'
import { useDeletion } from '@/shell/lists/useDeletion'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

type EstimateListProps = {
  estimaciones: CostEstimateRecord[]
  onSelect: (estimate: CostEstimateRecord) => void
  /** Nobody deletes where this is missing. */
  canDelete?: boolean
  action?: ReactNode
}

/**
 * Deleting is on by default: the calculator screen leaves canDelete out and gets the buttons,
 * while the project tab passes its permission.
 */
export function EstimateList({ estimaciones, onSelect, canDelete = true, action }: EstimateListProps) {
  // The cards are drawn from the list that the hook returns, not from the prop, so the hook
  // decides what is on show. queuedAs names the estimate in its title, whereas the question stays
  // general.
  const { list, remove } = useDeletion(
    { data: estimaciones },
    {
      address: id => route('proyectos.calculadora.destroy', id),
      question: () => '¿Eliminar estimación?',
      description: () => 'Esta acción no se puede deshacer.',
      queuedAs: ({ nombre }: CostEstimateRecord) => ({ title: `Eliminar la estimación ${nombre}` }),
    },
  )
  // Tested on the hook's list too, so that the grid and the empty state can't disagree.
  if (list.data.length === 0)
    return (
      <div className="card">
        <EmptyState
          icon={Calculator}
          title="Sin estimaciones"
          description="Crea tu primera estimación de costos de proyecto"
          action={action}
        />
      </div>
    )
  // The card's button stretches over the whole card through its after element, which is placed
  // against the list item because the button itself isn't positioned. The delete button is a
  // sibling, since buttons can't be nested, and it comes later with its own position, so it lies
  // on top and a click on it doesn't open the estimate. It stays transparent until hover or
  // keyboard focus, except on touch screens, where there is no hover.
  return (
    <ul className="grid grid-cols-1 gap-4 sm:grid-cols-2 xl:grid-cols-3">
      {list.data.map(estimate => {
        const { id, nombre, descripcion, moneda, meses_proyeccion, total_rrhh, total_infra, total_impl } =
          estimate
        // Each card formats in its own currency, so neighbouring cards may show sums that can't be
        // compared.
        const amount = (value: number) => formatEstimateAmount(value ?? 0, moneda)
        // Missing totals count as 0, which keeps the grand total below from turning into NaN.
        const totals = { rrhh: total_rrhh ?? 0, infra: total_infra ?? 0, impl: total_impl ?? 0 }
        return (
          <li key={id} className="group card relative flex flex-col p-4 hover:border-primary">
            <button
              type="button"
              className="flex flex-1 flex-col gap-3 text-left after:absolute after:inset-0"
              onClick={() => onSelect(estimate)}
            >
              <span className="w-full min-w-0 pr-8">
                <span className="block truncate font-semibold">{nombre}</span>
                <span className="block h-[1lh] truncate text-muted-foreground">{descripcion}</span>
              </span>
              <span className="grid w-full grid-cols-3 gap-2">
                {[
                  ['RRHH/mes', totals.rrhh],
                  ['Infra/mes', totals.infra],
                  ['Impl. única', totals.impl],
                ].map(([label, value]) => (
                  <span key={label} className="min-w-0">
                    <span className="block text-muted-foreground text-xs">{label}</span>
                    <span className="wrap-anywhere block text-sm tabular-nums">{amount(Number(value))}</span>
                  </span>
                ))}
              </span>
              <span className="flex w-full items-center justify-between gap-2 border-border border-t pt-3">
                <span className="text-muted-foreground">
                  {monthsOf(meses_proyeccion)} meses • {moneda}
                </span>
                <strong className="tabular-nums">{amount(grandTotal(totals, meses_proyeccion))}</strong>
              </span>
              <span className="text-muted-foreground text-xs">Actualizado: {estimate.updated_at}</span>
            </button>
            {canDelete && (
              <Button
                variant="ghost"
                size="icon"
                aria-label={`Eliminar ${nombre}`}
                className="absolute top-2 right-2 text-error-ink opacity-0 focus-visible:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100"
                onClick={() => void remove(estimate)}
              >
                <Trash2 />
              </Button>
            )}
          </li>
        )
      })}
    </ul>
  )
}
