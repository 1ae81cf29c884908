import type { Visit } from '../../core/context'
import { collection, type Stored } from '../../core/records'
import { type FieldErrors, notFound, refused } from '../../core/refusals'
import { post } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { removePrivate, storePrivate } from '../../core/storage'
import { file, image, max, oneOf, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { providerTickets } from '../tickets/records'
import { visitor } from './formerHands'
import { outlivesAccount } from './lastVisits'

/** A photo that was uploaded while its visit went on, until the closing takes it. */
type UploadedPhoto = Stored & { path: string; usuario_id: number; tipo: string }

const uploadedPhotos = collection<UploadedPhoto>('qpl_fotos_subidas')

const MAX_KB = 4096

async function keep(photo: File, tipo: string, user: StaffUser) {
  const path = await storePrivate(photo, 'visitas')
  uploadedPhotos.create({ path, tipo, usuario_id: user.id })
  return { path, url: `/storage/${path}` }
}

const uploadOf = (user: StaffUser, path: string) => uploadedPhotos.first({ path, usuario_id: user.id })

export const isOwnUpload = (user: StaffUser, path: string) => uploadOf(user, path) !== undefined

/** Says at which fields a path stands that this user didn't upload, or that belongs to a visit already. */
export function strangePhotos(user: StaffUser, photos: { field: string; path: string }[]): FieldErrors {
  const strange = photos.filter(({ path }) => !uploadOf(user, path))
  const text = 'Esta foto ya no está en el servidor. Quítala y vuelve a subirla.'
  return Object.fromEntries(strange.map(({ field }) => [field, text]))
}

/** From now on they belong to a visit, and nobody can delete them here. */
export function claimPhotos(user: StaffUser, paths: string[]): void {
  for (const path of paths) {
    const upload = uploadOf(user, path)
    if (upload) uploadedPhotos.remove(upload.id)
  }
}

function uploadOfVisit({ user }: Visit) {
  const { tipo } = validate({ tipo: [required, oneOf('serie', 'retiro', 'sin_exito', 'espera')] })
  // What explains a wait may be a document, too.
  const { foto } = validate({ foto: [required, tipo === 'espera' ? file : image, max(MAX_KB)] })
  return keep(foto, tipo, user)
}

export default [
  outlivesAccount(post('qpl.mi-panel.upload-foto-cierre', { permission: MAY.work }, uploadOfVisit)),

  outlivesAccount(
    post('qpl.mi-panel.upload-foto-retiro', { path: '{id}', permission: MAY.work }, ({ user, params }) => {
      if (providerTickets.findOrFail(params.id).tecnico_id !== user.id) {
        throw refused('El ticket está asignado a otro técnico.')
      }
      return keep(validate({ foto: [required, image, max(MAX_KB)] }).foto, 'retiro', user)
    }),
    providerTickets.name,
  ),

  post('qpl.mi-panel.delete-foto-retiro', { permission: MAY.work, guard: visitor }, ({ user, input }) => {
    const upload = uploadOf(user, String(input.path))
    if (!upload) throw notFound()
    uploadedPhotos.remove(upload.id)
    removePrivate(upload.path)
    return { success: true }
  }),
]
