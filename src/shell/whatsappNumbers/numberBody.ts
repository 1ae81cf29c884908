/*
 * Translates between a stored number and the form: `startOf` makes the starting fields and
 * `numberBody` turns the edited fields into a request body.
 */
import type { WhatsAppNumber } from '@/shell/templates/templates'

export type NumberFields = {
  phone_number_id: string
  business_account_id: string
  numero_telefono: string
  alias: string
  access_token: string
  app_secret: string
  webhook_verify_token: string
  es_predeterminado?: boolean
}

/** Credentials are written, never shown: their fields always start empty. */
export const startOf = (number?: WhatsAppNumber): NumberFields => ({
  phone_number_id: number?.phone_number_id ?? '',
  business_account_id: number?.business_account_id ?? '',
  numero_telefono: number?.numero_telefono ?? '',
  alias: number?.alias ?? '',
  access_token: '',
  app_secret: '',
  webhook_verify_token: '',
  es_predeterminado: number?.es_predeterminado,
})

/** What goes out. An existing number keeps its ids, and each credential that nobody typed anew. */
export function numberBody(fields: NumberFields, isNew: boolean): Partial<NumberFields> {
  // `ids` is whatever isn't named here: the two ids and the phone number. A field added to the
  // type lands there too, and so is sent only for new numbers.
  const { alias, es_predeterminado, access_token, app_secret, webhook_verify_token, ...ids } = fields
  const typed = { access_token, app_secret, webhook_verify_token }
  const credentials = Object.fromEntries(Object.entries(typed).filter(([, value]) => value !== ''))
  if (isNew) {
    // The two required credentials are named outright, so they go out even when empty;
    // `app_secret` comes only through `credentials`, when typed.
    return {
      ...ids,
      access_token,
      webhook_verify_token,
      ...credentials,
      ...(alias && { alias }),
      ...(es_predeterminado && { es_predeterminado }),
    }
  }
  // False is sent and only undefined is left out, so an edit can switch the default off.
  return { alias, ...credentials, ...(es_predeterminado !== undefined && { es_predeterminado }) }
}
