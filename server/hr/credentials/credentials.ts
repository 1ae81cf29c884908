/*
 * Makes and manages employee ID cards, and answers the public check behind their QR codes. Those
 * with the card permission list, save, edit, revoke and delete cards through a JSON API; a holder
 * sees their own card, and anybody with its code can check it. Cards leave for the API and the
 * holder's screen through shownCard(), which turns the secret code into an address. Saving goes
 * through the cards collection, whose hook in the records keeps the holder's menu up to date. The
 * public check searches across companies, since its visitor may have no session.
 */
import { documentKind } from '@/hr/model/cards'
import { fullName } from '@/lib/people'
import { areas } from '../../accounts/areas'
import { companies } from '../../accounts/companies/records'
import { positions } from '../../accounts/positions'
import { people } from '../../accounts/users/records'
import { currentTenant } from '../../core/context'
import { dayOf, today } from '../../core/days'
import { guardedFiles, signedAddress } from '../../core/guardedFiles'
import { open } from '../../core/guards'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { json, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { permissionsOf } from '../../core/staff'
import { storePrivate } from '../../core/storage'
import { idOf, matches, max, oneOf, optional, type Rule, required, validate } from '../../core/validation'
import { picture } from '../input'
import { MAY } from '../permissions'
import { employeeFiles } from '../records'
import {
  cardOf,
  cards,
  countryKey,
  holderOf,
  newCode,
  nextNumber,
  type StoredCard,
  shownCard,
} from './records'

const permission = MAY.makeCards
const api = '/rrhh/api/credenciales'

/**
 * Makes a rule that accepts text holding JSON of one shape. The check returns the complaint when
 * it fails and false when the value is fine, so '[]' passes as a list and is refused as an object.
 */
const isJson = (kind: 'object' | 'list'): Rule => ({
  check: (value, { label }) => {
    const complaint = `El campo ${label} no se puede leer.`
    try {
      const data: unknown = JSON.parse(String(value))
      // typeof calls arrays objects too, so they are excluded by hand; null is also an 'object' to
      // typeof and is caught in the next line.
      const fits = kind === 'list' ? Array.isArray(data) : typeof data === 'object' && !Array.isArray(data)
      return (data === null || !fits) && complaint
    } catch {
      return complaint
    }
  },
})

/**
 * Creating and editing share these rules. Every field is optional, so an edit can send part of a
 * card; what is missing gets its fallback in the routes.
 */
const sentCard = (record?: StoredCard) =>
  validate(
    {
      numero_credencial: [optional, matches(/^KVR-\d{1,12}$/)],
      nombre_colaborador: [optional, max(255)],
      documento_numero: [optional, max(50)],
      pais: [optional, max(50)],
      cargo: [optional, max(255)],
      departamento: [optional, max(255)],
      whatsapp: [optional, max(50)],
      mensaje_credencial: [optional, max(500)],
      foto_url: [optional, max(2000), matches(/^(https?:\/\/|\/)/i)],
      usuario_colaborador_id: [optional, idOf(people)],
      campos_custom: [optional, max(20_000), isJson('list')],
      // With two small logos in it.
      datos_json: [optional, max(600_000), isJson('object')],
    },
    { record, labels: { datos_json: 'diseño', campos_custom: 'campos adicionales', foto_url: 'foto' } },
  )

/**
 * On creation own is undefined and every card with the number counts. On an edit the card's own id
 * is left out, or sending back its unchanged number would look like a clash.
 */
const isTaken = (numero_credencial: string | null | undefined, own?: number) =>
  cards.first(card => card.numero_credencial === numero_credencial && card.id !== own) !== undefined

/**
 * The people a card can be made for, with the values that fill its form. Somebody without
 * tipo_usuario is included, since just 'cliente' is ruled out. The list screen is handed this
 * function itself, not its result.
 */
const employees = () =>
  people
    .where(({ estado_usuario, tipo_usuario }) => estado_usuario === 'Activo' && tipo_usuario !== 'cliente')
    .map(person => {
      // The department is reached through the position, so a person without a position has neither
      // and gets null for both.
      const position = positions.find(person.id_cargo)
      return {
        id: person.id,
        nombre_completo: fullName(person),
        nombre: person.nombre,
        documento_numero: person.numero_documento ?? null,
        pais: countryKey(person),
        cargo: position?.nombre_cargo ?? null,
        departamento: areas.find(position?.id_area)?.nombre_area ?? null,
        whatsapp: person.telefono_corporativo ?? null,
        foto_url: person.foto_perfil_url ?? null,
      }
    })
    .sort((one, other) => one.nombre_completo.localeCompare(other.nombre_completo, 'es'))

/**
 * Ties three places together: the folder that uploads go to, the guard over it, and the address
 * prefix that openPhoto() recognises. They have to change as one.
 */
const PHOTOS = 'credenciales'

/** Whoever checks a card has no session here. */
const openPhoto = (url: string | null | undefined) =>
  url?.startsWith(`/storage/${PHOTOS}/`) ? signedAddress(url, 1) : url

export default [
  guardedFiles(PHOTOS, ({ user }, foto_url) => {
    // Returning an object lets the file out, undefined refuses it. Visitors without a session are
    // refused here; the public check gives them a signed address instead.
    if (!user) return undefined
    const makes = permissionsOf(user).includes(permission)
    // True when no card of this company uses the photo but one of another company does. A photo
    // just uploaded is on no card yet, so it isn't elsewhere and its maker can see it before
    // saving.
    const isElsewhere = !cards.first({ foto_url }) && cards.everywhere.first({ foto_url }) !== undefined
    // Two ways in: making cards, unless the photo belongs to another company, or having this very
    // photo on one's own card.
    return (makes && !isElsewhere) || cardOf(user.id)?.foto_url === foto_url ? {} : undefined
  }),
  get('rrhh.generador-credenciales', { permission }, () => {
    const rows = filtered(cards.all(), {
      search: ['nombre_colaborador', 'numero_credencial', 'documento_numero', 'cargo'],
      filters: ['estado'],
      sort: '-id',
      fields: ['id'],
    })
    const { data, ...place } = paginated(rows)
    return page('hr/credentials/GeneradorCredenciales', {
      // Their designs hold pictures: each comes when its card is opened.
      credenciales: { ...place, data: data.map(card => ({ ...shownCard(card), datos_json: null })) },
      colaboradores: employees,
      filters: sentFilters(),
    })
  }),
  get('rrhh.credenciales.proximo-numero', { path: `${api}/proximo-numero`, permission }, () => ({
    numero: nextNumber(),
  })),
  get('rrhh.credenciales.ver', { path: `${api}/ver/{credencial}`, permission }, ({ params }) => ({
    credencial: shownCard(cards.findOrFail(params.credencial)),
  })),
  post('rrhh.credenciales.guardar', { path: `${api}/guardar`, permission }, () => {
    const values = sentCard()
    // The wanted number is a proposal shown earlier by proximo-numero; nothing reserves it in
    // between.
    const { numero_credencial: wanted, pais, documento_numero } = values
    // The spread comes first so that the fields below win over what was sent. The holder is the
    // person chosen, else whoever has the document in that country, else null. Creating the card
    // also sets off the hook that puts it in the holder's menu.
    const card = cards.create({
      ...values,
      // A colleague may have taken it since it was shown.
      numero_credencial: wanted && !isTaken(wanted) ? wanted : nextNumber(),
      tipo_documento: documentKind(pais),
      usuario_colaborador_id: values.usuario_colaborador_id ?? holderOf(pais, documento_numero)?.id ?? null,
      estado: 'activa',
      codigo: newCode(),
      empresa_id: currentTenant(),
    })
    return { success: true, message: 'Credencial guardada correctamente', credencial: shownCard(card) }
  }),
  put(
    'rrhh.credenciales.actualizar',
    { path: `${api}/actualizar/{credencial}`, permission },
    ({ params }) => {
      // find() and not findOrFail(), so that the 404 can carry eliminada and tell the screen that
      // saving again will create a new card.
      const record = cards.find(params.credencial)
      if (!record)
        return json(
          {
            success: false,
            eliminada: true,
            message: 'Alguien eliminó esta credencial. Si la guardas otra vez, se crea de nuevo.',
          },
          404,
        )
      // The number and the holder are taken out of values, because each is written back below
      // under a condition of its own.
      const { numero_credencial, usuario_colaborador_id, ...values } = sentCard(record)
      // A number left out or taken by another card changes nothing: the card keeps the one it has,
      // and the answer carries the card as stored.
      const isFree = numero_credencial && !isTaken(numero_credencial, record.id)
      const card = cards.update(record.id, {
        ...values,
        tipo_documento: documentKind(values.pais ?? record.pais),
        ...(isFree && { numero_credencial }),
        // Nobody loses their card because an edit names no one.
        ...(usuario_colaborador_id && { usuario_colaborador_id }),
      })
      return { success: true, message: 'Credencial actualizada correctamente', credencial: shownCard(card) }
    },
  ),
  put('rrhh.credenciales.estado', { path: `${api}/estado/{credencial}`, permission }, ({ params }) => {
    // 'revocada' takes the card out of cardOf(), while an 'inactiva' one can still be shown to its
    // holder, though the public check calls it invalid.
    const { estado } = validate({ estado: [required, oneOf('activa', 'inactiva', 'revocada')] })
    cards.update(cards.findOrFail(params.credencial).id, { estado })
    return { success: true }
  }),
  del('rrhh.credenciales.eliminar', { path: `${api}/eliminar/{credencial}`, permission }, ({ params }) => {
    // Removes the record for good, so its QR code then finds nothing; revoking keeps the card and
    // still shows the name.
    cards.remove(cards.findOrFail(params.credencial).id)
    return { success: true, message: 'Credencial eliminada permanentemente' }
  }),
  post('rrhh.credenciales.foto', { path: `${api}/foto`, permission }, async () => {
    const { foto } = validate({ foto: [required, picture, max(10_240)] })
    return { success: true, url: `/storage/${await storePrivate(foto, PHOTOS)}` }
  }),

  get('mi-panel.mi-credencial', ({ user }) => {
    const card = cardOf(user.id)
    return page('hr/credentials/MiCredencial', { credencial: card ? shownCard(card) : null })
  }),
  get('credencial.show', { path: '/credencial/{codigo}', guard: open }, ({ params }) => {
    const card = cards.everywhere.first({ codigo: params.codigo })
    // A card may have no linked person. Then holder is undefined, and the card's own state alone
    // decides.
    const holder = people.everywhere.find(card?.usuario_colaborador_id)
    // Whoever no longer works here may still carry it, also while nobody has closed their account.
    const until = dayOf(employeeFiles.everywhere.first({ user_id: holder?.id })?.fecha_termino)
    // The empty text has to be ruled out first: '' sorts before every date and would make an
    // open-ended contract look finished.
    const isOver = until !== '' && until < today()
    const hasLeft = holder !== undefined && (holder.estado_usuario !== 'Activo' || isOver)
    // Worked out at each visit and not stored, so a card counts again as soon as its holder's
    // account or contract does. An unknown code gives false too.
    const valida = card?.estado === 'activa' && !hasLeft
    const nombre = card?.nombre_colaborador ?? null
    // Stops before any contact details are gathered: an invalid card gives its name, an unknown
    // code gives no holder at all.
    if (!card || !valida)
      return page('hr/credentials/ValidarCredencial', { valida, titular: card && { nombre } })
    const company = companies.find(card.empresa_id)
    // The card's own values go first and the person's account fills the gaps. The photo passes
    // through openPhoto(), because its plain address is refused to a visitor without a session.
    return page('hr/credentials/ValidarCredencial', {
      valida,
      titular: {
        nombre,
        foto: openPhoto(card.foto_url) ?? holder?.foto_perfil_url ?? null,
        cargo: card.cargo ?? null,
        empresa: company?.nombre_empresa ?? null,
        lugar: company?.direccion_empresa ?? null,
        correo: holder?.email ?? null,
        telefono: card.whatsapp ?? holder?.telefono_corporativo ?? null,
        emitida: card.created_at,
      },
    })
  }),
]
