import type { TemplateDesign } from '@/messaging/model/templateDesign'
import { numberTitle, type WhatsAppNumber } from '@/shell/templates/templates'
import { type Condition, collection } from '../core/records'
import { get } from '../core/routes'
import { MAY as DESK } from '../servicedesk/permissions'
import { MAY } from './permissions'

/** Credentials are written, never read back. */
export type StoredNumber = WhatsAppNumber & {
  access_token?: string
  app_secret?: string
  webhook_verify_token?: string
}
export const officialNumbers = collection<StoredNumber>('whatsapp_numeros')

/** Each number has templates of its own, in every state of their review. */
export const templateDesigns = collection<TemplateDesign>('whatsapp_templates', {
  defaults: { estado: 'APPROVED' },
})

/** Those that can be sent. */
export const templates = {
  find: (id: number | string) => approved(templateDesigns.where({ id: Number(id) }))[0],
  first: (condition: Condition<TemplateDesign>) => approved(templateDesigns.where(condition))[0],
  where: (condition: Condition<TemplateDesign>) => approved(templateDesigns.where(condition)),
}

/** They go out from their own number: without it they go nowhere. */
const approved = <Template extends TemplateDesign>(all: Template[]) =>
  all.filter(
    ({ estado, phone_number_id }) => estado === 'APPROVED' && officialNumbers.first({ phone_number_id }),
  )

export const shownNumber = ({
  access_token: _token,
  app_secret: _secret,
  webhook_verify_token: _verify,
  ...number
}: StoredNumber): WhatsAppNumber => ({ ...number, nombre: numberTitle(number) })

export const defaultNumber = () =>
  officialNumbers.first({ es_predeterminado: true }) ?? officialNumbers.all()[0]

function templatesOf(phone_number_id: unknown) {
  const number = phone_number_id ? String(phone_number_id) : defaultNumber()?.phone_number_id
  return { success: true, templates: templates.where({ phone_number_id: number }) }
}

/** Those who write to merchants, from the inbox or from an incident. */
const writers = { permission: [MAY.readInbox, DESK.seeIncidents] }
/** And those who set the numbers up. */
const NUMBERS = [...writers.permission, MAY.seeSettings, MAY.configure]

export default [
  get('whatsapp.chat-oficial.numeros.index', { permission: NUMBERS }, () => ({
    success: true,
    numeros: officialNumbers.all().map(shownNumber),
  })),
  get('whatsapp.chat-oficial.templates-por-numero', writers, ({ query }) =>
    templatesOf(query.phone_number_id),
  ),
  get('whatsapp.chat-oficial.templates-aprobados', writers, ({ query }) =>
    templatesOf(query.phone_number_id),
  ),
]
