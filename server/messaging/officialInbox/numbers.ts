/*
 * Adds, changes and deletes the numbers from which the company writes on WhatsApp, for users with
 * the configuring permission. Creating and updating both store the record first and then call
 * keepOneDefault, which takes the default mark away from the others. Their answers carry the
 * number as shownNumber renders it, not the stored record.
 */
import { del, post, put } from '../../core/routes'
import { flag, max, optional, required, unique, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { officialNumbers, type StoredNumber, shownNumber } from '../templates'

const configures = { permission: MAY.configure }

/** A company writes from one number unless told otherwise. */
function keepOneDefault({ id, es_predeterminado }: StoredNumber) {
  // A number that isn't the default leaves the rest alone. The loop has to spare the number itself
  // by its id, since it is already stored with the mark.
  if (!es_predeterminado) return
  for (const other of officialNumbers.where({ es_predeterminado: true }))
    if (other.id !== id) officialNumbers.update(other.id, { es_predeterminado: false })
}

/** Credentials that weren't typed anew stay as they are. */
const sentOnes = <Fields extends object>(fields: Fields) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value != null)) as Partial<Fields>

const LABELS = {
  phone_number_id: 'ID del número',
  business_account_id: 'ID de la cuenta de WhatsApp Business',
  access_token: 'token de acceso',
  webhook_verify_token: 'token de verificación',
  app_secret: 'clave secreta',
  alias: 'nombre para mostrar',
}

export default [
  post('whatsapp.chat-oficial.numeros.store', configures, () => {
    const fields = validate(
      {
        phone_number_id: [required, max(50), unique(officialNumbers, 'phone_number_id')],
        business_account_id: [required, max(50)],
        numero_telefono: [required, max(30)],
        access_token: [required, max(1000)],
        webhook_verify_token: [required, max(255)],
        app_secret: [optional, max(255)],
        alias: [optional, max(100)],
        es_predeterminado: [optional, flag],
      },
      { labels: LABELS },
    )
    // Counted before the creation, because the new record would be counted too. The first number
    // becomes the default even if the request says otherwise.
    const isFirst = officialNumbers.count() === 0
    const number = officialNumbers.create({
      ...fields,
      app_secret: fields.app_secret ?? undefined,
      es_predeterminado: isFirst || fields.es_predeterminado === true,
      conectado: true,
    })
    keepOneDefault(number)
    return { success: true, message: 'Número agregado correctamente', numero: shownNumber(number) }
  }),

  put('whatsapp.chat-oficial.numeros.update', configures, ({ params, input }) => {
    const known = officialNumbers.findOrFail(params.numero)
    // The alias is taken apart because null means something for it: the name is cleared. For the
    // other fields null means no change.
    const { alias, ...fields } = validate(
      {
        alias: [optional, max(100)],
        es_predeterminado: [optional, flag],
        access_token: [optional, max(1000)],
        app_secret: [optional, max(255)],
        webhook_verify_token: [optional, max(255)],
      },
      { labels: LABELS, record: known },
    )
    // Only null and undefined are dropped, so an es_predeterminado of false gets through. The
    // alias is written whenever the request has that key: leaving it out keeps the old name,
    // sending null removes it.
    const number = officialNumbers.update(known.id, {
      ...sentOnes(fields),
      ...('alias' in input && { alias: alias ?? null }),
    } as Partial<StoredNumber>)
    keepOneDefault(number)
    return { success: true, message: 'Número actualizado correctamente', numero: shownNumber(number) }
  }),

  del('whatsapp.chat-oficial.numeros.destroy', configures, ({ params }) => {
    officialNumbers.remove(params.numero!)
    return { success: true, message: 'Número eliminado correctamente' }
  }),
]
