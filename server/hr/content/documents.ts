/*
 * Serves the HR documents: a resource for listing and editing them, and a route that sends the
 * file. The upload goes to private storage, and the record keeps its reference next to the
 * original name, type and size. Documents with activo false are left out of the list, and can't be
 * downloaded, unless the reader may write documents.
 */
import { DOCUMENT_CATEGORIES, documentSize, extensionIn } from '@/hr/model/documents'
import { paginated } from '../../core/lists'
import { invalid, notFound } from '../../core/refusals'
import { resource } from '../../core/resource'
import { get } from '../../core/routes'
import { storePrivate } from '../../core/storage'
import { privateFile } from '../../core/uploads'
import { fileOf, flag, max, oneOf, optional, required } from '../../core/validation'
import { keepingFiles } from '../input'
import { MAY } from '../permissions'
import { mayNow, writingRights } from '../rights'
import { hrDocuments, type StoredDocument } from './records'

/**
 * Built once on loading, from the same keys that the categoria rule accepts, so the options
 * offered and the values allowed can't drift apart.
 */
const categorias = Object.entries(DOCUMENT_CATEGORIES).map(([value, { label }]) => ({ value, label }))

const OFFICE = ['doc', 'docx', 'xls', 'xlsx', 'ppt', 'pptx', 'odt', 'ods', 'csv', 'txt']
const shared = fileOf('pdf', 'jpg', 'jpeg', 'png', 'webp', ...OFFICE)

/**
 * Only an explicit false closes a document; one without the field, like those of the demo, is
 * open.
 */
const isOpen = ({ activo }: StoredDocument) => activo !== false || mayNow(MAY.writeDocuments)

export default [
  resource('rrhh.documentos', {
    records: hrDocuments,
    permission: MAY.writeDocuments,
    permissions: { index: MAY.seeDocuments },
    screens: 'hr/documents/Document',
    search: ['titulo', 'descripcion'],
    filters: ['categoria'],
    sort: 'titulo',
    shape: (rows, options) => paginated(rows.filter(isOpen), options),
    show: document => ({ ...document, tamanio_formateado: documentSize(document.tamanio_archivo) }),
    listProps: () => ({ categorias, ...writingRights(MAY.writeDocuments) }),
    formProps: () => ({ categorias }),
    rules: {
      titulo: [required, max(255)],
      descripcion: [optional, max(2000)],
      categoria: [required, oneOf(...Object.keys(DOCUMENT_CATEGORIES))],
      archivo: [optional, shared, max(10_240)],
      activo: [flag],
    },
    files: { archivo: file => storePrivate(file, 'documentos_rrhh') },
    labels: { titulo: 'título', categoria: 'categoría', descripcion: 'descripción' },
    // The rule leaves archivo optional because an edit may keep the present file; only a new
    // document must bring one, which is checked here. Name, type and size change only when a File
    // was sent, so editing just the title leaves them describing the stored file.
    saving: (values, record, { input }) => {
      const kept = keepingFiles(values, record, 'archivo')
      const { archivo } = input
      if (!record && !values.archivo) throw invalid({ archivo: 'Elige el archivo del documento.' })
      if (!(archivo instanceof File)) return kept
      return {
        ...kept,
        nombre_archivo: archivo.name,
        tipo_archivo: archivo.type,
        tamanio_archivo: archivo.size,
      }
    },
    texts: {
      stored: 'Documento subido exitosamente.',
      updated: 'Documento actualizado exitosamente.',
      destroyed: 'Documento eliminado exitosamente.',
    },
  }),
  get(
    'rrhh.documentos.download',
    { path: '/rrhh/documentos/{documento}/download', permission: MAY.seeDocuments },
    ({ params }) => {
      const document = hrDocuments.findOrFail(params.documento)
      // Checked before counting, so a refused download doesn't raise the number.
      if (!isOpen(document)) throw notFound()
      // A document without a count starts from 0, so its first download stores 1.
      hrDocuments.update(document.id, { descargas: (document.descargas ?? 0) + 1 })
      // The reader gets the title as file name, with the extension taken from the stored file.
      return privateFile(document.archivo, `${document.titulo}.${extensionIn(document.archivo)}`)
    },
  ),
]
