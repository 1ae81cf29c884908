import clsx from 'clsx'
import { type ComponentProps, useState } from 'react'
import { flushSync } from 'react-dom'
import { readNumber } from '@/lib/amounts'
import { type Amount, formatNumber } from '@/lib/format'
import { Input } from '@/ui/Field'

type AmountInputProps = Omit<ComponentProps<typeof Input>, 'value' | 'onChange' | 'type'> & {
  /** As servers have it: a number, or digits with a point. */
  value: Amount
  /** The same as text: "25000.5", or "" for nothing. What is no number comes as it was typed, for the server to refuse. */
  onValueChange: (amount: string) => void
  /** Of small figures, such as prices in UF: 1.250 is one and a quarter. */
  pointIsDecimal?: boolean
}

const LONE_POINT = /^([^.,]*)\.([^.,]*)$/
const GROUPED = /^\D*[1-9]\d{0,2}(\.\d{3})+(,\d*)?$/

const pointsIn = (text: string) => text.split('.').length

/**
 * One key more or less, and the points of "25.000" stand in the wrong places: "25.0000" would be twenty-five. One point
 * more stays: the next three digits may follow it.
 */
function withoutStrayPoints(text: string, before = ''): string {
  if (!GROUPED.test(before) || GROUPED.test(text) || pointsIn(text) > pointsIn(before)) return text
  const [longer, shorter] = text.length > before.length ? [text, before] : [before, text]
  const at = [...longer].findIndex((letter, place) => letter !== shorter[place])
  const isOneKey = longer.slice(0, at) + longer.slice(at + 1) === shorter
  return isOneKey ? text.replaceAll('.', '') : text
}

/**
 * Money, costs and quantities, typed as Chileans write them: 25.000 is twenty-five thousand, which a number input takes
 * for 25. Stands in a `Field`: `<AmountInput value={fields.monto} onValueChange={monto => change({ monto })} />`
 */
export function AmountInput(props: AmountInputProps) {
  const { value, onValueChange, pointIsDecimal = false, className, onFocus, onBlur, ...rest } = props
  /** While the field has the focus. */
  const [typed, setTyped] = useState<{ text: string; amount: string }>()
  const amount = String(value ?? '')
  const isNumber = /^-?\d+(\.\d+)?$/.test(amount)
  const isUnreadable = !isNumber && amount !== '' && !typed
  const type = (input: HTMLInputElement) => {
    const text = pointIsDecimal ? input.value : withoutStrayPoints(input.value, typed?.text)
    const read = readNumber(pointIsDecimal ? text.replace(LONE_POINT, '$1,$2') : text)
    const amount = text.trim() && String(read ?? text)
    const tell = () => {
      setTyped({ text, amount })
      onValueChange(amount)
    }
    if (text === input.value) return tell()
    const place = input.value.slice(0, input.selectionStart ?? undefined).replaceAll('.', '').length
    flushSync(tell)
    input.setSelectionRange(place, place)
  }
  /** Without its dots: one more digit would make twenty-five out of "25.000". What was selected stays so. */
  const edit = (input: HTMLInputElement) => {
    if (input !== document.activeElement) return
    const isSelected = input.selectionStart === 0 && input.selectionEnd === input.value.length
    flushSync(() => setTyped({ text: isNumber ? String(Number(amount)).replace('.', ',') : amount, amount }))
    if (isSelected) input.select()
  }
  return (
    <>
      <Input
        inputMode="decimal"
        autoComplete="off"
        {...(isUnreadable && { 'aria-invalid': true })}
        className={clsx('tabular-nums', className)}
        // What somebody else puts in meanwhile is shown, such as a form that empties itself.
        value={typed?.amount === amount ? typed.text : isNumber ? formatNumber(amount, '', [0, 10]) : amount}
        onFocus={event => {
          const { target } = event
          // By then the browser has selected what it selects for whoever comes by the keyboard.
          queueMicrotask(() => edit(target))
          onFocus?.(event)
        }}
        onChange={event => type(event.target)}
        onBlur={event => {
          setTyped(undefined)
          onBlur?.(event)
        }}
        {...rest}
      />
      {isUnreadable && (
        <p role="alert" className="text-error-ink text-xs">
          Escribe un número, como 1.500,50
        </p>
      )}
    </>
  )
}
