/*
 * Takes uploads for proposals: text documents come back as HTML to edit, a PDF is stored and comes
 * back with an address to show it at, and pictures are stored for use in the text. Whatever is
 * stored gets a row in proposalFiles with its address, before any proposal mentions it.
 */
import type { ProposalDocument } from '@/crm/model/proposals'
import { extensionOf } from '../../core/fileKinds'
import { collection } from '../../core/records'
import { Refusal, refused } from '../../core/refusals'
import { post } from '../../core/routes'
import { storePrivate, storePrivateBytes } from '../../core/storage'
import { file, image, max, required, validate } from '../../core/validation'
import { wordHtml } from '../../core/word'
import { MAY } from '../permissions'
import { escapeHtml } from './escapeHtml'

/** Documents that can only be shown as they are. */
export const proposalDocuments = collection<ProposalDocument>('crm_propuesta_documentos')

/** Pictures and documents, from the upload on: a proposal may take them later. */
export const proposalFiles = collection<{ id: number; url: string }>('crm_propuesta_archivos')

const FOLDER = 'propuestas'

/**
 * The row lets staff open the file while the proposal is still being written; the check in
 * files.ts looks for it.
 */
function addressOf(path: string): string {
  const url = `/storage/${path}`
  proposalFiles.create({ url })
  return url
}

export default [
  post('crm.propuestas.convertir-documento', { permission: MAY.seeProposals }, async () => {
    const { documento } = validate({ documento: [required, file, max(20_000)] })
    const bytes = new Uint8Array(await documento.arrayBuffer())
    // The bytes take part in the decision, not just the name that came with the upload.
    switch (extensionOf(bytes, documento.name)) {
      case '.docx':
        return { success: true, html: await htmlOf(bytes) }
      case '.txt':
        return { success: true, html: paragraphs(new TextDecoder().decode(bytes)) }
      case '.pdf': {
        const url = addressOf(await storePrivate(documento, FOLDER))
        // The proposal refers to this id in documento_id.
        const { id, nombre } = proposalDocuments.create({ nombre: documento.name, url })
        return { success: true, visor: { id, nombre, url } }
      }
      default:
        throw refused('Solo se pueden cargar documentos .docx, .pdf y .txt.')
    }
  }),

  post('crm.propuestas.upload-image', { permission: MAY.seeProposals }, async () => {
    const { file: picture } = validate(
      { file: [required, image, max(10_000)] },
      { labels: { file: 'imagen' } },
    )
    return { location: addressOf(await storePrivate(picture, FOLDER)) }
  }),
]

/** The pictures of the document are stored. Those that it only points to stay away. */
async function htmlOf(bytes: Uint8Array): Promise<string> {
  try {
    const html = await wordHtml(bytes, async picture => {
      // A picture that can't be read or stored costs only itself: its empty address marks the tag
      // for removal below, and the text survives.
      try {
        const content = await picture.read()
        return addressOf(storePrivateBytes(content, FOLDER, extensionOf(content, '')))
      } catch {
        return ''
      }
    })
    return html.replace(/<img[^>]*src=""[^>]*>/g, '')
  } catch (error) {
    // A refusal keeps its own message; any other error is reported as a damaged document.
    throw error instanceof Refusal
      ? error
      : refused('El documento está dañado o no es un documento de texto.')
  }
}

/**
 * Blank lines part paragraphs, single breaks become <br>. Escaping comes first, or it would turn
 * those tags into text.
 */
const paragraphs = (text: string) =>
  text
    .split(/\r?\n\s*\r?\n/)
    .filter(part => part.trim())
    .map(part => `<p>${escapeHtml(part.trim()).replace(/\r?\n/g, '<br>')}</p>`)
    .join('')
