/*
 * Draws the kinds of user as cards with a hidden radio button each, and reports the picked one to
 * the parent that holds it.
 */
import clsx from 'clsx'
import { USER_KINDS, type UserKind } from '@/accounts/model/users'
import type { Tone } from '@/ui/Badge'

/**
 * The class names are written out in full because Tailwind finds them by scanning the source;
 * names put together from the tone would get no styles. A tone that isn't listed yields undefined,
 * which clsx skips, so its card stays without a highlight when chosen.
 */
const CHOSEN: Partial<Record<Tone, string>> = {
  info: 'has-checked:border-info has-checked:bg-info-soft has-checked:text-info-ink',
  warning: 'has-checked:border-warning has-checked:bg-warning-soft has-checked:text-warning-ink',
  success: 'has-checked:border-success has-checked:bg-success-soft has-checked:text-success-ink',
}

type KindChoiceProps = { value: UserKind; onChange: (kind: UserKind) => void }

export function KindChoice({ value, onChange }: KindChoiceProps) {
  // The radio name is fixed, so one form can hold one such group.
  return (
    <fieldset>
      <legend className="mb-1.5 font-medium text-muted-foreground text-sm">Tipo de usuario</legend>
      <div className="grid gap-2 phone:grid-cols-3">
        {USER_KINDS.map(kind => (
          <label
            key={kind.value}
            className={clsx(
              'cursor-pointer rounded-sm border border-input px-3 py-2 has-focus-visible:outline-2 has-focus-visible:outline-primary',
              CHOSEN[kind.tone],
            )}
          >
            <input
              type="radio"
              name="tipo_usuario"
              className="sr-only"
              checked={value === kind.value}
              onChange={() => onChange(kind.value)}
            />
            <span className="block font-medium">{kind.label}</span>
            <span className="block text-xs">{kind.description}</span>
          </label>
        ))}
      </div>
    </fieldset>
  )
}
