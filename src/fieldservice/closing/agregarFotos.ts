import { comprimirImagen } from '@/lib/device/comprimirImagen'
import { appToast, toast } from '@/ui/toast'

const counted = (count: number, ...words: string[]) =>
  [count, ...words.map(word => (count > 1 ? `${word}s` : word))].join(' ')

/** Makes picked pictures small, one after the other, and gives back as many as there is `room` for. */
export async function agregarFotos(files: File[], room: number): Promise<File[]> {
  if (files.length === 0) return []
  const progress = toast.loading(`Procesando ${counted(files.length, 'foto')}...`)
  const kept: File[] = []
  try {
    for (const [index, file] of files.entries()) {
      if (!file.type.startsWith('image/')) continue
      toast.loading(`Comprimiendo foto ${index + 1}/${files.length}...`, { id: progress })
      const photo = await comprimirImagen(file).catch(() => undefined)
      if (photo) kept.push(photo)
      else appToast.error(`Error en "${file.name}"`)
    }
  } catch {
    appToast.error('Error procesando fotos')
  }
  toast.dismiss(progress)
  const added = kept.slice(0, room)
  if (added.length > 0) appToast.success(counted(added.length, 'foto', 'agregada'))
  return added
}

/** The same for the one photo of its place; `what` names it while it is made small. */
export async function agregarFoto(file: File | undefined, what: string): Promise<File | undefined> {
  if (!file?.type.startsWith('image/')) return undefined
  const progress = toast.loading(`Comprimiendo ${what}...`)
  const photo = await comprimirImagen(file).catch(() => undefined)
  toast.dismiss(progress)
  if (photo) appToast.success('Foto agregada')
  else appToast.error('Error procesando foto')
  return photo
}

export const agregarFotoEquipo = (file: File | undefined, index: number) =>
  agregarFoto(file, `foto equipo #${index + 1}`)
