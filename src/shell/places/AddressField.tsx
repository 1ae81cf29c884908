/*
 * Fetches the searching address field through a dynamic import and hands onDemand a read-only
 * input as the alternative, which takes the same props and shows the same name, value and icon.
 * The props type is a type-only import, so it pulls no code from the heavier module in here.
 */
import { MapPin } from 'lucide-react'
import type { AddressFieldProps } from '@/shell/places/AddressSearchField'
import { useFieldTie } from '@/ui/fieldTie'
import { onDemand } from '@/ui/onDemand'

/** An address with suggestions while it is typed. */
export const AddressField = onDemand<AddressFieldProps>(
  () => import('@/shell/places/AddressSearchField').then(file => file.AddressSearchField),
  props => <PlainField {...props} />,
)

/** The same field before it can suggest anything. */
function PlainField({ id, name, value, placeholder = 'Ingrese dirección...' }: AddressFieldProps) {
  // The input is controlled but has no change handler, so readOnly keeps it from taking text that
  // nobody would hear of.
  return (
    <div className="relative w-full">
      <MapPin
        className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
        aria-hidden
      />
      <input
        {...useFieldTie()}
        id={id}
        name={name}
        value={value}
        placeholder={placeholder}
        readOnly
        className="control px-8"
      />
    </div>
  )
}
