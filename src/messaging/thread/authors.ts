/*
 * Works out whose name stands on a message and on the quote inside a reply. Each name comes from a
 * chain of fallbacks that ends in a fixed word, so callers always have something to show.
 */
import { fullName } from '@/lib/people'
import type { ChatMessage, ChatQuotedMessage } from '@/messaging/model/chat'
import { getInitials } from '@/messaging/thread/chatHelpers'

export type MessageAuthor = {
  id: number | null
  nombre: string
  iniciales: string
  esPortal: boolean
  email?: string | null
  rol?: string | null
  fotoUrl?: string | null
}

const CUSTOMER = 'Cliente Portal'

/** Who wrote a message, as colleagues see it. */
export function resolveAuthor(mensaje: ChatMessage): MessageAuthor {
  const { usuario, usuario_id, usuario_cliente, usuario_cliente_id, usuario_portal_fs_id, autor_nombre } =
    mensaje
  // Either customer id makes the author a customer, even if `usuario` is filled in too. Only the
  // staff result below carries a role and a photo.
  if (usuario_cliente_id || usuario_portal_fs_id) {
    const nombre = fullName(usuario_cliente) || autor_nombre || CUSTOMER
    const id = usuario_cliente_id ?? usuario_portal_fs_id ?? null
    return { id, nombre, iniciales: getInitials(nombre), esPortal: true, email: usuario_cliente?.email }
  }
  const nombre = fullName(usuario) || autor_nombre || 'Usuario'
  // The initials come from the name after its fallbacks, so they match what is shown. The role is
  // the first of `roles`, or `cargo` when there is none.
  return {
    id: usuario_id ?? null,
    nombre,
    iniciales: getInitials(nombre),
    esPortal: false,
    email: usuario?.email,
    rol: usuario?.roles?.[0] ?? usuario?.cargo,
    fotoUrl: usuario?.foto_perfil_url,
  }
}

/** Who wrote the message that another one answers. */
export function replyAuthorName(quoted: ChatQuotedMessage | null | undefined): string {
  if (!quoted) return 'Usuario'
  // A quoted customer without a name becomes the general word at once; `autor_nombre` is tried
  // only for the others.
  if (quoted.usuario_cliente) return fullName(quoted.usuario_cliente) || CUSTOMER
  return fullName(quoted.usuario) || quoted.autor_nombre || 'Usuario'
}
