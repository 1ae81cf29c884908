/*
 * Serves the page of the company's WhatsApp profile, with its texts and photo, and the list of
 * blocked numbers. Texts and photo are saved by separate routes into one and the same record,
 * which the first write creates. Blocked numbers are only added and removed, never edited, and are
 * compared by samePhone, so that another spelling of a number counts as the same one.
 */
import { chatNumber, phoneForms, samePhone } from '@/lib/phones'
import { verticals } from '@/messaging/model/businessProfile'
import { filtered, linked, sentFilters } from '../../core/lists'
import { json, page, redirect } from '../../core/replies'
import { resource } from '../../core/resource'
import { get, post } from '../../core/routes'
import { removeStored, storeFile } from '../../core/storage'
import { email, list, matches, max, oneOf, optional, required, validate } from '../../core/validation'
import { inboxConversations } from '../officialInbox/records'
import { MAY } from '../permissions'
import { type BlockedContact, blockedContacts, businessProfiles } from './records'

const PROFILE = 'whatsapp.business-profile'
const BLOCKED = 'whatsapp.contactos-bloqueados'
const writes = { permission: MAY.writeProfile }

/**
 * For the routes that write: there is one profile, made at the first need. The page has its own
 * fallback, so merely looking creates no record.
 */
const stored = () => businessProfiles.all()[0] ?? businessProfiles.create({ websites: [] })
const MEGABYTES = 5

export default [
  get(`${PROFILE}.index`, writes, () => {
    // The photo is taken out of the profile and sent apart as an address under /storage/, or as
    // null while there is none.
    const { photo, ...perfil } = businessProfiles.all()[0] ?? { websites: [], photo: null }
    return page('messaging/profile/BusinessProfile', { perfil, foto: photo ? `/storage/${photo}` : null })
  }),

  post(`${PROFILE}.store`, writes, () => {
    const record = stored()
    const sent = validate(
      {
        about: [optional, max(139)],
        description: [optional, max(512)],
        address: [optional, max(256)],
        email: [optional, email, max(128)],
        websites: [optional, list, max(2)],
        'websites.*': [matches(/^https?:\/\/\S+\.\S+$/i), max(256)],
        vertical: [optional, oneOf(...verticals.map(({ value }) => value))],
      },
      {
        record,
        labels: {
          about: 'texto corto',
          description: 'descripción',
          address: 'dirección',
          'websites.*': 'sitio web',
          vertical: 'sector',
        },
      },
    )
    // The record's websites must be a list, so a form without any stores an empty one. The photo
    // isn't among the validated fields, so saving the texts leaves it alone.
    businessProfiles.update(record.id, { ...sent, websites: sent.websites ?? [] })
    return redirect(`${PROFILE}.index`).with({ success: 'Perfil actualizado.' })
  }),

  // The page reads nothing but `error`.
  post(`${PROFILE}.upload-photo`, writes, async ({ input }) => {
    const { photo } = input
    const no = (error: string) => json({ success: false, error }, 422)
    // Catches a missing field as well as plain text sent in its place; the checks below need a
    // File's type and size.
    if (!(photo instanceof File)) return no('Elige una imagen.')
    if (!/^image\/(jpeg|png)$/.test(photo.type)) return no('WhatsApp solo acepta fotos JPG o PNG.')
    // Exactly 5 * 1024 * 1024 = 5,242,880 bytes still pass; one more is refused.
    if (photo.size > MEGABYTES * 1024 * 1024) return no(`La foto pesa más de ${MEGABYTES} MB.`)
    const record = stored()
    // The new file is stored before the record points to it, so if storing fails the profile keeps
    // its old photo.
    const path = await storeFile(photo, 'whatsapp')
    businessProfiles.update(record.id, { photo: path })
    // The old file goes last, when the profile no longer uses it. If both paths are equal,
    // removing it would delete the photo just stored.
    if (record.photo && record.photo !== path) removeStored(record.photo)
    return { success: true }
  }),

  get(`${BLOCKED}.index`, { permission: MAY.block }, () =>
    page('messaging/profile/BlockedContacts', {
      bloqueados: linked(
        filtered(blockedContacts.all(), {
          search: [({ telefono }) => phoneForms(telefono).join(' '), 'nombre'],
          sort: '-created_at',
        }),
      ),
      filtros: sentFilters(),
    }),
  ),

  ...resource<BlockedContact>(BLOCKED, {
    records: blockedContacts,
    permission: MAY.block,
    only: ['store', 'destroy'],
    path: '/whatsapp/contactos-bloqueados',
    param: 'contacto',
    rules: {
      telefono: [
        required,
        matches(/^\+?[\d\s()-]{8,20}$/),
        {
          // Yields the error text if the number is on the list in any spelling, and false if there
          // is nothing to object to.
          check: telefono =>
            blockedContacts.first(one => samePhone(one.telefono, String(telefono))) !== undefined &&
            'Este número ya está bloqueado.',
        },
      ],
      nombre: [optional, max(150)],
    },
    labels: { telefono: 'teléfono' },
    texts: { stored: 'Número bloqueado: ya no podrá escribirte.', destroyed: 'Número desbloqueado.' },
    // Stores the number in the form chatNumber gives it. Without a name, it takes the contact's
    // name from an inbox conversation with the same phone; if there is none either, the name stays
    // empty.
    saving: ({ telefono = '', nombre }) => ({
      telefono: chatNumber(telefono),
      nombre: nombre ?? inboxConversations.first(one => samePhone(one.telefono, telefono))?.nombre_contacto,
    }),
  }),

  // The platform's list is the one that counts; here both are the same.
  post(`${BLOCKED}.sync`, { permission: MAY.block }, () => ({
    success: true,
    total: blockedContacts.count(),
  })),
]
