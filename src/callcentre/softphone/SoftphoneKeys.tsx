/*
 * Draws the telephone keys and reports the pressed character, without state, so that dialling and
 * tones during a call can share it.
 */
import { Button } from '@/ui/Button'

/**
 * The grid fills rows of three in this order, so moving an entry moves its key.
 */
const KEYS = ['1', '2', '3', '4', '5', '6', '7', '8', '9', '*', '0', '#']

type SoftphoneKeysProps = { onPress: (key: string) => void; disabled?: boolean }

export function SoftphoneKeys({ onPress, disabled }: SoftphoneKeysProps) {
  return (
    <div className="grid grid-cols-3 gap-1.5">
      {KEYS.map(key => (
        <Button
          key={key}
          variant="secondary"
          disabled={disabled}
          onClick={() => onPress(key)}
          className="h-10 font-normal text-lg tabular-nums"
        >
          {key}
        </Button>
      ))}
    </div>
  )
}
