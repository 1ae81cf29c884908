/*
 * Turns requests from an official chat into the content of one message: contacts, a location, an
 * address, a sticker, or a question for the customer's location or address. Each handler checks
 * the request first and returns an object whose tipo tells which other fields carry the message;
 * sendRoute takes it from there. Postal addresses travel as plain text, and the sticker's file is
 * stored before its message is described.
 */
import { refused } from '../core/refusals'
import { storePrivate } from '../core/storage'
import { email, list, matches, max, min, number, optional, required, validate } from '../core/validation'
import { type Content, sendRoute } from './officialInbox/writable'

/**
 * 500 × 1024, which is the 500KB that the refusal speaks of; a file of exactly this size still
 * passes.
 */
const STICKER_BYTES = 512_000

/**
 * A function because validate takes no request as an argument: it has to run while a handler is
 * answering one, not when the module loads.
 */
const readRequest = () => validate({ mensaje: [required, max(1024)] }).mensaje

export default [
  sendRoute('whatsapp.chat-oficial.enviar-contactos', () => {
    // Phones are digits alone, 1 to 20 of them: 56220041000 passes, while +56 2 2004 1000 fails on
    // its plus sign and spaces.
    const { contactos } = validate(
      {
        contactos: [required, list, max(5)],
        'contactos.*.name.formatted_name': [required, max(255)],
        'contactos.*.name.first_name': [required, max(255)],
        'contactos.*.name.last_name': [optional, max(255)],
        'contactos.*.phones': [required, list],
        'contactos.*.phones.*.phone': [required, matches(/^\d{1,20}$/)],
        'contactos.*.phones.*.type': [optional, max(20)],
        'contactos.*.emails.*.email': [optional, max(255), email],
        'contactos.*.emails.*.type': [optional, max(20)],
        'contactos.*.org.company': [optional, max(255)],
        'contactos.*.org.title': [optional, max(255)],
      },
      { labels: { 'contactos.*.phones.*.phone': 'teléfono', 'contactos.*.emails.*.email': 'email' } },
    )
    // The cards travel in the payload, so the text stays empty.
    return { tipo: 'contacts', contenido: '', webhook_payload: { contacts: contactos } }
  }),

  sendRoute('whatsapp.chat-oficial.enviar-ubicacion', () => {
    const { latitude, longitude, name, address } = validate(
      {
        latitude: [required, number, min(-90), max(90)],
        longitude: [required, number, min(-180), max(180)],
        name: [optional, max(255)],
        address: [optional, max(255)],
      },
      { labels: { latitude: 'latitud', longitude: 'longitud', name: 'nombre', address: 'dirección' } },
    )
    return {
      tipo: 'location',
      contenido: '',
      location_latitude: latitude,
      location_longitude: longitude,
      location_name: name,
      location_address: address,
    }
  }),

  sendRoute('whatsapp.chat-oficial.solicitar-ubicacion', () => ({
    tipo: 'interactive',
    interactive_type: 'location_request_message',
    contenido: readRequest(),
  })),

  sendRoute('whatsapp.chat-oficial.enviar-direccion', () => {
    const { name, street, city, state, zip, country } = validate(
      {
        name: [optional, max(255)],
        street: [required, max(255)],
        city: [required, max(255)],
        state: [optional, max(255)],
        zip: [optional, max(20)],
        country: [optional, max(100)],
      },
      {
        labels: {
          name: 'nombre del lugar',
          street: 'calle y número',
          city: 'ciudad',
          state: 'región',
          zip: 'código postal',
          country: 'país',
        },
      },
    )
    // Missing parts are dropped before joining, so no stray commas appear: Valdivia without a
    // region and with 5090000 gives "Valdivia, 5090000".
    const place = [city, state, zip].filter(Boolean).join(', ')
    // The same filter works on lines: without a name or country the message has two, the street
    // and the place.
    return { tipo: 'text', contenido: [name, street, place, country].filter(Boolean).join('\n') }
  }),

  sendRoute('whatsapp.chat-oficial.solicitar-direccion', () => ({ tipo: 'text', contenido: readRequest() })),

  sendRoute('whatsapp.chat-oficial.enviar-sticker', async ({ input }): Promise<Content> => {
    // A missing field or plain text is not a File, and is refused before its type or size is read.
    const { sticker } = input
    // A file's type follows from its contents here, whatever its name says.
    if (!(sticker instanceof File) || sticker.type !== 'image/webp')
      throw refused('Solo se permiten archivos WebP (.webp)')
    if (sticker.size > STICKER_BYTES) throw refused('El archivo es demasiado grande. Máximo 500KB.')
    // Storing comes after both checks, so a refused file leaves nothing behind, and it is awaited
    // because the address needs the stored path.
    return { tipo: 'sticker', contenido: '', media_url: `/storage/${await storePrivate(sticker, 'inbox')}` }
  }),
]
