/*
 * Serves the digitised documents: listing, upload, viewing, editing, removal and correction of the
 * text. The text is extracted once, during the upload, while the reading state moves from
 * 'pendiente' through 'procesando' to 'completado' or 'error' by two timed jobs, begin and end.
 * Until that state is reached the search ignores the text. A correction is kept beside the
 * extracted text and wins wherever text is shown. Changes to a document pass through mayChange(),
 * and most of them end with a broadcast to the tenant.
 */
import { broadcast } from '../../core/broadcast'
import { nowIso } from '../../core/clock'
import { currentTenant } from '../../core/context'
import { due } from '../../core/due'
import { filtered, linked, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { forbidden, refused } from '../../core/refusals'
import { back, backToList, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { permissionsOf, personOf, type StaffUser } from '../../core/staff'
import { removePrivate, storePrivate } from '../../core/storage'
import { privateFile } from '../../core/uploads'
import { fileOf, max, optional, required, validate } from '../../core/validation'
import { wordText } from '../../core/word'
import { readWorkbook } from '../../core/workbooks'
import { MAY } from '../permissions'
import { documents, type StoredDocument } from '../records'

const may = { permission: MAY.seeDocuments }
/**
 * Options for the routes of a single document; rest is appended to the path, so '/leer' gives
 * /digitalizacion/{documento}/leer.
 */
const one = (rest = '') => ({
  permission: [MAY.seeDocuments, MAY.keepDocuments],
  path: `/digitalizacion/{documento}${rest}`,
})

/**
 * A document without an uploader matches no user, so only holders of keepDocuments can change it.
 */
const mayChange = (user: StaffUser, { usuario_id }: StoredDocument) =>
  usuario_id === user.id || permissionsOf(user).includes(MAY.keepDocuments)

/**
 * Looks the document up before asking about ownership, and returns it so that callers need no
 * second lookup.
 */
function ownOrKept(user: StaffUser, id: string | undefined) {
  const document = documents.findOrFail(id)
  if (!mayChange(user, document)) throw refused('Solo quien subió el documento puede cambiarlo.')
  return document
}

/**
 * The keys are also the endings that an upload accepts, so adding one here opens the upload to it.
 * The value 'imagen' decides later on the viewer with zones.
 */
const KINDS: Record<string, string> = {
  jpg: 'imagen',
  jpeg: 'imagen',
  png: 'imagen',
  gif: 'imagen',
  webp: 'imagen',
  pdf: 'pdf',
  doc: 'word',
  docx: 'word',
  xls: 'excel',
  xlsx: 'excel',
}
/**
 * 'Foto.PNG' gives 'png'; a name without a dot comes back whole, in lower case.
 */
const endingOf = (name: string) => name.split('.').at(-1)!.toLowerCase()

/**
 * Drops the storage path and both texts, and puts a person in place of the user id. Routes whose
 * page needs the text add it themselves.
 */
const shown = ({ usuario_id, path: _, texto, texto_corregido, ...document }: Saved<StoredDocument>) => ({
  ...document,
  usuario: personOf(usuario_id),
})

/**
 * The payload is empty: listeners learn that something changed, not what.
 */
const tellChange = () => broadcast(`empresa.${currentTenant()}`, '.DocumentoDigitalizadoEvent', {})

/**
 * Counts from nowIso(), so the jobs follow the same clock as the rest of the server.
 */
const inMs = (milliseconds: number) => new Date(Date.parse(nowIso()) + milliseconds).toISOString()

/**
 * The document may have been removed while the job was waiting; then nothing is updated and end is
 * never scheduled. Naming end before its declaration works because this body runs only after the
 * module has loaded.
 */
const begin = due<{ id: number }>('documento.leer', ({ id }) => {
  if (!documents.find(id)) return
  documents.update(id, { estado_ocr: 'procesando' })
  end.at(inMs(3000), { id })
  tellChange()
})
/**
 * The result depends on the name the document has at this moment: one containing 'ilegible', in
 * upper or lower case, ends in 'error'. The text itself is not touched.
 */
const end = due<{ id: number }>('documento.leido', ({ id }) => {
  const document = documents.find(id)
  if (!document) return
  const isUnreadable = document.nombre.toLowerCase().includes('ilegible')
  documents.update(id, { estado_ocr: isUnreadable ? 'error' : 'completado' })
  tellChange()
})

/** What the file says, as far as that can be read without looking at pictures; otherwise what is known about it. */
async function textOf(file: File, known: string[]): Promise<string> {
  try {
    const ending = endingOf(file.name)
    // The await matters: returning the bare promise would let its failure slip past the catch
    // below.
    if (ending === 'docx') return await wordText(new Uint8Array(await file.arrayBuffer()))
    if (ending === 'xlsx' || ending === 'xls') {
      const { columns, rows } = await readWorkbook(file)
      // The header becomes the first line and each row another, with cells joined by spaces:
      // columns Ruta and Km with a row Norte, 12 give 'Ruta Km' and then 'Norte 12'.
      return [columns, ...rows.map(({ cells }) => Object.values(cells))].map(row => row.join(' ')).join('\n')
    }
  } catch {
    // A damaged or huge file is kept all the same: its people can still open it.
  }
  // Reached by pictures, PDF and old Word files as well as after a failure; empty entries are
  // dropped so no blank lines appear.
  return known.filter(Boolean).join('\n')
}

/**
 * Trims, drops blanks and keeps the first of equal tags: 'a, b,,a' gives a and b. Upper and lower
 * case count as different.
 */
const tagsIn = (text: string | null | undefined) => [
  ...new Set((text ?? '').split(',').flatMap(tag => tag.trim() || [])),
]

/** What was recognised, as far as people have left it. */
const readText = ({ estado_ocr, texto, texto_corregido }: StoredDocument) =>
  ['completado', 'listo'].includes(estado_ocr) ? (texto_corregido ?? texto) : ''

const DATA = {
  nombre: [optional, max(255)],
  categoria: [optional, max(100)],
  etiquetas: [optional, max(500)],
} as const

export default [
  get('digitalizacion.index', may, () => {
    // Searching through readText means that a document still waiting or failed is found by its
    // name alone.
    const rows = filtered(documents.all(), {
      search: ['nombre', readText],
      filters: ['categoria', 'tipo'],
      sort: '-id',
    })
    const list = linked(rows, { size: 24 })
    return page('admin/documents/DigitalizacionIndex', {
      documentos: { ...list, data: list.data.map(shown) },
      filters: { search: '', categoria: '', tipo: '', ...sentFilters() },
    })
  }),

  post('digitalizacion.store', may, async ({ user }) => {
    const sent = validate(
      { archivo: [required, fileOf(...Object.keys(KINDS)), max(20 * 1024)], ...DATA },
      { labels: { categoria: 'categoría' } },
    )
    const { archivo } = sent
    // An empty name also falls back to the file's name, which ?? would not do.
    const nombre = sent.nombre || archivo.name
    const etiquetas = tagsIn(sent.etiquetas)
    // Both awaits finish before create is called, so a file that cannot be stored leaves no record
    // behind. The text is cut at 200,000 characters, the same limit as for a correction.
    const document = documents.create({
      nombre,
      nombre_original: archivo.name,
      categoria: sent.categoria || null,
      etiquetas,
      tipo: KINDS[endingOf(archivo.name)] ?? 'otro',
      mime_type: archivo.type,
      tamaño: archivo.size,
      estado_ocr: 'pendiente',
      usuario_id: user.id,
      texto: (await textOf(archivo, [nombre, sent.categoria ?? '', ...etiquetas])).slice(0, 200_000),
      path: await storePrivate(archivo, 'documentos'),
    })
    // Needs the id, hence after the creation. Reading starts two seconds later and ends three
    // seconds after that.
    begin.at(inMs(2000), { id: document.id })
    return back()
  }),

  get('digitalizacion.show', one(), ({ params, user }) => {
    const document = documents.findOrFail(params.documento)
    return page('admin/documents/DigitalizacionShow', {
      documento: shown(document),
      puedeEditar: mayChange(user, document),
      texto: document.texto_corregido ?? document.texto,
    })
  }),

  put('digitalizacion.update', one(), ({ params, user }) => {
    const document = ownOrKept(user, params.documento)
    // Tags are stored as a list but edited as one line of text, so validation gets them in the
    // form's shape.
    const shownData = { ...document, etiquetas: document.etiquetas.join(', ') }
    const sent = validate({ ...DATA, nombre: [required, max(255)] }, { record: document, shown: shownData })
    // A field that was not sent stays as it is; a category sent empty is cleared to null.
    documents.update(document.id, {
      nombre: sent.nombre,
      ...('categoria' in sent && { categoria: sent.categoria || null }),
      ...('etiquetas' in sent && { etiquetas: tagsIn(sent.etiquetas) }),
    })
    tellChange()
    return back().with({ success: 'Documento actualizado.' })
  }),

  del('digitalizacion.destroy', one(), ({ params, user }) => {
    // The removed record is kept because its path is still needed to delete the file.
    const document = documents.remove(ownOrKept(user, params.documento).id)
    removePrivate(document.path)
    tellChange()
    return backToList('digitalizacion.index').with({ success: 'Documento eliminado.' })
  }),

  post('digitalizacion.leer', one('/leer'), ({ params }) => {
    const document = documents.findOrFail(params.documento)
    // Without this refusal a second cycle would start while the first is still running. Restarting
    // changes only the state, so a correction survives it.
    if (document.estado_ocr === 'procesando') throw refused('El documento ya se está leyendo.')
    documents.update(document.id, { estado_ocr: 'pendiente' })
    begin.at(inMs(2000), { id: document.id })
    return back().with({ success: 'El texto se leerá de nuevo.' })
  }),

  get('digitalizacion.preview', one('/archivo'), ({ params }) => {
    const { path, nombre_original } = documents.findOrFail(params.documento)
    return privateFile(path, nombre_original)
  }),

  get('digitalizacion.texto', one('/texto'), ({ params, user }) => {
    const document = documents.findOrFail(params.documento)
    // The page is for editing, so being allowed to see the document is not enough here.
    if (!mayChange(user, document)) throw forbidden()
    const isPicture = document.tipo === 'imagen'
    return page('admin/documents/TextoReconocido', {
      documento: shown(document),
      ...viewerOf(document, isPicture),
    })
  }),

  put('digitalizacion.texto.update', one('/texto'), ({ params, user }) => {
    const document = ownOrKept(user, params.documento)
    const sent = validate(
      { texto_corregido: [optional, max(200_000)] },
      {
        labels: { texto_corregido: 'texto' },
        record: document,
        shown: { texto_corregido: document.texto_corregido ?? document.texto },
      },
    )
    // An emptied text is saved as an empty string, not null: null would bring the extracted text
    // back through the ?? used when reading.
    documents.update(document.id, { texto_corregido: sent.texto_corregido ?? '' })
    return back().with({ success: 'Texto guardado.' })
  }),
]

/**
 * Shares its unit with the zone positions in viewerOf(), which leaves 60 free at the top and at
 * the bottom.
 */
const PAGE_HEIGHT = 1132

/** Pictures have a zone for each line, laid over the page; the rest is text to be written in. */
function viewerOf(document: Saved<StoredDocument>, isPicture: boolean) {
  const contenido = document.texto_corregido ?? document.texto
  if (!isPicture) return { tipoVisor: 'texto_simple', contenido }
  // Splitting yields at least one line even for an empty text, so the division below never meets
  // zero.
  const lines = contenido.split('\n')
  // However many there are, they fit on the page.
  const step = Math.min(50, (PAGE_HEIGHT - 120) / lines.length)
  // Ten lines keep the full step of 50. Forty lines get 1012 / 40 = 25.3, so the last zone starts
  // at 1046.7 and ends near 1067, inside the page.
  return {
    tipoVisor: 'imagenes_editables',
    contenido,
    paginas: [{ numero: 1, imagen: `/digitalizacion/${document.id}/archivo` }],
    zonasEditables: lines.map((line, id) => ({
      id,
      pagina: 1,
      posicion: { x: 60, y: 60 + id * step, ancho: 680, alto: step * 0.8 },
      contenido: line,
    })),
  }
}
