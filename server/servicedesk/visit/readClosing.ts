/*
 * Turns the submitted form of a finished visit into a `Closing`, or ends the request with
 * complaints keyed by form field. `readClosing` settles the result first, because the name of the
 * photo field depends on it, then reads the remaining fields into one object. Two checks go over
 * that object, one for what is missing and one for the photos, and their findings are thrown
 * together. `uploadedPaths` later lists the paths of a closing in one row. Nothing is stored or
 * claimed here.
 */
import { failureReasons } from '@/servicedesk/model/fieldTask'
import type { VisitResult } from '@/servicedesk/model/incident'
import type { Fields } from '../../core/fields'
import { type FieldErrors, invalid } from '../../core/refusals'
import type { StaffUser } from '../../core/staff'
import { strangePhotos } from './photos'

/**
 * Multiplied by 1024 before the comparison, so a file of exactly 4,194,304 bytes still passes. The
 * uploads made ahead of the closing have their own limit in `photos.ts`.
 */
const MAX_PHOTO_KB = 4096

/**
 * `foto_path` has three states: absent when the form sent none for the device, empty when it was
 * sent without a photo, and otherwise the path of an upload. The checks below depend on the
 * difference between absent and empty.
 */
export type ClosedDevice = {
  serie: string
  modelo: string
  /** Of its own photo, where the form asks for one. */
  foto_path?: string
}

export type Closing = {
  result: VisitResult
  notes: string
  photos: File[]
  /** Photos that were uploaded before the visit was closed. */
  paths: string[]
  devices: ClosedDevice[]
  pickupAddress: string
  receiver: { nombre: string | null; contacto: string | null; tipo: string | null }
  signatures: { entrega: string; tecnico: string }
}

/**
 * Its keys are also the list of results that `readClosing` accepts. Paths of earlier uploads come
 * under the same name with `_paths` added, such as `fotos_retiro_paths`.
 */
const PHOTO_FIELDS: Record<VisitResult, string> = {
  exitoso: 'fotos_retiro',
  sin_exito: 'fotos_sin_exito',
  en_espera: 'fotos_espera',
}

/**
 * A value of another type counts as empty, and so does one of blanks alone, which is how a serial
 * of one space ends up reported as missing.
 */
const text = (value: unknown) => (typeof value === 'string' ? value.trim() : '')
const rows = (value: unknown) => (Array.isArray(value) ? value : [])

type Options = {
  /** Providers close their tickets without photos, too. */
  needsPhotos?: boolean
}

/** How a visit ended, as its technician wrote it. Ends the request when something is missing. */
export function readClosing(user: StaffUser, input: Fields, { needsPhotos = true }: Options = {}): Closing {
  const result = text(input.resultado_cierre) as VisitResult
  // The cast above proves nothing; this check does. `Object.hasOwn` also turns away inherited
  // names such as `toString`.
  if (!Object.hasOwn(PHOTO_FIELDS, result))
    throw invalid({ resultado_cierre: 'Indica cómo terminó la visita.' })
  const field = PHOTO_FIELDS[result]
  const reason = text(input.motivo_cierre_sin_exito)
  // Reason and remark are joined as "reason: remark"; when one is empty, the other stands without
  // the colon.
  const closing: Closing = {
    result,
    notes: [reason && failureReasons.label(reason), text(input.observaciones_asignacion)]
      .filter(Boolean)
      .join(': '),
    photos: rows(input[field]).filter(file => file instanceof File),
    paths: rows(input[`${field}_paths`]).map(String),
    devices: rows(input.series_retiradas).map((row: Fields) => ({
      serie: text(row.serie),
      modelo: text(row.modelo),
      ...(row.foto_path !== undefined && { foto_path: text(row.foto_path) }),
    })),
    pickupAddress: text(input.direccion_retiro),
    receiver: {
      nombre: text(input.nombre_entrega) || null,
      contacto: text(input.contacto_entrega) || null,
      tipo: text(input.tipo_contacto) || null,
    },
    signatures: { entrega: text(input.firma_entrega), tecnico: text(input.firma_tecnico) },
  }
  // Both checks run before anything is thrown, so the technician gets their complaints in one
  // answer.
  const errors = { ...complaints(closing, field, needsPhotos), ...photoComplaints(user, closing, field) }
  if (Object.keys(errors).length) throw invalid(errors)
  return closing
}

function complaints(
  { result, notes, photos, paths, devices, receiver }: Closing,
  field: string,
  needsPhotos: boolean,
): FieldErrors {
  const errors: FieldErrors = {}
  const hasPhotos = !needsPhotos || photos.length > 0 || paths.length > 0
  // A visit without success needs a note, and `sin_exito` also a photo unless `needsPhotos` is
  // off. A wait gets by without one.
  if (result !== 'exitoso') {
    if (!notes) errors.observaciones_asignacion = 'Indica el motivo.'
    if (result === 'sin_exito' && !hasPhotos) errors[field] = 'Falta una foto del lugar.'
    return errors
  }
  // One photo of the visit is enough, or else one for each device. `every` is true for an empty
  // list, so a form without devices is told about the missing serial and not about a photo.
  if (!hasPhotos && !devices.every(({ foto_path }) => foto_path)) errors[field] = 'Falta una foto del retiro.'
  if (!devices.length || devices.some(({ serie }) => !serie)) {
    errors.series_retiradas = 'Falta el número de serie de un equipo.'
  }
  for (const [index, { foto_path }] of devices.entries()) {
    if (foto_path === '') errors[`series_retiradas.${index}.foto_path`] = 'Falta la foto de este equipo.'
  }
  if (!receiver.nombre) errors.nombre_entrega = 'Indica quién entrega.'
  if (!receiver.contacto) errors.contacto_entrega = 'Indica el teléfono o correo de quien entrega.'
  return errors
}

/**
 * Stops at the first kind of problem: a wrong type hides a wrong size, and either hides unknown
 * paths.
 */
function photoComplaints(user: StaffUser, { photos, paths, devices }: Closing, field: string): FieldErrors {
  if (photos.some(photo => !photo.type.startsWith('image/'))) return { [field]: 'Solo se admiten imágenes.' }
  if (photos.some(photo => photo.size > MAX_PHOTO_KB * 1024)) {
    return { [field]: `Cada foto admite como máximo ${MAX_PHOTO_KB} kilobytes.` }
  }
  return strangePhotos(user, [
    ...paths.map((path, index) => ({ field: `${field}_paths.${index}`, path })),
    ...devices.flatMap(({ foto_path }, index) =>
      foto_path ? [{ field: `series_retiradas.${index}.foto_path`, path: foto_path }] : [],
    ),
  ])
}

/** The photos that were uploaded before, those of the devices first. */
export const uploadedPaths = ({ devices, paths }: Closing): string[] => [
  ...devices.flatMap(({ foto_path }) => foto_path || []),
  ...paths,
]
