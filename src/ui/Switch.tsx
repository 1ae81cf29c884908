import { Field as BaseField } from '@base-ui/react/field'
import { Switch as Base } from '@base-ui/react/switch'
import type { ReactNode } from 'react'

type SwitchProps = {
  id?: string
  checked: boolean
  onCheckedChange: (checked: boolean) => void
  disabled?: boolean
  'aria-label'?: string
}

export function Switch(props: SwitchProps) {
  return (
    <Base.Root
      className="inline-flex h-5 w-9 shrink-0 items-center rounded-full bg-input p-0.5 transition-colors data-checked:bg-primary data-disabled:opacity-50"
      {...props}
    >
      <Base.Thumb className="size-4 rounded-full bg-white shadow-sm transition-transform data-checked:translate-x-4" />
    </Base.Root>
  )
}

type SwitchFieldProps = SwitchProps & { label: ReactNode; description?: ReactNode; error?: string }

/** A switch in a form, with its words and its error beside it. */
export function SwitchField({ label, description, error, ...control }: SwitchFieldProps) {
  return (
    <BaseField.Root invalid={Boolean(error)} className="flex items-start gap-3">
      <Switch {...control} />
      <div className="flex min-w-0 flex-col gap-0.5">
        <BaseField.Label className="font-medium text-sm">{label}</BaseField.Label>
        {description && (
          <BaseField.Description className="text-muted-foreground text-xs">
            {description}
          </BaseField.Description>
        )}
        <BaseField.Error match={Boolean(error)} role="alert" className="text-error-ink text-xs">
          {error}
        </BaseField.Error>
      </div>
    </BaseField.Root>
  )
}
