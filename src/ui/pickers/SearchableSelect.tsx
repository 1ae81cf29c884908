/*
 * Shows a button that looks like a select, and leaves the list to a module that is imported
 * dynamically. `onDemand` gets that import together with `Closed`, which draws the button from the
 * same props, without a list or a press handler of its own. The look and the content of the button
 * are exported, so that another trigger can match it.
 */
import clsx from 'clsx'
import { ChevronsUpDown } from 'lucide-react'
import { useFieldTie } from '@/ui/fieldTie'
import type { SearchableSelectProps } from '@/ui/floating/SearchableSelect'
import { onDemand } from '@/ui/onDemand'
import { ColorDot } from '@/ui/pickers/ColorDot'
import type { PickerOption } from '@/ui/pickers/options'

/** One value out of a list that is too long for a plain select. */
export const SearchableSelect = onDemand<SearchableSelectProps>(
  () => import('@/ui/floating/SearchableSelect').then(({ SearchableSelect }) => SearchableSelect),
  props => <Closed {...props} />,
)

/** The same button without its list. */
function Closed({
  options,
  value,
  placeholder = 'Seleccionar...',
  className,
  disabled,
  id,
  'aria-label': label = placeholder,
}: SearchableSelectProps) {
  return (
    <button
      type="button"
      role="combobox"
      aria-expanded={false}
      aria-controls={undefined}
      {...useFieldTie()}
      id={id}
      aria-label={label}
      disabled={disabled}
      className={selectTrigger(className)}
    >
      <SelectedText chosen={options?.find(option => option.value === value)} placeholder={placeholder} />
    </button>
  )
}

/**
 * The caller's classes are only joined to these: of two that set the same property, the
 * stylesheet's order decides.
 */
export const selectTrigger = (className?: string) =>
  clsx('control flex items-center justify-between gap-2 text-left', className)

/**
 * Without `chosen`, because nothing is picked or no option has the value, the placeholder stands
 * in muted letters.
 */
export function SelectedText({ chosen, placeholder }: { chosen?: PickerOption; placeholder: string }) {
  return (
    <>
      <span className={clsx('truncate', !chosen && 'text-muted-foreground')}>
        {chosen?.color && <ColorDot color={chosen.color} />}
        {chosen?.label ?? placeholder}
      </span>
      <ChevronsUpDown className="size-4 shrink-0 text-muted-foreground" aria-hidden />
    </>
  )
}
