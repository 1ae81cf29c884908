/*
 * Draws the four steps of a visit and marks those behind, the current one and those ahead, judging
 * by the stage alone.
 */
import clsx from 'clsx'
import type { VisitStage } from '@/servicedesk/model/visitStage'

const STEPS = ['Tomado', 'En ruta', 'En sitio', 'Cierre']
/**
 * How many steps are done, which is also the index of the current one. 'tomar_ticket' gives 2: two
 * are done and "En sitio" is current. 'cerrado' gives 4, so none is current.
 */
const DONE: Record<VisitStage, number> = { inicio: 0, en_espera: 0, tomar_ticket: 2, en_sitio: 3, cerrado: 4 }

/** How far the visit has come. */
export function VisitProgress({ stage }: { stage: VisitStage }) {
  const done = DONE[stage]
  return (
    <ol aria-label="Avance de la visita" className="grid max-w-3xl grid-cols-4 gap-2">
      {STEPS.map((step, index) => (
        <li
          key={step}
          aria-current={index === done ? 'step' : undefined}
          className={clsx(
            'border-t-3 pt-1.5 text-xs',
            index < done ? 'border-primary text-primary-ink' : 'border-border text-muted-foreground',
            index === done && 'font-semibold text-foreground',
          )}
        >
          {step}
        </li>
      ))}
    </ol>
  )
}
