/*
 * Shows the pickup address as a controlled field, with a shortcut that copies in the expected
 * address. The shortcut is there only while the field is empty and an expected address is known,
 * so it never replaces typed text. Clearing the field brings it back. Both ways of entering an
 * address end in the same `onChange`, which receives the full text.
 */
import { AddressField } from '@/shell/places/AddressField'
import { Star } from '@/ui/Field'

type PickupAddressProps = {
  value: string
  onChange: (address: string) => void
  /** The merchant's, which takes one press. */
  expected?: string
  required?: boolean
  error?: string
}

/** Where the terminals were handed over. */
export function PickupAddress({ value, onChange, expected, required, error }: PickupAddressProps) {
  return (
    <div className="flex flex-col gap-1.5">
      <label htmlFor="direccion_retiro" className="font-medium text-muted-foreground text-sm">
        Dirección del retiro
        {required && <Star />}
      </label>
      <AddressField
        id="direccion_retiro"
        name="direccion_retiro"
        value={value}
        error={error}
        onChange={(_, address) => onChange(address)}
      />
      {!value && expected && (
        <button
          type="button"
          className="self-start py-1.5 text-primary-ink text-sm hover:underline"
          onClick={() => onChange(expected)}
        >
          Usar la del comercio
        </button>
      )}
    </div>
  )
}
