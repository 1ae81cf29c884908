/*
 * Offers the known validations as cards with a radio button in each, and hands the chosen value to
 * the parent, which owns it. The real radios are hidden from sight only, so keyboard and screen
 * reader still work, and the cards take their border, colour and outline from the state of the
 * input inside.
 */
import { contactValidations } from '@/servicedesk/model/merchant'

type ValidationChoiceProps = { value: string; onChange: (value: string) => void; error?: string }

/**
 * A `value` that matches no choice, such as an empty one or an agent's own words, leaves every
 * card unmarked. The shared input name makes them one group, so arrow keys move among them.
 */
export function ValidationChoice({ value, onChange, error }: ValidationChoiceProps) {
  return (
    <fieldset aria-label="Estado de validación">
      <div className="grid gap-2 phone:grid-cols-3">
        {contactValidations.map(choice => (
          <label
            key={choice.value}
            className="group/choice flex cursor-pointer items-start gap-2.5 rounded-sm border border-input px-3 py-2 has-checked:border-primary has-checked:bg-primary-soft has-focus-visible:outline-2 has-focus-visible:outline-primary"
          >
            <input
              type="radio"
              name="validacion"
              className="sr-only"
              checked={value === choice.value}
              onChange={() => onChange(choice.value)}
            />
            <span className="min-w-0 flex-1">
              <span className="block font-medium">{choice.label}</span>
              <span className="block text-muted-foreground text-xs">{choice.description}</span>
            </span>
            <span
              aria-hidden
              className="mt-1.5 size-2 shrink-0 rounded-full group-has-checked/choice:bg-primary"
            />
          </label>
        ))}
      </div>
      {error && (
        <p role="alert" className="mt-1.5 text-error-ink text-xs">
          {error}
        </p>
      )}
    </fieldset>
  )
}
