/*
 * Fills the demo company with one card for each technician but Javiera, built from the person's
 * account, position and area. The cards are created one by one through the same collection the
 * application uses, so numbers and menu flags come about as they do there.
 */
import { DEFAULT_MESSAGE, documentKind, FIRST_DESIGN } from '@/hr/model/cards'
import { fullName } from '@/lib/people'
import { areas } from '../../accounts/areas'
import { positions } from '../../accounts/positions'
import { people } from '../../accounts/users/records'
import { currentTenant } from '../../core/context'
import { cards, newCode, nextNumber, tellHolder } from './records'

/** She starts this week: her file and her card are still to be made. */
const JAVIERA = 6

/** The technicians have their cards, one of them in another colour and one no longer valid. */
export default function demo() {
  const technicians = people.where(({ id, roles }) => roles.includes('Técnico') && id !== JAVIERA)
  // The index varies the data: the second technician gets another theme, the third a revoked card,
  // and the blood group alternates.
  for (const [index, person] of technicians.entries()) {
    const position = positions.find(person.id_cargo)
    // nextNumber() reads the cards already stored, so each has to be created before the next is
    // built, or they would share a number.
    cards.create({
      empresa_id: currentTenant(),
      codigo: newCode(),
      numero_credencial: nextNumber(),
      nombre_colaborador: fullName(person),
      tipo_documento: documentKind('chile'),
      documento_numero: person.numero_documento ?? null,
      pais: 'chile',
      cargo: position?.nombre_cargo ?? 'Técnico',
      departamento: areas.find(position?.id_area)?.nombre_area ?? null,
      whatsapp: person.telefono_corporativo ?? null,
      mensaje_credencial: DEFAULT_MESSAGE,
      usuario_colaborador_id: person.id,
      campos_custom: JSON.stringify([{ etiqueta: 'Grupo sanguíneo', valor: index % 2 ? 'O+' : 'A+' }]),
      datos_json: JSON.stringify({
        ...FIRST_DESIGN,
        ...(index === 1 && { theme: { principal: '#047857', acento: '#f59e0b', texto: '#0f172a' } }),
      }),
      estado: index === 2 ? 'revocada' : 'activa',
    })
  }
  // Goes over everybody, so those without a card end with a correct flag too.
  for (const { id } of people.all()) tellHolder(id)
}
