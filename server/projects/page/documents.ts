/*
 * Serves the documents of a project: the list for the project page and the routes to upload, view,
 * download and delete. Each route first has asked() settle access to the tab, with level 'manage'
 * for changes, and the routes for one document then use partOf to find it within that project. The
 * record keeps the storage path for the server's own use, while the browser gets the address of
 * the viewing route.
 */
import { documentKinds, type ShownDocument } from '@/projects/model/documents'
import type { Saved } from '../../core/records'
import { attachment, back } from '../../core/replies'
import { del, get, post } from '../../core/routes'
import { personOf } from '../../core/staff'
import { removePrivate, storePrivate } from '../../core/storage'
import { privateFile } from '../../core/uploads'
import { file, max, oneOf, optional, required, validate } from '../../core/validation'
import { announce, asked, partOf } from '../access'
import { projectDocuments } from '../records'

const ALL = '/proyectos/{proyecto}/documentos'
const ONE = `${ALL}/{documento}`
/**
 * 25 × 1024 = 25,600 kilobytes, that is 25 MB for one upload.
 */
const KILOBYTES = 25 * 1024

/**
 * Reversing puts the latest upload first, which the upload test relies on when it reads entry 0.
 * The uploader's id is taken out of the record and replaced by the person it belongs to.
 */
export const documentsShare = ({ id }: { id: number }) => ({
  documentos: projectDocuments
    .where({ proyecto_id: id })
    .reverse()
    .map(
      ({ subido_por_id, ...document }): Saved<ShownDocument> => ({
        ...document,
        // The address asks who wants to see it.
        archivo_path: document.archivo_path ? `/proyectos/${id}/documentos/${document.id}` : null,
        subido_por: personOf(subido_por_id),
      }),
    ),
  categoriasDocumento: Object.fromEntries(documentKinds.options.map(({ value, label }) => [value, label])),
})

/**
 * Gives the last extension with its dot, '.pdf' for 'a/b.pdf', or an empty string when there is
 * none.
 */
const ending = (path: string) => /\.\w+$/.exec(path)?.[0] ?? ''

export default [
  post('proyectos.store-documento', { path: ALL }, async visit => {
    const { project } = asked(visit, { tab: 'documentos', level: 'manage' })
    const sent = validate(
      {
        archivo: [required, file, max(KILOBYTES)],
        nombre: [optional, max(255)],
        descripcion: [optional, max(1000)],
        categoria: [required, oneOf(...documentKinds.values)],
      },
      { labels: { descripcion: 'descripción', categoria: 'categoría' } },
    )
    // An empty name falls back to the file's own. The file is stored while this argument is being
    // built, so if storing fails no record is created.
    projectDocuments.create({
      proyecto_id: project.id,
      nombre: sent.nombre || sent.archivo.name,
      descripcion: sent.descripcion,
      categoria: sent.categoria,
      tipo_archivo: sent.archivo.type,
      tamano: sent.archivo.size,
      archivo_path: await storePrivate(sent.archivo, 'proyectos'),
      subido_por_id: visit.user.id,
    })
    announce(project.id)
    return back().with({ success: 'Documento subido exitosamente' })
  }),

  get('proyectos.documento', { path: ONE }, visit => {
    const { project } = asked(visit, { tab: 'documentos' })
    const { archivo_path, nombre } = partOf(projectDocuments, project, visit.params.documento)
    return privateFile(archivo_path ?? '', nombre)
  }),

  get('proyectos.descargar-documento', { path: `${ONE}/descargar` }, async visit => {
    const { project } = asked(visit, { tab: 'documentos' })
    const { archivo_path, nombre } = partOf(projectDocuments, project, visit.params.documento)
    const path = archivo_path ?? ''
    const response = await privateFile(path)
    // The stored name may lack an extension: 'Plano del piso 4' over a path ending in '.svg' is
    // sent as 'Plano del piso 4.svg', while 'plano.SVG' stays as it is. A path without an
    // extension leaves the name alone.
    const name = nombre.toLowerCase().endsWith(ending(path)) ? nombre : nombre + ending(path)
    response.headers.set('Content-Disposition', attachment(name))
    return response
  }),

  del('proyectos.destroy-documento', { path: ONE }, visit => {
    const { project } = asked(visit, { tab: 'documentos', level: 'manage' })
    const { id, archivo_path } = partOf(projectDocuments, project, visit.params.documento)
    // The record goes before its file. Should removing the file fail, a stray file is left and not
    // an entry that points to nothing.
    projectDocuments.remove(id)
    if (archivo_path) removePrivate(archivo_path)
    announce(project.id)
    return back().with({ success: 'Documento eliminado exitosamente' })
  }),
]
