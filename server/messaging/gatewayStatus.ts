/*
 * Remembers whether a company's number is linked to the gateway, by the mere presence of a record.
 * The webhook creates or removes that record inside the company it names, an administrator can
 * clear it by hand, and `gatewayIsDown` is the question that the sending code asks before it hands
 * a message over.
 */
import { nowIso } from '../core/clock'
import { asTenant } from '../core/context'
import { collection, type Stored } from '../core/records'
import { forbidden } from '../core/refusals'
import { get, post } from '../core/routes'
import { shared } from '../core/sharedProps'
import type { StaffUser } from '../core/staff'
import { flag, integer, required, validate } from '../core/validation'
import { webhook } from '../core/webhooks'
import { notify } from '../shell/notify'

/** While this record stands, the company's number is not linked to the gateway. */
const disconnections = collection<Stored & { detectado_at: string }>('textmebot_desconexiones')

export const gatewayIsDown = () => disconnections.count() > 0

const ADMINISTRATORS = ['Administrador', 'Velora SuperAdmin', 'Admin', 'SuperAdmin']
/**
 * One matching role is enough, and names are compared exactly, capitals included.
 */
const isAdministrator = ({ roles }: StaffUser) => roles.some(role => ADMINISTRATORS.includes(role))

export default [
  shared('textmebotUrl', () => process.env.TEXTMEBOT_URL ?? 'https://textmebot.test'),

  get('chat.api.textmebot-estado', ({ user }) => {
    // The first record suffices, as the webhook adds none while one stands.
    const disconnection = disconnections.all()[0]
    return {
      desconectado: disconnection !== undefined,
      autorizado: isAdministrator(user),
      detectado_at: disconnection?.detectado_at ?? null,
    }
  }),

  post('chat.api.textmebot-reconectado', ({ user }) => {
    if (!isAdministrator(user)) throw forbidden()
    // Has to be asked before the loop below empties the collection. When no outage was recorded,
    // the request still succeeds but notifies nobody.
    if (gatewayIsDown()) {
      notify({
        tipo: 'exito',
        titulo: 'TextMeBot reconectado',
        mensaje: 'Los mensajes de WhatsApp vuelven a salir.',
      })
    }
    for (const { id } of disconnections.all()) disconnections.remove(id)
    return { success: true }
  }),

  // The gateway says when it loses or finds the company's number.
  webhook('textmebot.webhook.estado', () => {
    const { empresa_id, conectado } = validate({
      empresa_id: [required, integer],
      conectado: [required, flag],
    })
    return asTenant(empresa_id, () => {
      // Repeated reports change nothing. A second loss keeps the first record, so `detectado_at`
      // still tells when the outage was first noticed; a link reported without an outage finds
      // nothing to remove.
      if (conectado) for (const { id } of disconnections.all()) disconnections.remove(id)
      else if (!gatewayIsDown()) disconnections.create({ detectado_at: nowIso() })
      return { success: true }
    })
  }),
]
