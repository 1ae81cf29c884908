/*
 * Finds the active quick replies for the inbox's composer. Shortcut, category and search text
 * narrow the list together, and one that isn't sent doesn't narrow it. Favourites come first, then
 * the rest, both by name.
 */
import type { QuickReply } from '@/messaging/model/quickReplies'
import { get } from '../core/routes'
import { fold } from '../core/text'
import { messageTemplates } from './messageTemplates/messageTemplates'
import { MAY } from './permissions'

/** `/hola` finds by the shortcut's beginning, everything else by words anywhere. */
export default get('whatsapp.chat-oficial.respuestas-rapidas', { permission: MAY.readInbox }, ({ query }) => {
  const atajo = fold(query.atajo)
  const buscar = fold(query.buscar)
  // Takes one slash off both the typed and the stored shortcut, so `ho` and `/ho` both find
  // `/hola`.
  const bare = (shortcut: string) => shortcut.replace(/^\//, '')
  return messageTemplates
    .where({ tipo: 'respuesta', activo: true })
    .filter(
      reply =>
        (!atajo || bare(fold(reply.atajo)).startsWith(bare(atajo))) &&
        (!query.categoria || reply.categoria === query.categoria) &&
        [reply.nombre, reply.atajo, reply.mensaje].some(text => fold(text).includes(buscar)),
    )
    .sort(
      (one, other) => Number(other.favorito) - Number(one.favorito) || one.nombre.localeCompare(other.nombre),
    )
    .map(
      ({ id, nombre, atajo, mensaje, categoria, favorito }): QuickReply => ({
        ...{ id, nombre, atajo, mensaje, categoria },
        contenido: mensaje,
        favorito: favorito ?? false,
        es_global: true,
      }),
    )
})
