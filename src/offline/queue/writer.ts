import type { Identity } from '@/offline/queue/currentUser'

/** "staff/7@2": the site, the user and the company. */
export const nameOf = ({ user, tenant }: Identity): string | null => user && `${user}@${tenant ?? ''}`

/**
 * Names whoever made a write. A tab may still show one person's work after somebody else signed in beside it, and
 * the browser sends that person's session with it.
 */
export function writerHeader(writer: Identity): Record<string, string> {
  const name = nameOf(writer)
  return name ? { 'X-Writer': name } : {}
}

/** The server's answer when the session is not the writer's. */
export const OF_ANOTHER_SESSION = 412

/** Where a server doesn't know whose write it was: it has filed it under the name of whoever signed in. */
export const OF_SOMEBODY_ELSE = {
  cause: 'otra persona inició sesión en este navegador',
  advice: 'Vuelve a entrar con tu cuenta y revisa si quedó guardado.',
}
