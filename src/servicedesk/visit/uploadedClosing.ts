/*
 * Describes what is entered to close a visit whose photos upload separately, and finds what is
 * still wanting. Photos form one flat list beside the form, tied to it by `place`, which is either
 * a visit result or the key of a device. `closerComplaint` brings form and photos together, runs
 * the checks of the chosen result and answers in the words that its caller passes in.
 */
import { type ClosingForm, emptyClosing } from '@/servicedesk/closing/closingForm'
import type { VisitResult } from '@/servicedesk/model/incident'
import type { UploadedPhotoEntry } from '@/shell/files/shelf/photoShelf'
import { digitsOf, type Handover } from '@/shell/visits/closing/handover'

/** What the technician enters where photos are uploaded on the way. They stand apart, each under its place. */
export type UploadedClosing = Omit<ClosingForm, 'fotos'> & {
  /** An id of `failureReasons`; `motivo.sin_exito` holds the remarks. */
  motivo_cierre_sin_exito: string
}

/**
 * `fotos` is taken out so that photos have one home, the separate list.
 */
export function emptyUploadedClosing(): UploadedClosing {
  const { fotos: _, ...form } = emptyClosing()
  return { ...form, motivo_cierre_sin_exito: '' }
}

/**
 * A device row joined with its photo, as the checks need it. File and path are both null while the
 * device has no photo.
 */
export type RetiredDeviceEntry = {
  serie: string
  modelo: string
  foto: File | null
  fotoPath: string | null
  fotoUploading: boolean
}

type Photos = readonly UploadedPhotoEntry[]

/**
 * Keeps the list's order, on which `at(-1)` relies to get the last photo of a place.
 */
export const photosIn = (photos: Photos, place: string) => photos.filter(photo => photo.place === place)

/** It is on the server, or on this device, which sends it with the closing. */
export const isSafe = ({ path, isHeld, file }: UploadedPhotoEntry) => Boolean(path || (isHeld && file))

/** Each device with its own photo. */
const retiredDevices = ({ equipos }: Pick<ClosingForm, 'equipos'>, photos: Photos) =>
  equipos.map(({ key, serie, modelo }): RetiredDeviceEntry => {
    // When a device has several photos, the last one counts. Without a path, and not held here
    // with its file, it passes for uploading unless its state is `failed`; a failed one is left to
    // the check that asks for a photo.
    const photo = photosIn(photos, key).at(-1)
    return {
      serie,
      modelo,
      foto: photo?.file ?? null,
      fotoPath: photo?.path ?? null,
      fotoUploading: photo !== undefined && !isSafe(photo) && photo.state !== 'failed',
    }
  })

export { formatearTelefono as formatearTelefonoEntrega } from '@/shell/visits/closing/handover'

export const INCOMPLETE_PHONE = 'El teléfono debe tener 11 dígitos (56 9 XXXX XXXX)'

function contactComplaint({ contacto, tipo }: Handover): string | undefined {
  if (tipo === 'telefono') return digitsOf(contacto).length === 11 ? undefined : INCOMPLETE_PHONE
  return /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(contacto) ? undefined : 'Por favor ingresa un email válido'
}

/** What each page says of a field, in the order of the form. */
export type CloserWords = {
  waitingReason: string
  failureReason: string
  devicePhotoOnItsWay: string
  devicePhoto: string
  address: string
  name: string
  contact: string
  /** Whether the contact has to be a whole phone number or mail address. */
  checksContact: boolean
  receiverSignature: string
  technicianSignature: string
}

export const INCIDENT_WORDS: CloserWords = {
  waitingReason: 'Por favor ingresa el motivo de la espera',
  failureReason: 'Por favor selecciona el motivo del cierre sin éxito',
  devicePhotoOnItsWay: 'Aún hay fotos de equipos subiendo. Espera a que terminen.',
  devicePhoto: 'Debes subir una foto de cada equipo (puedes usar la del escaneo IA)',
  address: 'Por favor ingresa la dirección del retiro',
  name: 'Por favor ingresa el nombre completo de quien entrega',
  contact: 'Por favor ingresa el teléfono o email de quien entrega',
  checksContact: true,
  receiverSignature: 'Por favor dibuja o carga la firma de quien entrega',
  technicianSignature: 'Por favor dibuja o carga la firma del técnico',
}

/**
 * On a task, a photo still on its way and a missing one are told in the same words.
 */
const DEVICE_PHOTO = 'Debes subir una foto de cada equipo'

export const TASK_WORDS: CloserWords = {
  waitingReason: 'Ingresa el motivo de la espera',
  failureReason: 'Selecciona el motivo del cierre sin éxito',
  devicePhotoOnItsWay: DEVICE_PHOTO,
  devicePhoto: DEVICE_PHOTO,
  address: 'Ingresa la dirección del retiro',
  name: 'Ingresa el nombre de quien entrega',
  contact: 'Ingresa el contacto de quien entrega',
  checksContact: false,
  receiverSignature: 'Dibuja la firma de quien entrega',
  technicianSignature: 'Dibuja la firma del técnico',
}

type Complaint = { field: string; text: string }
/**
 * True in the first place means that the check has failed.
 */
type Check = [isWrong: boolean, field: string, text: string]

const isBlank = (text: string) => text.trim() === ''

/** What keeps the visit from being closed: the first thing alone. */
export function closerComplaint(
  form: UploadedClosing,
  photos: Photos,
  words: CloserWords,
): Complaint | undefined {
  const { resultado, motivo, entrega, direccion_retiro } = form
  // Without a result there are no checks to choose from, so undefined here does not say that the
  // visit is ready to be closed.
  if (!resultado) return undefined
  const devices = retiredDevices(form, photos)
  const receiver = entrega.exitoso
  const badContact = words.checksContact ? contactComplaint(receiver) : undefined
  // An empty list passes, so a result that requires photos needs a check of its own. A failed
  // photo holds the closing up too, unless the device keeps it to send along.
  const onTheirWay = (result: VisitResult, field: string): Check => [
    !photosIn(photos, result).every(isSafe),
    field,
    'Aún hay fotos sin subir. Espera a que terminen.',
  ]
  // The order decides which message is seen. A device photo still uploading would also fail the
  // check for a missing one, so its own text has to come first; likewise a blank contact is
  // reported before a malformed one. With no devices, the `some` and `every` checks over them
  // pass, which leaves that case to the count at the top.
  const checks: Record<VisitResult, Check[]> = {
    en_espera: [
      [isBlank(motivo.en_espera), 'observaciones_asignacion', words.waitingReason],
      onTheirWay('en_espera', 'fotos_espera'),
    ],
    sin_exito: [
      [isBlank(form.motivo_cierre_sin_exito), 'motivo_cierre_sin_exito', words.failureReason],
      [
        photosIn(photos, 'sin_exito').length === 0,
        'fotos_sin_exito',
        'Debes subir al menos 1 foto para el cierre sin éxito',
      ],
      onTheirWay('sin_exito', 'fotos_sin_exito'),
    ],
    exitoso: [
      [devices.length < 1, 'cantidad_equipos_retirados', 'Debes indicar al menos 1 equipo retirado'],
      [
        devices.some(({ serie }) => isBlank(serie)),
        'series_retiradas',
        'Debes ingresar el número de serie de todos los equipos',
      ],
      [devices.some(({ fotoUploading }) => fotoUploading), 'fotos_equipos', words.devicePhotoOnItsWay],
      [
        !form.equipos.every(({ key }) => photosIn(photos, key).some(isSafe)),
        'fotos_equipos',
        words.devicePhoto,
      ],
      onTheirWay('exitoso', 'fotos_retiro'),
      [isBlank(direccion_retiro), 'direccion_retiro', words.address],
      [isBlank(receiver.nombre), 'nombre_entrega', words.name],
      [isBlank(receiver.contacto), 'contacto_entrega', words.contact],
      [badContact !== undefined, 'contacto_entrega', badContact ?? ''],
      [!receiver.firma_entrega, 'firma_entrega', words.receiverSignature],
      [!receiver.firma_tecnico, 'firma_tecnico', words.technicianSignature],
    ],
  }
  // With a blank address and no signatures, for instance, the address alone is reported; the
  // signatures follow once it is filled in.
  const found = checks[resultado].find(([isWrong]) => isWrong)
  return found && { field: found[1], text: found[2] }
}
