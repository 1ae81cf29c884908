import { type Coordinates, positionWithin } from '@/shell/visits/positionWithin'
import { appToast } from '@/ui/toast'

/** A rough position will do; without one the visit goes on, and its technician knows. */
export async function ticketPosition(): Promise<Coordinates | undefined> {
  const position = await positionWithin(5000, { enableHighAccuracy: false, maximumAge: 30_000 })
  if (!position) appToast.warning('No se pudo obtener tu ubicación, pero puedes continuar')
  return position
}
