import type { Visit } from '../context'
import type { Guard } from '../guards'
import { Refusal } from '../refusals'

/**
 * The client names the person whose work it sends. A browser has one session for all its tabs: without this, what
 * one person wrote would be filed under the name of whoever signed in last.
 */
export function checkWriter(
  { headers, url }: Visit<unknown>,
  guard: Guard<unknown>,
  person: { id: number } | null,
): void {
  const named = headers.get('X-Writer')
  if (!named || !person) return
  const site = guard.entrance === 'login' ? 'staff' : url.pathname.split('/')[1]
  if (named !== `${site}/${person.id}@${guard.tenant(person) || ''}`)
    throw new Refusal(412, 'Otra persona inició sesión en este navegador. Recarga la página.')
}
