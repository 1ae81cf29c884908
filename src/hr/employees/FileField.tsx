/*
 * Draws one value of an employee's file, either as text in a definition list or as the control its
 * kind calls for. `FileField` takes the reading path unless `isEditing` and `editable` are both
 * true, and there `shown` turns the value into words. On the editing path the controls report
 * through `tell`, which adds the field's name. No state is kept here, so the parent has to store
 * what `onChange` reports and pass it back as `value`.
 */
import clsx from 'clsx'
import { memo, type ReactNode } from 'react'
import type { FieldKind } from '@/hr/employees/fileFields'
import { type Choice, choiceOf } from '@/hr/model/employeeChoices'
import { formatDay, formatNumber } from '@/lib/format'
import { AmountInput } from '@/ui/AmountInput'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

/**
 * The list of every field that gets no options. They all share this one array, so it must not be
 * changed in place.
 */
const NONE: Choice[] = []

type Value = string | number | boolean | null | undefined
type FileFieldProps = {
  label: string
  value: Value
  editable?: boolean
  name: string
  type?: FieldKind
  options?: Choice[]
  /**
   * Gets the name as well, so one function can serve many fields. Pass the same function on each
   * draw, and the same `options` and `gear`, or `memo` can't skip the fields that didn't change.
   */
  onChange?: (name: string, value: string | boolean) => void
  isEditing: boolean
  error?: string
  /** Of a select: what changes its list. */
  gear?: ReactNode
}

/**
 * The checkbox goes first, because the empty check below would turn its false into '-' instead of
 * 'No'. A value without a matching option is shown as it was stored.
 */
function shown(value: Value, type: FieldKind, options: Choice[]): string {
  if (type === 'checkbox') return value ? 'Sí' : 'No'
  if (!value) return '-'
  if (type === 'date') return formatDay(String(value), '-')
  if (type === 'number') return formatNumber(String(value), '-')
  return choiceOf(options, value)?.label ?? String(value)
}

/** One value of an employee's file: to read, or to change for whoever may. A key typed in one draws none of the others. */
export const FileField = memo(function FileField(props: FileFieldProps) {
  const { label, value, editable = false, name, type = 'text', options = NONE, onChange, isEditing } = props
  const tell = (next: string | boolean) => onChange?.(name, next)
  const isWide = type === 'textarea'
  if (!isEditing || !editable)
    return (
      <dl className={clsx('min-w-0', isWide && 'col-span-full')}>
        <dt className="text-muted-foreground text-sm">{label}</dt>
        <dd className={clsx('wrap-anywhere', isWide && 'whitespace-pre-line')}>
          {shown(value, type, options)}
        </dd>
      </dl>
    )
  if (type === 'checkbox')
    return (
      <CheckboxField
        label={label}
        checked={value === true}
        onCheckedChange={tell}
        className="self-end py-2"
      />
    )
  const text = value ? String(value) : ''
  // A match puts the option's own `value` in the select. Without one, a stored 'Antiguo' is added
  // at the end of a new list and stays selected, while an empty text adds nothing.
  const known = choiceOf(options, text)
  return (
    <Field label={label} error={props.error} className={clsx(isWide && 'col-span-full')}>
      {type === 'select' ? (
        <span className="flex items-center gap-1">
          <NativeSelect
            name={name}
            value={known?.value ?? text}
            placeholder="Seleccionar..."
            // What older files say stays until somebody chooses.
            options={known || !text ? options : [...options, { value: text, label: text }]}
            onChange={event => tell(event.target.value)}
          />
          {props.gear}
        </span>
      ) : type === 'number' ? (
        <AmountInput name={name} value={text} onValueChange={tell} />
      ) : type === 'textarea' ? (
        <Textarea name={name} rows={3} value={text} onChange={event => tell(event.target.value)} />
      ) : (
        <Input name={name} type={type} value={text} onChange={event => tell(event.target.value)} />
      )}
    </Field>
  )
})
