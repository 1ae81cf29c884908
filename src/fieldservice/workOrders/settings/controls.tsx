/*
 * Draws the small controls with which the settings of a block are edited: a switch, a whole
 * number, a slider, a group of buttons and a list of rows. The settings themselves stay with the
 * parent: it hands in the value, or a test for it, and hears of a change through a callback, so a
 * new value shows once the parent passes it back. `NumberSetting` also keeps the text being typed,
 * and `EditedRows` reports a new array instead of altering the one it got.
 */
import clsx from 'clsx'
import { Plus, Trash2 } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import { useLineKeys } from '@/lib/useLineKeys'
import { Button } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'
import { Switch } from '@/ui/Switch'

/**
 * `value` is unknown since a stored setting can hold anything: null, undefined and `true` show as
 * on, while `false`, 1 or 'true' show as off.
 */
type SwitchRowProps = { label: string; value: unknown; onChange: (value: boolean) => void }

/** A setting that is on until somebody switches it off. */
export function SwitchRow({ label, value, onChange }: SwitchRowProps) {
  return (
    <div className="flex min-h-8 items-center justify-between gap-3">
      <span>{label}</span>
      <Switch aria-label={label} checked={(value ?? true) === true} onCheckedChange={onChange} />
    </div>
  )
}

type NumberSettingProps = {
  label: string
  value: number
  /** Written in the place of nothing, and of zero unless that is allowed. */
  fallback: number
  zero?: boolean
  min?: number
  max?: number
  onChange: (value: number) => void
}

/** Whole numbers. The field keeps what is being typed, so that it can be emptied on the way to another number. */
export function NumberSetting({
  label,
  value,
  fallback,
  zero = false,
  onChange,
  ...limits
}: NumberSettingProps) {
  // Null while nobody types, and then the field shows `value`. Leaving the field sets it back to
  // null, so an emptied field shows the stored number again.
  const [typed, setTyped] = useState<string | null>(null)
  const type = (text: string) => {
    setTyped(text)
    // With a fallback of 5 and `zero` unset, '' (which parses to NaN) and '0' both report 5, and
    // '12.7' reports 12. The field goes on showing the typed text meanwhile.
    const entered = Number.parseInt(text, 10)
    onChange(Number.isNaN(entered) || (entered === 0 && !zero) ? fallback : entered)
  }
  return (
    <Field label={label}>
      <Input
        type="number"
        inputMode="numeric"
        {...limits}
        value={typed ?? String(value)}
        onChange={event => type(event.target.value)}
        onBlur={() => setTyped(null)}
      />
    </Field>
  )
}

type SliderProps = {
  label: string
  value: number
  shown: string
  min: number
  max: number
  step: number
  hint?: string
  onChange: (value: number) => void
  children?: ReactNode
}

/**
 * `value`, `min`, `max` and `step` travel in `range` to the native input. That answers with text,
 * hence the `Number` before the change is reported.
 */
export function Slider({ label, shown, hint, onChange, children, ...range }: SliderProps) {
  const id = useId()
  return (
    <div className="flex flex-col gap-1.5">
      <div className="flex justify-between gap-3 text-sm">
        <label htmlFor={id} className="font-medium text-muted-foreground">
          {label}
        </label>
        <output htmlFor={id} className="tabular-nums">
          {shown}
        </output>
      </div>
      <input
        id={id}
        type="range"
        {...range}
        onChange={event => onChange(Number(event.target.value))}
        className="h-6 w-full accent-primary"
      />
      {children}
      {hint && <p className="text-muted-foreground text-xs">{hint}</p>}
    </div>
  )
}

type ChoicesProps<Value> = {
  /** Names the buttons; in sight unless something above does. */
  label: string
  hidesLabel?: boolean
  options: { value: Value; label: ReactNode }[]
  /**
   * A test instead of a single value, so the caller decides whether one button, several or none
   * look pressed. A click on a pressed button is reported too.
   */
  isChosen: (value: Value) => boolean
  hint?: string
  onChoose: (value: Value) => void
}

export function Choices<Value extends string | number>(props: ChoicesProps<Value>) {
  const { label, hidesLabel = false, options, isChosen, hint, onChoose } = props
  return (
    <fieldset className="flex min-w-0 flex-col gap-1.5">
      <legend className={clsx('mb-1.5 font-medium text-muted-foreground text-sm', hidesLabel && 'sr-only')}>
        {label}
      </legend>
      <div className="flex flex-wrap gap-1.5">
        {options.map(({ value, label }) => (
          <Button
            key={value}
            size="small"
            variant={isChosen(value) ? 'default' : 'outline'}
            aria-pressed={isChosen(value)}
            className="flex-1"
            onClick={() => onChoose(value)}
          >
            {label}
          </Button>
        ))}
      </div>
      {hint && <p className="text-muted-foreground text-xs">{hint}</p>}
    </fieldset>
  )
}

type EditedRowsProps<Row> = {
  title: string
  rows: Row[]
  /** What "Agregar" appends. */
  added: Row
  /** Stands there without rows. */
  empty?: string
  onChange: (rows: Row[]) => void
  /**
   * Draws the fields of one row. `change` takes just what differs and merges it into a copy: { a:
   * 1, b: 2 } changed with { b: 3 } becomes { a: 1, b: 3 }. The other rows stay the same objects.
   */
  children: (row: Row, change: (changes: Partial<Row>) => void) => ReactNode
}

/** Rows of a block, such as the columns of its table. Every change hands on the whole list. */
export function EditedRows<Row extends object>(props: EditedRowsProps<Row>) {
  const { title, rows, added, empty, onChange, children } = props
  const name = title.toLowerCase()
  // With the bare index as key, removing the first of three rows would leave the state of its
  // inputs to the second.
  const keys = useLineKeys(rows)
  return (
    <section
      aria-label={title}
      className="flex flex-col gap-2 border-border border-t pt-4 [hr+&]:border-t-0 [hr+&]:pt-0"
    >
      <header className="flex items-center justify-between gap-2">
        <h4 className="font-medium">{title}</h4>
        <Button variant="outline" size="small" onClick={() => onChange([...rows, added])}>
          <Plus aria-hidden />
          Agregar
        </Button>
      </header>
      {rows.length === 0 && empty && <p className="text-muted-foreground text-sm">{empty}</p>}
      {rows.map((row, place) => (
        <div key={keys[place]} className="flex items-start gap-1 rounded-sm bg-muted/60 p-2">
          <div className="grid min-w-0 flex-1 grid-cols-2 gap-1.5">
            {children(row, changes =>
              onChange(rows.map((other, index) => (index === place ? { ...other, ...changes } : other))),
            )}
          </div>
          <Button
            variant="ghost"
            size="icon"
            aria-label={`Eliminar ${place + 1} de ${name}`}
            onClick={() => onChange(rows.filter((_, index) => index !== place))}
          >
            <Trash2 className="text-error-ink" />
          </Button>
        </div>
      ))}
    </section>
  )
}

/**
 * The `[hr+&]` classes of `EditedRows` look for this element: a section right after it drops its
 * own top border, so that two lines don't meet.
 */
export const Divider = () => <hr className="border-border" />

/** The number in a setting, whatever stands there. */
export const numberIn = (value: unknown, usual: number) => (typeof value === 'number' ? value : usual)
