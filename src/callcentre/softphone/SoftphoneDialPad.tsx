/*
 * Collects a number from the keyboard or the on-screen keys, hands it to onDial and empties the
 * field. An on-screen key also goes to onDTMF where one is given; characters typed into the field
 * do not.
 */
import { Phone } from 'lucide-react'
import { useState } from 'react'
import { SoftphoneKeys } from '@/callcentre/softphone/SoftphoneKeys'
import { Button } from '@/ui/Button'

type SoftphoneDialPadProps = {
  onDial: (number: string) => void
  onDTMF?: (key: string) => void
  disabled?: boolean
}

export function SoftphoneDialPad({ onDial, onDTMF, disabled = false }: SoftphoneDialPadProps) {
  const [number, setNumber] = useState('')
  // One trimmed value both enables the button and is dialled: two spaces leave it disabled, and
  // '202 ' dials '202'.
  const target = number.trim()
  const press = (key: string) => {
    onDTMF?.(key)
    // The updater form appends to the latest value, so quick presses do not overwrite each other.
    setNumber(typed => typed + key)
  }
  const dial = () => {
    onDial(target)
    setNumber('')
  }
  return (
    <form
      className="space-y-3"
      onSubmit={event => {
        event.preventDefault()
        dial()
      }}
    >
      <input
        type="tel"
        value={number}
        onChange={event => setNumber(event.target.value)}
        placeholder="Número o extensión"
        aria-label="Número o extensión"
        autoComplete="off"
        className="control h-11 text-center font-mono text-lg placeholder:font-sans placeholder:text-sm"
      />
      <SoftphoneKeys onPress={press} disabled={disabled} />
      <Button type="submit" disabled={disabled || !target} className="w-full">
        <Phone />
        Llamar
      </Button>
    </form>
  )
}
