import type { VisitResult } from '@/servicedesk/model/incident'
import { type Device, emptyDevice } from '@/shell/visits/closing/devices'
import { type Handover, nobody } from '@/shell/visits/closing/handover'

export type DeviceRow = Device & {
  /** Counts the serials that didn't come from the row's own field: what was said of the last one is over. */
  edition?: number
}

/** What the technician has entered. Each result keeps its own fields while another one is looked at. */
export type ClosingForm = {
  resultado: VisitResult | null
  equipos: DeviceRow[]
  direccion_retiro: string
  fotos: Record<VisitResult, File[]>
  entrega: Record<'exitoso' | 'sin_exito', Handover>
  motivo: Record<'sin_exito' | 'en_espera', string>
}

export const withSerial = (device: DeviceRow, serie: string): DeviceRow => ({
  ...device,
  edition: (device.edition ?? 0) + 1,
  serie,
  modelo: '',
})

export const emptyClosing = (): ClosingForm => ({
  resultado: null,
  equipos: [emptyDevice()],
  direccion_retiro: '',
  fotos: { exitoso: [], sin_exito: [], en_espera: [] },
  entrega: { exitoso: nobody(), sin_exito: nobody() },
  motivo: { sin_exito: '', en_espera: '' },
})

const isBlank = (text: string) => text.trim() === ''
const INVALID_PHOTOS = 'Error: Algunas fotos no son válidas. Por favor, vuelve a seleccionarlas.'
const areFiles = (photos: unknown[]) => photos.every(photo => photo instanceof File)

/** Named as the server names the field in its own complaints. */
export type Complaint = { field: ClosingField; text: string }
export type ClosingField =
  | 'observaciones_asignacion'
  | 'cantidad_equipos_retirados'
  | 'series_retiradas'
  | 'nombre_entrega'
  | 'contacto_entrega'
  | (typeof PHOTO_FIELDS)[VisitResult]

export const PHOTO_FIELDS = {
  exitoso: 'fotos_retiro',
  sin_exito: 'fotos_sin_exito',
  en_espera: 'fotos_espera',
} as const satisfies Record<VisitResult, string>

type Check = [isWrong: boolean, field: ClosingField, text: string]

/** What keeps the visit from being closed: the first thing alone, in the order of the form. */
export function closingComplaint({
  resultado,
  equipos,
  fotos,
  entrega,
  motivo,
}: ClosingForm): Complaint | undefined {
  const { nombre, contacto } = entrega.exitoso
  const noSerial = 'Debes ingresar el número de serie de todos los equipos'
  const checks: Record<VisitResult, Check[]> = {
    en_espera: [
      [isBlank(motivo.en_espera), 'observaciones_asignacion', 'Por favor ingresa el motivo de la espera'],
    ],
    sin_exito: [
      [
        isBlank(motivo.sin_exito),
        'observaciones_asignacion',
        'Por favor ingresa el motivo del cierre sin éxito',
      ],
      [
        fotos.sin_exito.length === 0,
        'fotos_sin_exito',
        'Debes subir al menos 1 foto para el cierre sin éxito',
      ],
      [!areFiles(fotos.sin_exito), 'fotos_sin_exito', INVALID_PHOTOS],
    ],
    exitoso: [
      [equipos.length < 1, 'cantidad_equipos_retirados', 'Debes indicar al menos 1 equipo retirado'],
      [equipos.some(({ serie }) => isBlank(serie)), 'series_retiradas', noSerial],
      [fotos.exitoso.length === 0, 'fotos_retiro', 'Debes subir al menos 1 foto del retiro'],
      [!areFiles(fotos.exitoso), 'fotos_retiro', INVALID_PHOTOS],
      [isBlank(nombre), 'nombre_entrega', 'Por favor ingresa el nombre de quien entrega'],
      [isBlank(contacto), 'contacto_entrega', 'Por favor ingresa el teléfono o email de quien entrega'],
    ],
  }
  const found = resultado && checks[resultado].find(([isWrong]) => isWrong)
  return found ? { field: found[1], text: found[2] } : undefined
}
