/*
 * Draws the screens of a form that is filled in step by step: two ways to pick one option, a bar
 * that shows how far along one is, and rows for a summary. Nothing here holds state. The chosen
 * value comes in from the caller, a press goes out through `onChange`, and the caller decides what
 * happens next.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'
import type { Option } from '@/support/model/requestSteps'

type OptionStepProps = {
  titulo: string
  descripcion?: string
  opciones: Option[]
  /**
   * Compared strictly with the `valor` of each option; a value that matches none, such as an empty
   * one before the first choice, leaves them all unpressed.
   */
  valor: string
  onChange: (valor: string) => void
  onBack?: () => void
}

const Back = ({ onBack }: { onBack?: () => void }) =>
  onBack && (
    <button type="button" onClick={onBack} className="button button-ghost self-start">
      Atras
    </button>
  )

/**
 * Gets the same comparison as `aria-pressed`, so that looks and what screen readers say can't
 * differ.
 */
const choice = (isChosen: boolean) =>
  clsx(
    'rounded-md border px-4 py-3 text-left font-medium max-phone:min-h-12',
    isChosen ? 'border-primary bg-primary-soft' : 'border-border hover:bg-muted',
  )

export function OptionListStep({ titulo, descripcion, opciones, valor, onChange, onBack }: OptionStepProps) {
  return (
    <div className="flex flex-col gap-3">
      <h2 className="font-semibold text-lg">{titulo}</h2>
      {descripcion && <p className="-mt-2 text-muted-foreground">{descripcion}</p>}
      {opciones.map(option => (
        <button
          key={option.valor}
          type="button"
          aria-pressed={option.valor === valor}
          onClick={() => onChange(option.valor)}
          className={choice(option.valor === valor)}
        >
          {option.label}
          {option.descripcion && (
            <span className="block font-normal text-muted-foreground text-xs">{option.descripcion}</span>
          )}
        </button>
      ))}
      <Back onBack={onBack} />
    </div>
  )
}

/**
 * Two columns of labels alone: a `descripcion`, of the step or of an option, isn't drawn here, so
 * choices that need explaining go in the list.
 */
export function OptionGridStep({ titulo, opciones, valor, onChange, onBack }: OptionStepProps) {
  return (
    <div className="flex flex-col gap-3">
      <h2 className="font-semibold text-lg">{titulo}</h2>
      <div className="grid grid-cols-2 gap-3">
        {opciones.map(option => (
          <button
            key={option.valor}
            type="button"
            aria-pressed={option.valor === valor}
            onClick={() => onChange(option.valor)}
            className={choice(option.valor === valor)}
          >
            {option.label}
          </button>
        ))}
      </div>
      <Back onBack={onBack} />
    </div>
  )
}

/**
 * `paso` counts from zero, people from one. With `paso` 1 of 4 the label says "Paso 2 de 4", the
 * first piece is full, the second paler and half as wide again, and the last two are still grey.
 */
export function StepProgressBar({ paso, total }: { paso: number; total: number }) {
  return (
    <div
      role="progressbar"
      aria-label={`Paso ${paso + 1} de ${total}`}
      aria-valuemin={1}
      aria-valuemax={total}
      aria-valuenow={paso + 1}
      className="flex gap-1.5"
    >
      {Array.from({ length: total }, (_, step) => (
        <span
          key={step}
          className={clsx(
            'h-1 rounded-full transition-all duration-300',
            step < paso ? 'bg-primary' : step === paso ? 'bg-primary/60' : 'bg-border',
          )}
          style={{ flexGrow: step === paso ? 1.5 : 1 }}
        />
      ))}
    </div>
  )
}

/**
 * Any falsy `valor` drops the whole row, the number 0 included: a zero to be shown has to come as
 * text. The caller puts the rows in a `dl`.
 */
export const SummaryRow = ({ label, valor }: { label: string; valor?: ReactNode }) =>
  valor ? (
    <div className="flex gap-3">
      <dt className="w-28 shrink-0 text-muted-foreground">{label}</dt>
      <dd className="wrap-anywhere min-w-0 whitespace-pre-line font-medium">{valor}</dd>
    </div>
  ) : null
