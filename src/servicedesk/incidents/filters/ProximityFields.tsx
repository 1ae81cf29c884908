/*
 * Lets the user set a place, by address or by their own location, and a radius around it.
 * Everything shown comes from the proximity object and every change goes back to it, so the fields
 * hold no state of their own. Sorting by distance and removing the place are offered only once
 * there is a point.
 */
import { LocateFixed } from 'lucide-react'
import type { Proximidad } from '@/servicedesk/incidents/list/useProximidadIncidentes'
import { AddressField } from '@/shell/places/AddressField'
import { Button } from '@/ui/Button'
import { Checkbox } from '@/ui/Checkbox'

/**
 * Kept as text because a select's values are text and `radio` is compared with them.
 */
const RADII = ['1', '2', '5', '10', '20', '50', '100']
const TYPING_PAUSE = 400

/** Near which place to look, and how far around it. */
export function ProximityFields({ proximidad }: { proximidad: Proximidad }) {
  // A radius that isn't in RADII is added at the end, so that the select can show it: '15' gives
  // an eighth option, while '10' gives none because the Set drops the duplicate. The address field
  // has `choice` as its key, so a new choice mounts it afresh and whatever it held inside is gone.
  // While the location is being fetched, the button is disabled and can't start a second request.
  const { point, radio, ordenarDistancia, obteniendoUbicacion } = proximidad
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-3">
      <div className="min-w-0 flex-1 basis-72">
        <AddressField
          key={proximidad.choice}
          name="proximidad_direccion"
          placeholder="Cerca de la dirección..."
          pause={TYPING_PAUSE}
          value={proximidad.direccion}
          onChange={(_, text) => proximidad.setDireccion(text)}
          onPlaceSelected={proximidad.elegirDireccion}
        />
      </div>
      <Button
        variant="outline"
        disabled={obteniendoUbicacion}
        aria-busy={obteniendoUbicacion}
        onClick={proximidad.usarMiUbicacion}
      >
        <LocateFixed aria-hidden />
        {obteniendoUbicacion ? 'Obteniendo...' : 'Mi ubicación'}
      </Button>
      <label className="flex items-center gap-2">
        Radio
        <select
          className="control w-auto"
          value={radio}
          onChange={event => proximidad.elegirRadio(event.target.value)}
        >
          {[...new Set([...RADII, radio])].map(km => (
            <option key={km} value={km}>
              {km} km
            </option>
          ))}
        </select>
      </label>
      {point && (
        <>
          {/* biome-ignore lint/a11y/noLabelWithoutControl: the box is an input */}
          <label className="flex min-h-control items-center gap-2">
            <Checkbox checked={ordenarDistancia} onCheckedChange={proximidad.setOrdenarDistancia} />
            Más cercanos primero
          </label>
          <Button variant="ghost" className="text-primary-ink" onClick={proximidad.limpiarProximidad}>
            Quitar ubicación
          </Button>
        </>
      )}
    </div>
  )
}
