import { NativeSelect } from '@/ui/Field'

/** As the maps service calls them. */
export type TravelMode = 'driving' | 'walking' | 'bicycling' | 'transit'

const TRAVEL_MODES: { value: TravelMode; label: string }[] = [
  { value: 'driving', label: 'En auto' },
  { value: 'walking', label: 'A pie' },
  { value: 'bicycling', label: 'En bicicleta' },
  { value: 'transit', label: 'En transporte público' },
]

type TravelModeSelectProps = { value: TravelMode; onChange: (mode: TravelMode) => void }

/** How somebody goes there, for the way on a `MapFrame`. */
export const TravelModeSelect = ({ value, onChange }: TravelModeSelectProps) => (
  <NativeSelect
    aria-label="Cómo viajas"
    className="w-auto"
    value={value}
    options={TRAVEL_MODES}
    onChange={event => onChange(event.target.value as TravelMode)}
  />
)
