/*
 * Uploads, downloads and deletes the documents of a patient's record. The bytes lie in private
 * storage and a row in clinicalFiles describes them, joined by the path in ruta. Uploading stores
 * the bytes before the row, and deleting removes the row before the bytes, so a failure halfway
 * leaves no row without its file. Both then return to the patient's page.
 */
import { disposition, redirect } from '../../core/replies'
import { del, get, post } from '../../core/routes'
import { removePrivate, storePrivate } from '../../core/storage'
import { privateFile } from '../../core/uploads'
import { date, file, fileOf, max, oneOf, optional, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { contacts } from '../records'
import { clinicalFiles, FILE_CATEGORIES } from './records'

const KINDS = ['pdf', 'jpg', 'jpeg', 'png', 'gif', 'doc', 'docx', 'xls', 'xlsx']
/**
 * The limit is in kilobytes: 20 * 1024 = 20480, or 20 MB.
 */
const MOST_KB = 20 * 1024

const toRecord = (contacto: number) => redirect('crm.historia-clinica.show', { contacto })

export default [
  post(
    'crm.historia-clinica.archivos.store',
    { path: '/crm/historia-clinica/{contacto}/archivos', permission: MAY.createPatients },
    async ({ params }) => {
      // An unknown patient ends the request here, before anything is stored.
      const { id: crm_contacto_id } = contacts.findOrFail(params.contacto)
      // The upload is split off because the row keeps its path and size instead; the other fields
      // go in as they are.
      const { archivo, ...sent } = validate(
        {
          archivo: [required, file, fileOf(...KINDS), max(MOST_KB)],
          titulo: [required, max(200)],
          descripcion: [optional, max(2000)],
          categoria: [required, oneOf(...(Object.keys(FILE_CATEGORIES) as (keyof typeof FILE_CATEGORIES)[]))],
          fecha_documento: [optional, date],
          institucion: [optional, max(200)],
        },
        { labels: { titulo: 'título', categoria: 'categoría', fecha_documento: 'fecha' } },
      )
      // Comes after validation, so a refused form leaves no file behind.
      const ruta = await storePrivate(archivo, 'historias-clinicas')
      // The extension is read from the stored path: one ending in '.pdf' gives 'pdf'.
      clinicalFiles.create({
        ...sent,
        crm_contacto_id,
        ruta,
        bytes: archivo.size,
        extension: ruta.split('.').at(-1) ?? '',
      })
      return toRecord(crm_contacto_id).with({ success: 'Archivo subido.' })
    },
  ),

  get(
    'crm.historia-clinica.archivos.download',
    { path: '/crm/historia-clinica/archivos/{archivo}/download', permission: MAY.seePatients },
    async ({ params }) => {
      const { ruta, titulo, extension } = clinicalFiles.findOrFail(params.archivo)
      // The title serves as file name: 'Receta de losartán' downloads as 'Receta de losartán.pdf'.
      const name = `${titulo}.${extension}`
      const response = await privateFile(ruta, name)
      // Set last so that it decides: as an attachment the document is saved, not opened in the
      // browser.
      response.headers.set('Content-Disposition', disposition('attachment', name))
      return response
    },
  ),

  del(
    'crm.historia-clinica.archivos.destroy',
    { path: '/crm/historia-clinica/archivos/{archivo}', permission: MAY.removePatients },
    ({ params }) => {
      // Path and patient are read first, as both are needed once the row is gone.
      const { id, crm_contacto_id, ruta } = clinicalFiles.findOrFail(params.archivo)
      clinicalFiles.remove(id)
      removePrivate(ruta)
      return toRecord(crm_contacto_id).with({ success: 'Archivo eliminado.' })
    },
  ),
]
