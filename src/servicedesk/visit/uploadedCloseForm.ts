import { storageUrl } from '@/lib/storageUrl'
import type { Upload } from '@/offline/queue/queuedRequest'
import { PHOTO_FIELDS } from '@/servicedesk/closing/closingForm'
import { devicesIn, type Field, openingFields } from '@/servicedesk/closing/visitCloseForm'
import type { VisitResult } from '@/servicedesk/model/incident'
import {
  emptyUploadedClosing,
  isSafe,
  photosIn,
  type UploadedClosing,
} from '@/servicedesk/visit/uploadedClosing'
import { newPhotoKey, type UploadedPhotoEntry } from '@/shell/files/shelf/photoShelf'
import { contactFields, handoverIn, signatureFields } from '@/shell/visits/closing/handover'
import type { Coordinates } from '@/shell/visits/positionWithin'

type Photos = readonly UploadedPhotoEntry[]

export function bodyOf(fields: Field[]): FormData {
  const body = new FormData()
  for (const [name, value] of fields) body.append(name, value)
  return body
}

const pathsName = (result: VisitResult) => `${PHOTO_FIELDS[result]}_paths`

/** The path of a photo, or in its place the photo itself: `uploadsIn` has it sent first. */
const pathOf = (photo: UploadedPhotoEntry) => (isSafe(photo) ? (photo.path ?? photo.file) : undefined)

/** Those that the server has or will get, in their order. */
export const photoPathFields = (result: VisitResult, photos: Photos): Field[] =>
  photosIn(photos, result)
    .flatMap(photo => pathOf(photo) ?? [])
    .map((path, index) => [`${pathsName(result)}[${index}]`, path])

/** The photos of a body that have to go up before it: `to` says where each of them goes. */
export const uploadsIn = (
  body: FormData,
  photos: Photos,
  to: (photo: UploadedPhotoEntry) => Pick<Upload, 'url' | 'also'>,
): Upload[] =>
  [...body].flatMap(([field, value]) => {
    const photo = photos.find(({ file }) => file === value)
    // Not the photo's own key: its page may still be sending it, and has the server delete what comes too late.
    return photo ? [{ field, as: 'foto', key: `${photo.key}_cierre`, ...to(photo) }] : []
  })

/** The body that closes a visit whose photos are on the server already. */
export function uploadedCloseForm(
  form: UploadedClosing & { resultado: VisitResult },
  photos: Photos,
  position: Coordinates | undefined,
  { isTask = false } = {},
): FormData {
  const { resultado, motivo, entrega } = form
  const fields: Record<VisitResult, () => Field[]> = {
    en_espera: () => [['observaciones_asignacion', motivo.en_espera]],
    sin_exito: () => [
      ['motivo_cierre_sin_exito', form.motivo_cierre_sin_exito],
      ...(motivo.sin_exito.trim() ? [['observaciones_asignacion', motivo.sin_exito] as Field] : []),
      ...photoPathFields('sin_exito', photos),
      ...(entrega.sin_exito.nombre.trim() ? [['nombre_entrega', entrega.sin_exito.nombre] as Field] : []),
      ...(entrega.sin_exito.contacto.trim() ? contactFields(entrega.sin_exito) : []),
      ...signatureFields(entrega.sin_exito),
    ],
    exitoso: () => [
      ['cantidad_equipos_retirados', String(form.equipos.length)],
      ['direccion_retiro', form.direccion_retiro],
      ['nombre_entrega', entrega.exitoso.nombre],
      ...contactFields(entrega.exitoso),
      ...(isTask ? [] : [['observaciones_asignacion', ''] as Field]),
      ...signatureFields(entrega.exitoso),
      ...form.equipos.flatMap(({ key, serie, modelo }, index): Field[] => [
        [`series_retiradas[${index}][serie]`, serie],
        [`series_retiradas[${index}][modelo]`, modelo],
        [
          `series_retiradas[${index}][foto_path]`,
          photosIn(photos, key)
            .flatMap(photo => pathOf(photo) ?? [])
            .at(-1) ?? '',
        ],
      ]),
    ],
  }
  return bodyOf([
    ...openingFields(resultado, position),
    ...fields[resultado](),
    ...(resultado === 'sin_exito' ? [] : photoPathFields(resultado, photos)),
  ])
}

/** The form and its photos as they were when this body was made, for a closing that the server refused. */
export function uploadedClosingOf(body: FormData): { form: UploadedClosing; photos: UploadedPhotoEntry[] } {
  const text = (name: string) => String(body.get(name) ?? '')
  const resultado = text('resultado_cierre') as VisitResult
  const form: UploadedClosing = { ...emptyUploadedClosing(), resultado }
  const paths = [...body].flatMap(([name, path]) =>
    name.startsWith(`${pathsName(resultado)}[`) ? [photoAt(resultado, path)] : [],
  )
  if (resultado !== 'exitoso') form.motivo[resultado] = text('observaciones_asignacion')
  if (resultado === 'en_espera') return { form, photos: paths }

  form.entrega[resultado] = handoverIn(text)
  form.motivo_cierre_sin_exito = text('motivo_cierre_sin_exito')
  if (resultado === 'sin_exito') return { form, photos: paths }

  form.direccion_retiro = text('direccion_retiro')
  form.equipos = devicesIn(text)
  const ofDevices = form.equipos.flatMap(({ key }, index) => {
    const path = body.get(`series_retiradas[${index}][foto_path]`)
    return path ? [photoAt(key, path)] : []
  })
  return { form, photos: [...ofDevices, ...paths] }
}

const photoAt = (place: string, photo: string | File): UploadedPhotoEntry =>
  typeof photo === 'string'
    ? { key: photo, place, name: 'Foto', state: 'uploaded', path: photo, url: storageUrl(photo) }
    : { key: newPhotoKey(), place, name: photo.name, state: 'waiting', file: photo }
