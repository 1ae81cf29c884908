/*
 * Stores the ID cards and answers the questions about them: the next number, whose document it is,
 * and which card a person shows. A flag on each person, tieneCredencial, repeats whether they have
 * a card; the hook at the end recomputes it through tellHolder() whenever a card is saved. Change
 * cards through the collection, or that flag falls behind.
 */
import { randomBytes } from 'node:crypto'
import type { IdCardRecord } from '@/hr/model/cards'
import { plainText } from '@/lib/plainText'
import { countries } from '../../accounts/geography/records'
import { type Person, people } from '../../accounts/users/records'
import { ownAddress } from '../../core/address'
import { collection } from '../../core/records'
import { urlOf } from '../../core/routes'

export type StoredCard = Omit<IdCardRecord, 'qr_data' | 'foto_url_calculada'> & {
  empresa_id: number
  /** Opens the public check. Numbers could be counted through, this can't. */
  codigo: string
}

export const cards = collection<StoredCard>('credenciales', {
  tenant: 'empresa_id',
  defaults: { estado: 'activa', pais: 'chile' },
})

/**
 * Twelve random bytes make 16 characters that can stand in an address without escaping.
 */
export const newCode = () => randomBytes(12).toString('base64url')

const PREFIX = 'KVR-'
/**
 * 'KVR-1042' gives 1042; a rest that isn't a number gives 0, so that one odd card can't turn the
 * maximum into NaN.
 */
const numberOf = ({ numero_credencial }: StoredCard) => Number(numero_credencial.slice(PREFIX.length)) || 0

/**
 * With no cards the first is KVR-1001; with 1042 as the highest the next is KVR-1043. Gaps lower
 * down aren't filled.
 */
export const nextNumber = () => `${PREFIX}${Math.max(1000, ...cards.all().map(numberOf)) + 1}`

/** With what the server alone knows. */
export const shownCard = (card: StoredCard): IdCardRecord => {
  // Takes the code and the company out of the record; the code goes on solely inside qr_data.
  const { codigo, empresa_id: _, ...record } = card
  return {
    ...record,
    qr_data: `${ownAddress()}${urlOf('credencial.show', { codigo })}`,
    foto_url_calculada: people.find(card.usuario_colaborador_id)?.foto_perfil_url ?? null,
  }
}

/** "chile" */
export const countryKey = ({ id_pais }: Person) => plainText(countries.find(id_pais)?.nombre_pais ?? 'chile')

/**
 * '12.345.678-K' becomes '12345678-k': dots and spaces go, the dash stays.
 */
const withoutDots = (text: string | null | undefined) => (text ?? '').replace(/[.\s]/g, '').toLowerCase()

/** Who has this document in this country. */
export function holderOf(country: string | null | undefined, document: string | null | undefined) {
  const wanted = withoutDots(document)
  // Without this, an empty document would match the first person who has none.
  if (!wanted) return undefined
  return people.first(
    person =>
      withoutDots(person.numero_documento) === wanted && countryKey(person) === plainText(country || 'chile'),
  )
}

/** The card that somebody shows: the newest that nobody revoked, a valid one first. */
export function cardOf(userId: number): StoredCard | undefined {
  const own = cards.where(card => card.usuario_colaborador_id === userId && card.estado !== 'revocada')
  return own.findLast(({ estado }) => estado === 'activa') ?? own.at(-1)
}

/** The menu offers the card to those who have one. */
export function tellHolder(userId: number | null | undefined): void {
  const person = people.find(userId)
  if (!person) return
  const tieneCredencial = cardOf(person.id) !== undefined
  // Writes on a difference alone; a flag never set counts as false.
  if (Boolean(person.tieneCredencial) !== tieneCredencial) people.update(person.id, { tieneCredencial })
}

// A card moved from person 6 to person 7 changes both menus, so the former holder is told as well.
// For a new card before is undefined, and tellHolder() returns without finding anybody.
cards.whenSaved(({ record, before }) => {
  tellHolder(record.usuario_colaborador_id)
  if (before?.usuario_colaborador_id !== record.usuario_colaborador_id)
    tellHolder(before?.usuario_colaborador_id)
})
