import { randomBytes, timingSafeEqual } from 'node:crypto'
import { open } from './guards'
import { forbidden } from './refusals'
import { type Handler, post } from './routes'
import type { StaffUser } from './staff'

/** Known to the other systems; each start makes up another unless `WEBHOOK_SECRET` names one. */
const SECRET = process.env.WEBHOOK_SECRET || randomBytes(16).toString('hex')

export const webhookHeaders = { 'X-Webhook-Secret': SECRET }

/** A door for another system, which shows the shared secret in a header or, where it can't, in the address. */
export const webhook = (name: string, handle: Handler<StaffUser | null>) =>
  post(name, { guard: open, csrf: false }, visit => {
    const shown = visit.headers.get('X-Webhook-Secret') ?? String(visit.query.secret ?? '')
    if (!isSecret(shown)) throw forbidden('Falta el secreto de este servicio.')
    return handle(visit)
  })

const isSecret = (shown: string) =>
  shown.length === SECRET.length && timingSafeEqual(Buffer.from(shown), Buffer.from(SECRET))
