import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import {
  type ClosingForm,
  type DeviceRow,
  emptyClosing,
  PHOTO_FIELDS,
} from '@/servicedesk/closing/closingForm'
import type { VisitResult } from '@/servicedesk/model/incident'
import { emptyDevice } from '@/shell/visits/closing/devices'
import { contactFields, handoverIn, signatureFields } from '@/shell/visits/closing/handover'
import type { Coordinates } from '@/shell/visits/positionWithin'

export type Field = [name: string, value: string | File]
type ChosenForm = ClosingForm & { resultado: VisitResult }

const NAMES: Record<VisitResult, string> = {
  exitoso: 'foto_retiro_',
  sin_exito: 'foto_sin_exito_',
  en_espera: 'foto_espera_',
}

const photoField = (result: VisitResult) => `${PHOTO_FIELDS[result]}[]`

/** The body that closes a visit, with its photos inside. It holds the fields of the chosen result alone. */
export function visitCloseForm(form: ChosenForm, position: Coordinates | undefined, now: number): FormData {
  const body = new FormData()
  const fields = [...openingFields(form.resultado, position), ...FIELDS[form.resultado](form)]
  let photos = 0
  for (const [name, value] of fields) {
    if (typeof value === 'string') body.append(name, value)
    else body.append(name, value, value.name || `${NAMES[form.resultado]}${now}_${photos}.jpg`)
    if (typeof value !== 'string') photos++
  }
  return body
}

/** Where the technician was, if the device knew, and how the visit ended. */
export const openingFields = (result: VisitResult, position: Coordinates | undefined): Field[] => [
  ...Object.entries(position ?? {}).map(([name, value]): Field => [name, String(value)]),
  ['resultado_cierre', result],
]

const FIELDS: Record<VisitResult, (form: ClosingForm) => Field[]> = {
  en_espera: ({ motivo, fotos }) => [
    ['observaciones_asignacion', motivo.en_espera],
    ...photoFields('en_espera', fotos),
  ],
  sin_exito: ({ motivo, fotos, entrega: { sin_exito } }) => [
    ['observaciones_asignacion', motivo.sin_exito],
    ...photoFields('sin_exito', fotos),
    ...(sin_exito.nombre.trim() ? [['nombre_entrega', sin_exito.nombre] as Field] : []),
    ...(sin_exito.contacto.trim() ? contactFields(sin_exito) : []),
    ...signatureFields(sin_exito),
  ],
  exitoso: ({ equipos, direccion_retiro, fotos, entrega: { exitoso } }) => [
    ['cantidad_equipos_retirados', String(equipos.length)],
    ['direccion_retiro', direccion_retiro],
    ['nombre_entrega', exitoso.nombre],
    ...contactFields(exitoso),
    ['observaciones_asignacion', ''],
    ...signatureFields(exitoso),
    ...equipos.flatMap(({ serie, modelo }, index): Field[] => [
      [`series_retiradas[${index}][serie]`, serie],
      [`series_retiradas[${index}][modelo]`, modelo],
    ]),
    ...photoFields('exitoso', fotos),
  ],
}

const photoFields = (result: VisitResult, photos: ClosingForm['fotos']) =>
  photos[result].map((photo): Field => [photoField(result), photo])

type Waiting = Pick<QueuedRequest, 'data'>

const fieldsOf = ({ data }: Waiting) => (Array.isArray(data.__fd) ? (data.__fd as [string, unknown][]) : [])

/** Whether a closing was made where photos are uploaded on the way: only there it can be corrected. */
export const hasUploads = (request: Waiting): boolean =>
  fieldsOf(request).some(([name]) => /_paths\[|\[foto_path\]$|^motivo_cierre/.test(name))

/** Whether it holds its photos itself, which only the form of the incident's page can take up. */
export const hasFiles = (request: Waiting): boolean =>
  fieldsOf(request).some(([, value]) => typeof value !== 'string')

/** The form as it was when this body was made, for a closing that the server refused. */
export function closingFormOf(body: FormData): ClosingForm {
  const form = emptyClosing()
  const text = (name: string) => String(body.get(name) ?? '')
  const resultado = text('resultado_cierre') as VisitResult
  form.resultado = resultado
  form.fotos[resultado] = body.getAll(photoField(resultado)).filter(photo => photo instanceof File)
  if (resultado !== 'exitoso') form.motivo[resultado] = text('observaciones_asignacion')
  if (resultado === 'en_espera') return form

  form.entrega[resultado] = handoverIn(text)
  if (resultado === 'sin_exito') return form

  form.direccion_retiro = text('direccion_retiro')
  form.equipos = devicesIn(text)
  return form
}

export const devicesIn = (text: (name: string) => string): DeviceRow[] =>
  Array.from({ length: Number(text('cantidad_equipos_retirados')) }, (_, index) => ({
    ...emptyDevice(),
    serie: text(`series_retiradas[${index}][serie]`),
    modelo: text(`series_retiradas[${index}][modelo]`),
  }))
