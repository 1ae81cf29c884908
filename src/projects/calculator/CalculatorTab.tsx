/*
 * Shows a project's cost estimates in a tab and lets the user add one or go on to the calculator.
 * A single permission flag, canCalculate, governs adding, deleting and opening. Choosing an
 * estimate leaves this page: its id travels in the query string, while users without the
 * permission get a message instead.
 */
import { router } from '@inertiajs/react'
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { EstimateList } from '@/projects/calculator/EstimateList'
import { NewEstimateDialog } from '@/projects/calculator/NewEstimateDialog'
import type { CostEstimateRecord } from '@/projects/model/estimates'
import type { TabProps } from '@/projects/page/pageProps'
import { Button } from '@/ui/Button'
import { appToast } from '@/ui/toast'

type Calculator = { estimaciones: CostEstimateRecord[]; canCalculate: boolean }

/** The project's own estimates; they are worked on in the calculator. */
export function CalculatorTab({ proyecto, ...props }: TabProps) {
  // The cast isn't checked at run time, so the page has to supply calculadora in this shape.
  const { estimaciones, canCalculate } = props.calculadora as Calculator
  const [isAdding, setAdding] = useState(false)
  // This is false without the permission, and React draws nothing for it in either place.
  const add = canCalculate && (
    <Button onClick={() => setAdding(true)}>
      <Plus /> Nueva Estimación
    </Button>
  )
  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <p className="text-muted-foreground">Lo que costará el proyecto, mes a mes.</p>
        {estimaciones.length > 0 && add}
      </div>
      <EstimateList
        estimaciones={estimaciones}
        canDelete={canCalculate}
        action={add}
        onSelect={({ id }) =>
          canCalculate
            ? router.visit(`${route('proyectos.calculadora.index')}?estimacion=${id}`)
            : appToast.info('Abrir estimaciones requiere el permiso de la calculadora.')
        }
      />
      <NewEstimateDialog open={isAdding} onClose={() => setAdding(false)} project={proyecto.id} />
    </div>
  )
}
