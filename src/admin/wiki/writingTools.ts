/*
 * Sets out the editor's toolbars and menus for wiki texts, and uploads the pictures put into them.
 */
import { call } from '@/lib/http'
import type { Tool, ToolMenu } from '@/ui/richText/tools'

export const ARTICLE_TOOLS: Tool[] = [
  'undo',
  'redo',
  '|',
  'block',
  '|',
  'bold',
  'italic',
  'color',
  '|',
  'left',
  'center',
  'right',
  'justify',
  '|',
  'bullets',
  'numbers',
  'listStyle',
  'outdent',
  'indent',
  '|',
  'clear',
  '|',
  'picture',
  'video',
  'link',
  'anchor',
  '|',
  'source',
]
export const ARTICLE_MENUS: ToolMenu[] = [
  { label: 'Insertar', tools: ['table', 'rule', 'symbol', 'date'] },
  { label: 'Ver', tools: ['search', 'blocks', 'preview', 'fullScreen'] },
]
/**
 * Derived from the article tools, so one added there appears here too unless it is listed below.
 */
export const VERSION_TOOLS: Tool[] = ARTICLE_TOOLS.filter(
  tool => !['justify', 'outdent', 'indent', 'anchor'].includes(tool),
)

/** Stores a picture of a text and gives its address. */
export async function uploadImage(picture: File): Promise<string> {
  const body = new FormData()
  body.append('file', picture, picture.name)
  // A failed call becomes an empty answer, so it ends in the same error as an answer without an
  // address.
  const { location } = await call<{ location?: string }>('POST', '/api/upload-image', { body }).catch(
    () => ({}) as { location?: string },
  )
  if (!location) throw new Error('Error al subir la imagen')
  return location
}
