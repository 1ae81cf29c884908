import { users } from '../../core/staff'
import { agents } from '../records'
import { challenge, knowsPassword } from './digest'
import { addressIn, header, reply, type SipMessage, token, userIn } from './message'
import type { Telephone } from './telephone'

const EXPIRES = 600
const registered = new Map<string, Telephone>()
const nonces = new WeakMap<Telephone, string>()

export const telephoneAt = (extension: string | undefined) => registered.get(extension ?? '')
export const telephonesOf = (company: number) =>
  [...registered.values()].filter(telephone => telephone.company === company)

export function register(telephone: Telephone, request: SipMessage) {
  const extension = userIn(header(request, 'To')) ?? ''
  const agent = agents.everywhere.first({ xcally_internal: extension })
  const nonce = nonces.get(telephone)
  if (!agent?.sip_password || !nonce || !knowsPassword(request, nonce, extension, agent.sip_password)) {
    const next = token()
    nonces.set(telephone, next)
    return telephone.send(reply(request, 401, { headers: [['WWW-Authenticate', challenge(next)]] }))
  }
  const contact = header(request, 'Contact')
  if (header(request, 'Expires') === '0' || /;expires=0\b/.test(contact)) {
    unregister(telephone)
    return telephone.send(reply(request, 200))
  }
  const company = users.everywhere.find(agent.id_usuario)?.id_empresa_pertenece
  Object.assign(telephone, { extension, company, name: agent.nombre, contact: addressIn(contact) })
  registered.set(extension, telephone)
  telephone.send(
    reply(request, 200, {
      headers: [
        ['Contact', contact],
        ['Expires', String(EXPIRES)],
      ],
    }),
  )
}

/** Somebody who opened a second window meanwhile stays reachable there. */
export function unregister(telephone: Telephone) {
  const { extension } = telephone
  if (extension && registered.get(extension) === telephone) registered.delete(extension)
}
