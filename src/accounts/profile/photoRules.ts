/*
 * Judges a photo by its format first and then by its size, so a file that fails both hears only of
 * the format.
 */
import { isAccepted } from '@/lib/files'

const KINDS = 'image/jpeg,image/png,image/gif,image/webp,.jpg,.jpeg,.png,.gif,.webp'
const MEGABYTE = 1_048_576

type Complaint = { title: string; description: string }

/** Why a chosen file can't become the profile's photo, if it can't. */
export function complaintAbout(file: File): Complaint | undefined {
  if (!isAccepted(file, KINDS)) {
    return { title: 'Formato no válido', description: 'Solo se permiten imágenes: JPG, PNG, GIF, WEBP' }
  }
  // Exactly 10 MB, or 10,485,760 bytes, still passes.
  if (file.size > 10 * MEGABYTE) {
    const weight = (file.size / MEGABYTE).toFixed(2)
    return {
      title: 'Archivo muy pesado',
      description: `El archivo pesa ${weight}MB. El máximo permitido es 10MB`,
    }
  }
}
