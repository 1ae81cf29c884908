/*
 * Asks for the result of a visit with radio buttons in two layouts, switched by `value` alone.
 * While it is null, a heading and large cards with coloured icons fill the place; once there is an
 * answer, the same options shrink to the bar styled by `ChoiceBar`. The parent keeps the answer
 * and has to pass it back for the switch to happen.
 */
import clsx from 'clsx'
import { CircleCheck, CircleX, Clock, type LucideIcon } from 'lucide-react'
import { useId } from 'react'
import { CHOICE_BAR, CHOICE_BAR_ENTRY } from '@/shell/visits/ChoiceBar'

type Result = 'exitoso' | 'sin_exito' | 'en_espera'

/**
 * Keyed by every `Result`, so a new result does not compile until it has an icon and colours. They
 * show only on the large cards.
 */
const LOOKS: Record<Result, [icon: LucideIcon, color: string]> = {
  exitoso: [CircleCheck, 'bg-success-soft text-success-ink'],
  sin_exito: [CircleX, 'bg-error-soft text-error-ink'],
  en_espera: [Clock, 'bg-warning-soft text-warning-ink'],
}

/**
 * `Value` may be narrower than `Result`: a page that offers just two of the results gets only
 * those two in `onChange`.
 */
type ResultChoiceProps<Value extends Result> = {
  value: Value | null
  options: { value: Value; label: string }[]
  onChange: (value: Value) => void
}

/** How a visit ended: at first the only question on the page, then a bar above what belongs to the answer. */
export function ResultChoice<Value extends Result>({ value, options, onChange }: ResultChoiceProps<Value>) {
  // Keeps these radios apart from other groups on the page.
  const name = useId()
  // Both layouts share the same fieldset, labels and inputs, matched by their keys. The pressed
  // radio therefore survives the change of layout and keeps the keyboard focus; two separate trees
  // would lose it.
  return (
    <fieldset aria-label="Resultado de la visita" className={value ? CHOICE_BAR : 'flex flex-col gap-2.5'}>
      {!value && (
        <p key="question" className="mb-1 font-semibold text-lg">
          ¿Cómo terminó la visita?
        </p>
      )}
      {options.map(option => {
        const [Icon, color] = LOOKS[option.value]
        return (
          <label
            key={option.value}
            className={
              value
                ? CHOICE_BAR_ENTRY
                : 'card flex min-h-16 cursor-pointer items-center gap-3.5 px-4 font-medium text-base hover:border-input has-focus-visible:outline-2 has-focus-visible:outline-primary'
            }
          >
            <input
              type="radio"
              name={name}
              className="sr-only"
              checked={option.value === value}
              onChange={() => onChange(option.value)}
            />
            {!value && (
              <span className={clsx('rounded-full p-2', color)}>
                <Icon className="size-5" aria-hidden />
              </span>
            )}
            {option.label}
          </label>
        )
      })}
    </fieldset>
  )
}
