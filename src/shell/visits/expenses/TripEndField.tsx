/*
 * Lets the user set one end of a trip by typing, by picking a suggestion or by reading the
 * device's position. The value belongs to the parent, and each way ends in the same change
 * function, which counts before it reports. That count lets a slow position lookup notice that the
 * field has moved on and drop its result.
 */
import { LocateFixed } from 'lucide-react'
import { useId, useRef, useState } from 'react'
import { readPosition } from '@/lib/device/position'
import { phoneShell } from '@/lib/device/shell'
import { call } from '@/lib/http'
import { AddressField } from '@/shell/places/AddressField'
import type { TripEnd } from '@/shell/visits/expenses/expenseForm'
import { Button } from '@/ui/Button'
import { appToast } from '@/ui/toast'

type TripEndFieldProps = {
  label: string
  /** "de inicio" or "de fin". */
  which: string
  value: TripEnd
  onChange: (end: TripEnd) => void
}

/** One end of a trip: an address from the suggestions, or where the technician stands. */
export function TripEndField({ label, which, value, onChange }: TripEndFieldProps) {
  const id = useId()
  const [isLocating, setIsLocating] = useState(false)
  /** Counts the changes: a position that comes after another one is of no use. */
  const changes = useRef(0)
  // Changes made here must go through this function; calling onChange directly would let an older
  // lookup overwrite newer text.
  const change = (end: TripEnd) => {
    changes.current++
    onChange(end)
  }

  const takePosition = async () => {
    if (!phoneShell() && !('geolocation' in navigator)) {
      appToast.error('Tu navegador no soporta geolocalización')
      return
    }
    // Asking counts as a change too. If this makes it 1 and the user then types a letter, the
    // count is 2 when the address arrives, and the position is dropped without a message.
    const asked = ++changes.current
    setIsLocating(true)
    const answer = await readPosition({ enableHighAccuracy: true, timeout: 10_000, maximumAge: 0 })
    // An answer without a position ends up as two nulls. The test below is against null, since 0
    // is a valid coordinate.
    const { latitude = null, longitude = null } = 'position' in answer ? answer.position : {}
    if (latitude === null || longitude === null) {
      appToast.error('No se pudo obtener la ubicación. Verifica los permisos.')
    } else {
      // This never rejects, so the button is released below even when the address lookup fails.
      const address = await addressAt(latitude, longitude)
      if (asked === changes.current) {
        change({ address, location: { lat: latitude, lng: longitude } })
        appToast.success(`Ubicación ${which} obtenida`)
      }
    }
    setIsLocating(false)
  }

  // The field's name is built by cutting the first three characters off which: "de inicio" gives
  // direccion_inicio. Another form of that text would change the name.
  return (
    <div className="flex flex-col gap-1.5">
      <label htmlFor={id} className="font-medium text-muted-foreground text-sm">
        {label}
      </label>
      <div className="flex gap-2">
        <div className="min-w-0 flex-1">
          <AddressField
            id={id}
            name={`direccion_${which.slice(3)}`}
            value={value.address}
            // Another text is another place, until its own coordinates arrive.
            onChange={(_, address) => change({ address, location: null })}
            onPlaceSelected={({ address, location }) => change({ address, location })}
          />
        </div>
        <Button
          variant="outline"
          size="icon"
          aria-label={`Usar mi ubicación actual: ${label}`}
          disabled={isLocating}
          aria-busy={isLocating}
          onClick={takePosition}
        >
          <LocateFixed aria-hidden className={isLocating ? 'animate-pulse' : undefined} />
        </Button>
      </div>
    </div>
  )
}

/** The figures themselves where nobody knows the address. */
async function addressAt(lat: number, lng: number): Promise<string> {
  const reply = await call<{ direccion?: string | null }>('POST', route('api.geocoding.reverse'), {
    body: { lat, lng },
    timeout: 8000,
  }).catch(() => undefined)
  // An empty address falls back as well. Latitude -33.45 reads "-33.450000"; only this text is
  // rounded, as the caller keeps the full coordinates.
  return reply?.direccion || `${lat.toFixed(6)}, ${lng.toFixed(6)}`
}
