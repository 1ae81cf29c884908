import { useState } from 'react'
import type { DriveFolder } from '@/admin/model/integrations'
import { counted } from '@/lib/format'
import { call, HttpError, serverMessage } from '@/lib/http'
import { useBusy } from '@/shell/forms/useBusy'
import { appToast } from '@/ui/toast'

type Listing = { folders?: DriveFolder[] }

/** The folders below another one, or at the root of the linked account. */
export async function foldersBelow(parent?: string): Promise<DriveFolder[]> {
  const { folders = [] } = await call<Listing>('GET', route('admin.drive.carpetas'), { query: { parent } })
  return folders
}

/** In the server's words, where it had any. */
export const complaintAboutDrive = (error: unknown, failed: string) =>
  error instanceof HttpError
    ? (serverMessage(error.data) ?? failed)
    : `${failed}: no llegó la respuesta del servidor.`

/** What a service's card knows of the linked Drive: whether there is anything in it to choose from. */
export function useCarpetasDrive() {
  const [carpetasDrive, setCarpetasDrive] = useState<DriveFolder[]>([])
  const { busy: loadingCarpetas, run } = useBusy<void>()
  const cargarCarpetasDrive = () =>
    run(async () => {
      try {
        const folders = await foldersBelow()
        setCarpetasDrive(folders)
        if (folders.length)
          appToast.success(counted(folders.length, 'carpeta encontrada', 'carpetas encontradas'))
        else appToast.info('No se encontraron carpetas en Google Drive')
      } catch (error) {
        appToast.error(complaintAboutDrive(error, 'Error al cargar carpetas de Drive'))
      }
    })
  return { carpetasDrive, loadingCarpetas, cargarCarpetasDrive }
}
export type CarpetasDrive = ReturnType<typeof useCarpetasDrive>
