/*
 * Turns a password and the sentences of a policy into a coloured bar, a one-word verdict and a
 * list of marked rules. checkRequirements judges the sentences first, and strengthOf then
 * condenses those same rows into a percentage and a label, so the bar and the list rest on one
 * result. Nothing is stored: it is worked out again on each render.
 */
import clsx from 'clsx'
import { Check, X } from 'lucide-react'
import { checkRequirements, type Strength, strengthOf } from '@/accounts/password/requirements'

/**
 * Keyed by the label type, so a new strength label won't compile until it has colours here.
 */
const TONES: Record<Strength['label'], { bar: string; text: string }> = {
  Débil: { bar: 'bg-error', text: 'text-error-ink' },
  Media: { bar: 'bg-warning', text: 'text-warning-ink' },
  Buena: { bar: 'bg-success', text: 'text-success-ink' },
  Fuerte: { bar: 'bg-success', text: 'text-success-ink' },
}

type Props = { password?: string; requirements?: string[] }

/** Shows how far a new password meets the server's policy. It advises; the server decides. */
export function PasswordStrengthIndicator({ password = '', requirements = [] }: Props) {
  // Before anything is typed, or without a policy, nothing is drawn, rather than a bar at 0 %.
  if (!password || !requirements.length) return null
  // Sentences that no rule recognises drop out here, so the list can be shorter than the policy.
  const rows = checkRequirements(password, requirements)
  const { percent, label } = strengthOf(rows)
  const tone = TONES[label]
  return (
    <div className="flex flex-col gap-2 pt-1">
      <div className="flex items-center gap-3">
        <div className="h-1 flex-1 overflow-hidden rounded-full bg-border">
          <div
            className={clsx('h-full rounded-full transition-[width] duration-300', tone.bar)}
            style={{ width: `${percent}%` }}
          />
        </div>
        <span role="status" className={clsx('w-12 text-right font-medium text-xs', tone.text)}>
          {label}
        </span>
      </div>
      <ul className="flex flex-col gap-1 text-xs">
        {rows.map(({ label, met }) => (
          <li
            key={label}
            className={clsx('flex items-start gap-2', met ? 'text-success-ink' : 'text-muted-foreground')}
          >
            <span className="flex h-4 w-3.5 shrink-0 items-center justify-center">
              <Mark met={met} />
            </span>
            {label}
          </li>
        ))}
      </ul>
    </div>
  )
}

function Mark({ met }: { met: boolean | null }) {
  // Null has to be caught before the truth test below, or a rule that can't be checked here would
  // be marked as still unmet.
  if (met === null) return '•'
  return met ? (
    <Check aria-label="Cumplido:" className="size-3.5" />
  ) : (
    <X aria-label="Pendiente:" className="size-3.5" />
  )
}
