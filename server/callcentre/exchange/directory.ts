import { users } from '../../core/staff'
import { agents } from '../records'
import { challenge, knowsPassword } from './digest'
import { addressIn, header, reply, type SipMessage, token, userIn } from './message'
import type { Telephone } from './telephone'

const EXPIRES = 600
/** So long, in ms, a call outlives the connection of one of its telephones, which may learn late that it's gone. */
const PATIENCE = 60_000

/** Several windows may have the same extension: all of them ring. */
const registered = new Map<string, Set<Telephone>>()
const nonces = new WeakMap<Telephone, string>()
const away = new Map<Telephone, NodeJS.Timeout>()

/** Whoever may use an extension at this moment: a former colleague still knows its password. */
function agentAt(extension: string | undefined) {
  const agent = agents.everywhere.first({
    xcally_internal: extension,
    webrtc_enabled: true,
    estado: 'activo',
  })
  return users.everywhere.find(agent?.id_usuario)?.estado_usuario === 'Activo' ? agent : undefined
}

export const telephonesAt = (extension: string | undefined) =>
  agentAt(extension) ? [...(registered.get(extension!) ?? [])] : []

/** One for each extension. */
export const telephonesOf = (company: number) =>
  [...registered.keys()].flatMap(extension => {
    const [telephone] = telephonesAt(extension)
    return telephone?.company === company ? [telephone] : []
  })

export const isExtension = (extension: string) =>
  agents.everywhere.first({ xcally_internal: extension }) !== undefined

/** The telephone that this connection belongs to from now on: the same one, where it was only away for a moment. */
export function register(telephone: Telephone, request: SipMessage): Telephone {
  const extension = userIn(header(request, 'To')) ?? ''
  const agent = agentAt(extension)
  if (!agent || !proves(telephone, request, extension)) {
    const headers: [string, string][] = [['WWW-Authenticate', newChallenge(telephone)]]
    telephone.send(reply(request, 401, { headers }))
    return telephone
  }
  const contact = header(request, 'Contact')
  if (header(request, 'Expires') === '0' || /;expires=0\b/.test(contact)) {
    unregister(telephone)
    telephone.send(reply(request, 200))
    return telephone
  }
  const present = returned(telephone, extension, addressIn(contact))
  const company = users.everywhere.find(agent.id_usuario)?.id_empresa_pertenece
  Object.assign(present, { extension, company, name: agent.nombre, contact: addressIn(contact) })
  registered.set(extension, new Set(registered.get(extension)).add(present))
  present.send(
    reply(request, 200, {
      headers: [
        ['Contact', contact],
        ['Expires', String(EXPIRES)],
      ],
    }),
  )
  return present
}

/** Whether whoever sends this knows the password of the extension. */
export function proves(telephone: Telephone, request: SipMessage, extension = telephone.extension): boolean {
  const agent = agentAt(extension)
  const nonce = nonces.get(telephone)
  return Boolean(
    extension && agent?.sip_password && nonce && knowsPassword(request, nonce, extension, agent.sip_password),
  )
}

export function newChallenge(telephone: Telephone): string {
  const nonce = token()
  nonces.set(telephone, nonce)
  return challenge(nonce)
}

/** Somebody who opened a second window meanwhile stays reachable there. */
export function unregister(telephone: Telephone) {
  const { extension = '' } = telephone
  const others = registered.get(extension)
  others?.delete(telephone)
  if (others?.size === 0) registered.delete(extension)
}

/** A telephone whose line broke keeps its calls for a while. */
export function keepForReturn(telephone: Telephone, giveUp: () => void) {
  if (!telephone.legs.size) return
  const timer = setTimeout(() => {
    away.delete(telephone)
    giveUp()
  }, PATIENCE)
  away.set(telephone, timer.unref())
}

/** The former line may not even have broken yet, as seen from here. */
function returned(telephone: Telephone, extension: string, contact: string): Telephone {
  const known = [...away.keys(), ...(registered.get(extension) ?? [])]
  const former = known.find(one => one.extension === extension && one.contact === contact)
  if (!former) return telephone
  clearTimeout(away.get(former))
  away.delete(former)
  former.returnBy(telephone)
  return former
}
