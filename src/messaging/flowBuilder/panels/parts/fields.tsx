import clsx from 'clsx'
import { type ReactNode, useEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import { textOf, usePanel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { Words } from '@/messaging/flowBuilder/panels/parts/Words'
import { START } from '@/messaging/model/flows'
import { bareName, namesVariable } from '@/messaging/model/flowVariables'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

type TextKeyProps = {
  /** The key of the configuration. */
  name: string
  label: string
  placeholder?: string
  hint?: string
  /** A mark only: steps are stored as they are. */
  required?: boolean
  mono?: boolean
  /** More than one line. */
  rows?: number
  max?: number
  /** What an empty field stands for: it shows it. */
  usual?: string
  /** The words of the button that opens the variables. */
  inserts?: true | string
  /** Takes variables once it had the focus, without a button of its own. */
  aims?: boolean
  /** What is left of the typed text. Names of variables lose their braces anyway. */
  tidy?: (text: string) => string
  type?: 'text' | 'time' | 'url'
  className?: string
}

export function TextKey(props: TextKeyProps) {
  const { name, label, hint, required, mono, rows, max, usual = '', inserts, aims, type } = props
  const tidy = props.tidy ?? (namesVariable(name) ? bareName : undefined)
  const { config, set, aim, limit, followsFocus } = usePanel()
  const value = textOf(config[name]) || usual
  useEffect(() => {
    if (max) limit(name, max)
  }, [limit, name, max])
  const control = {
    value,
    placeholder: props.placeholder,
    maxLength: max,
    className: clsx(mono && 'font-mono', rows && 'resize-y'),
    onFocus: () => followsFocus && (inserts || aims) && aim(name),
  }
  const change = (field: HTMLInputElement | HTMLTextAreaElement) => {
    const text = tidy ? tidy(field.value) : field.value
    // The usual name comes back at once: the next letter writes over it, however quickly it comes.
    flushSync(() => set(name, text))
    if (usual && text === '') field.select()
  }
  return (
    <div className={clsx('relative', props.className)}>
      <Field
        label={label}
        required={required}
        hint={
          (hint || max) && (
            <span className="flex justify-between gap-3">
              <span>{hint && <Words>{hint}</Words>}</span>
              {max && (
                <span className="shrink-0 tabular-nums">
                  {value.length} / {max}
                </span>
              )}
            </span>
          )
        }
      >
        {rows ? (
          <Textarea {...control} rows={rows} onChange={event => change(event.target)} />
        ) : (
          <Input {...control} type={type} onChange={event => change(event.target)} />
        )}
      </Field>
      {inserts && (
        <VariableButton name={name} of={label}>
          {inserts === true ? '+ Variable' : inserts}
        </VariableButton>
      )}
    </div>
  )
}

/** Opens the variables for one field. Stands at the right of its label. */
export function VariableButton({ name, of, children }: { name: string; of?: string; children: string }) {
  const { aim, openVariables } = usePanel()
  if (!openVariables) return null
  return (
    <button
      type="button"
      aria-label={of && `${children}: ${of}`}
      className="absolute top-0 right-0 rounded-sm px-1 font-medium text-primary-ink text-xs hover:underline max-phone:py-1"
      onClick={() => {
        aim(name)
        openVariables()
      }}
    >
      {children}
    </button>
  )
}

type NumberKeyProps = {
  name: string
  label: string
  hint?: string
  min: number
  max: number
  usual: number
  /** What is stored of the typed text. */
  read: (text: string) => number
}

export function NumberKey({ name, label, hint, min, max, usual, read }: NumberKeyProps) {
  const { config, set } = usePanel()
  const present = Number(config[name] ?? usual)
  // While somebody types, the field holds their text: an emptied one isn't filled under their hands.
  const [typed, setTyped] = useState<{ text: string; value: number }>()
  return (
    <Field label={label} hint={hint}>
      <Input
        type="number"
        min={min}
        max={max}
        value={typed?.value === present ? typed.text : present}
        onChange={({ target }) => {
          const value = read(target.value)
          setTyped({ text: target.value, value })
          set(name, value)
        }}
        onBlur={() => setTyped(undefined)}
      />
    </Field>
  )
}

type SwitchKeyProps = { name: string; label: string; description?: string; usual?: boolean }

export function SwitchKey({ name, label, description, usual = false }: SwitchKeyProps) {
  const { config, set } = usePanel()
  return (
    <SwitchField
      label={label}
      description={description}
      checked={Boolean(config[name] ?? usual)}
      onCheckedChange={checked => set(name, checked)}
    />
  )
}

export type Choice<Value> = { value: Value; label: string; note?: string }

type ChoicesProps<Value> = {
  label: string
  options: readonly Choice<Value>[]
  value: Value
  onChoose: (value: Value) => void
  columns?: 1 | 2 | 3 | 4
}
const COLUMNS = { 1: 'grid-cols-1', 2: 'grid-cols-2', 3: 'grid-cols-3', 4: 'grid-cols-2 phone:grid-cols-4' }

/** A few options that are all in sight. */
export function Choices<Value extends string | number>(props: ChoicesProps<Value>) {
  const { label, options, value, onChoose, columns = 2 } = props
  return (
    <fieldset className="flex flex-col gap-1.5">
      <legend className="mb-1.5 font-medium text-muted-foreground text-sm">{label}</legend>
      <div className={clsx('grid gap-2', COLUMNS[columns])}>
        {options.map(option => (
          <button
            key={option.value}
            type="button"
            aria-pressed={option.value === value}
            onClick={() => onChoose(option.value)}
            className={clsx(
              'min-w-0 rounded-md border px-2.5 py-2 text-left text-sm',
              option.value === value
                ? 'border-primary bg-primary-soft text-primary-ink'
                : 'border-border hover:bg-muted',
            )}
          >
            <span className="block font-medium">{option.label}</span>
            {option.note && <span className="block text-xs">{option.note}</span>}
          </button>
        ))}
      </div>
    </fieldset>
  )
}

type ChoiceKeyProps<Value> = Omit<ChoicesProps<Value>, 'value' | 'onChoose'> & { name: string; usual: Value }

/** The same for one key of the configuration. */
export function ChoiceKey<Value extends string | number>({ name, usual, ...rest }: ChoiceKeyProps<Value>) {
  const { config, set } = usePanel()
  const present = (config[name] || usual) as Value
  return <Choices {...rest} value={present} onChoose={value => set(name, value)} />
}

type SelectKeyProps = {
  name: string
  label: string
  options: { value: string | number; label: string }[]
  usual?: string
  /** The first choice, which stands for no value. */
  placeholder?: string
  required?: boolean
  hint?: string
  /** What is stored of the chosen text. */
  read?: (text: string) => unknown
}

export function SelectKey({ name, label, usual = '', read = text => text, ...rest }: SelectKeyProps) {
  const { config, set } = usePanel()
  const { options, placeholder, required, hint } = rest
  return (
    <Field label={label} required={required} hint={hint}>
      <NativeSelect
        value={textOf(config[name]) || usual}
        options={options}
        placeholder={placeholder}
        onChange={event => set(name, read(event.target.value))}
      />
    </Field>
  )
}

/** The id of a chosen record, or null. */
export const idOrNull = (text: string): number | null => Number.parseInt(text, 10) || null

const NEXT_IN_ORDER = '— Siguiente en orden —'

type TargetProps = {
  label: string
  value: unknown
  onChange: (target: number | null) => void
  empty?: string
  hint?: string
}

/**
 * The step to which an exit leads. It lists them once somebody opens it: a step with fifty exits in a large flow would
 * hold thousands of entries.
 */
export function TargetChoice({ label, value, onChange, empty = NEXT_IN_ORDER, hint }: TargetProps) {
  const { nodes } = usePanel()
  const [isUsed, setUsed] = useState(false)
  const chosen = Number(value) || ''
  const offered = nodes.filter(({ id, tipo }) => tipo !== START && (isUsed || id === chosen))
  const fill = () => setUsed(true)
  return (
    <Field label={label} hint={hint}>
      <NativeSelect
        value={offered.some(({ id }) => id === chosen) ? chosen : ''}
        placeholder={empty}
        options={offered.map(({ id, nombre, tipo }) => ({ value: id, label: `${nombre || tipo} (#${id})` }))}
        onPointerDown={fill}
        onFocus={fill}
        onChange={event => onChange(idOrNull(event.target.value))}
      />
    </Field>
  )
}

export function TargetKey({ name, ...rest }: Omit<TargetProps, 'value' | 'onChange'> & { name: string }) {
  const { config, set } = usePanel()
  return <TargetChoice {...rest} value={config[name]} onChange={target => set(name, target)} />
}

export const targetWords = (target: unknown): string => (target ? `Nodo #${target}` : 'Siguiente')

/** A framed part of a panel with fields that belong together. */
export function Group({ title, children }: { title?: ReactNode; children: ReactNode }) {
  return (
    <section className="flex flex-col gap-3 rounded-md border border-border p-3">
      {title && <h4 className="font-medium text-sm">{title}</h4>}
      {children}
    </section>
  )
}
