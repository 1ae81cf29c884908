const TYPES = ['image/jpeg', 'image/png', 'image/gif', 'image/webp']
const EXTENSIONS = ['jpg', 'jpeg', 'png', 'gif', 'webp']
const MEGABYTE = 1_048_576

type Complaint = { title: string; description: string }

/** Why a chosen file can't become the profile's photo, if it can't. */
export function complaintAbout({ name, type, size }: File): Complaint | undefined {
  const extension = name.split('.').at(-1)?.toLowerCase() ?? ''
  if (!TYPES.includes(type) && !EXTENSIONS.includes(extension)) {
    return { title: 'Formato no válido', description: 'Solo se permiten imágenes: JPG, PNG, GIF, WEBP' }
  }
  if (size > 10 * MEGABYTE) {
    const weight = (size / MEGABYTE).toFixed(2)
    return {
      title: 'Archivo muy pesado',
      description: `El archivo pesa ${weight}MB. El máximo permitido es 10MB`,
    }
  }
}
