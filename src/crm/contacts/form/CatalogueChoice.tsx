import { type ReactNode, useId } from 'react'
import { CampoLabelEditable } from '@/crm/catalogues/CampoLabelEditable'
import type { CampoKey } from '@/crm/model/catalogues'

type CatalogueChoiceProps = {
  campoKey: CampoKey
  label: string
  onLabelChange: (key: CampoKey, label: string) => void
  /** Whoever may change the company's lists. */
  canConfigure: boolean
  options: readonly { slug: string; nombre: string }[]
  value: string
  onChange: (slug: string) => void
  none: string
  error?: string
  disabled?: boolean
  /** Opens the list behind the choice. */
  manager: ReactNode
}

/** A choice out of a list that the company keeps itself, under a label that it chose itself. */
export function CatalogueChoice(props: CatalogueChoiceProps) {
  const { campoKey, label, onLabelChange, canConfigure, options, value, onChange } = props
  const id = useId()
  // What the contact holds stays a choice, even if somebody has taken its entry out of the list.
  const isListed = !value || options.some(({ slug }) => slug === value)
  return (
    <div className="flex min-w-0 flex-col gap-1.5">
      <CampoLabelEditable
        campoKey={campoKey}
        label={label}
        onLabelChange={onLabelChange}
        htmlFor={id}
        disabled={!canConfigure}
      />
      <div className="flex items-center gap-1">
        <select
          id={id}
          className="control"
          value={value}
          disabled={props.disabled}
          aria-invalid={props.error ? true : undefined}
          aria-describedby={props.error ? `${id}-error` : undefined}
          onChange={event => onChange(event.target.value)}
        >
          <option value="">{props.none}</option>
          {!isListed && <option value={value}>{value}</option>}
          {options.map(({ slug, nombre }) => (
            <option key={slug} value={slug}>
              {nombre}
            </option>
          ))}
        </select>
        {canConfigure && props.manager}
      </div>
      {props.error && (
        <p id={`${id}-error`} role="alert" className="text-error-ink text-xs">
          {props.error}
        </p>
      )}
    </div>
  )
}
