import { Minus, Plus } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'

type CountFieldProps = { label: string; value: number; most?: number; onChange: (count: number) => void }

/** A small number, typed or counted up and down with the thumb. */
export function CountField({ label, value, most = 99, onChange }: CountFieldProps) {
  /** While it is typed the field may be empty for a moment. */
  const [typed, setTyped] = useState<string | null>(null)

  const type = (text: string) => {
    setTyped(text)
    // On the way to "10" stands a "1", which must not throw away nine devices.
    if (Number(text) > value) onChange(Number(text))
  }
  const finish = () => {
    if (typed?.trim()) onChange(Number(typed))
    setTyped(null)
  }

  return (
    <Field label={label}>
      <div className="flex gap-2">
        <Button
          variant="outline"
          size="icon"
          aria-label="Uno menos"
          disabled={value <= 1}
          onClick={() => onChange(value - 1)}
        >
          <Minus aria-hidden />
        </Button>
        <Input
          type="text"
          inputMode="numeric"
          className="text-center tabular-nums phone:max-w-24"
          maxLength={2}
          value={typed ?? value}
          onChange={event => type(event.target.value)}
          onBlur={finish}
        />
        <Button
          variant="outline"
          size="icon"
          aria-label="Uno más"
          disabled={value >= most}
          onClick={() => onChange(value + 1)}
        >
          <Plus aria-hidden />
        </Button>
      </div>
    </Field>
  )
}
