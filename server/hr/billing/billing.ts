/*
 * Lets whoever holds the paying permission go through the technicians' billing month by month: add
 * and remove bonuses, decide on fee receipts, mark months as paid, undo that, and mail a
 * statement. Totals are worked out anew on each request: askedMonth fixes the month, visitsOf
 * groups its visits by person, and billingOf joins them with bonuses, receipt and payment.
 * Approving a receipt or paying a month stores a settled copy of the visits, which visitsOf then
 * prefers to the live ones. A paid month refuses bonus changes until its payment is removed.
 */
import {
  type BillingVisitRecord,
  periodName,
  pesos,
  type TechnicianBillingRecord,
  totalToPay,
  visitWorth,
  worthOf,
} from '@/hr/model/billing'
import { fullName } from '@/lib/people'
import { storageUrl } from '@/lib/storageUrl'
import { ownAddress } from '../../core/address'
import { nowIso } from '../../core/clock'
import type { Visit } from '../../core/context'
import { shownMoment, today } from '../../core/days'
import { sendMail } from '../../core/outbox'
import { page } from '../../core/replies'
import { del, get, post, urlOf } from '../../core/routes'
import { personName, type StaffUser, technicians, users } from '../../core/staff'
import { date, integer, max, min, number, oneOf, optional, required, validate } from '../../core/validation'
import { notify } from '../../shell/notify'
import { MAY } from '../permissions'
import { isOwnMatter } from '../rights'
import { accountOf, askedMonth, bonuses, feeReceipts, flatVisit, payments, settle, visitsOf } from './records'

const permission = MAY.payTechnicians
const PATH = '/rrhh/facturacion-tecnicos'
const on = (last: string) => ({ path: `${PATH}/${last}`, permission })
/**
 * The same ranges that askedMonth accepts, so a month that passes here is never swapped there for
 * the present one.
 */
const MONTH = {
  mes: [required, integer, min(1), max(12)],
  anio: [required, integer, min(2000), max(2100)],
} as const

type Month = ReturnType<typeof askedMonth>
type Visits = ReturnType<typeof visitsOf>

/**
 * Takes the visits of everybody, so the index reads them once and not once per person. Somebody
 * without visits gets an empty list and zero counts. sin_exito is what remains: of 7 visits with 5
 * 'exitoso' it is 2, whatever result the others carry.
 */
function billingOf(person: Pick<StaffUser, 'id' | 'nombre' | 'apellido'>, month: Month, all: Visits) {
  const visitas = all.get(person.id) ?? []
  const exitosas = visitas.filter(({ resultado }) => resultado === 'exitoso').length
  return {
    tecnico_id: person.id,
    nombre: fullName(person),
    email: users.find(person.id)?.email ?? null,
    email_personal: null,
    exitosas,
    sin_exito: visitas.length - exitosas,
    monto_visitas: worthOf(visitas, flatVisit()),
    ...accountOf(person.id, month),
  } satisfies TechnicianBillingRecord
}

const no = (message: string) => ({ success: false, message })
/**
 * A month counts as paid because a payment record exists for it; there is no separate flag to keep
 * in step.
 */
const isPaid = (tecnico_id: number, { mes, anio }: { mes: number; anio: number }) =>
  payments.first({ tecnico_id, mes, anio }) !== undefined
const PAID = 'El mes ya está pagado: deshaz el pago para cambiar sus bonos.'
const OWN = 'Es tu propia facturación: la decide otra persona.'
/**
 * Looks among all users and not just technicians(), because the index also lists people who no
 * longer are technicians.
 */
const asked = ({ params }: Visit) => users.findOrFail(params.tecnico)

/**
 * The visits must be the list that the billing was computed from, or the lines won't add up to the
 * total. visitsOf skips visits without a closing date, which is why fecha_cierre can be asserted.
 * Without bonuses their heading and blank line drop out.
 */
function statement(billing: TechnicianBillingRecord, visitas: BillingVisitRecord[], month: Month): string {
  const { nombre, bonos, exitosas, sin_exito } = billing
  return [
    `Hola ${nombre}:`,
    `Esta es tu facturación de ${periodName(month)}.`,
    '',
    `Visitas exitosas: ${exitosas}. Sin éxito: ${sin_exito}.`,
    ...visitas.map(
      visit =>
        `- ${shownMoment(visit.fecha_cierre!)} · ${visit.incidente_numero} · ${visit.nombre_fantasia}: ${pesos(visitWorth(visit, flatVisit()))}`,
    ),
    ...(bonos.length
      ? ['', 'Bonos:', ...bonos.map(({ motivo, monto }) => `- ${motivo}: ${pesos(monto)}`)]
      : []),
    '',
    `Total a pagar: ${pesos(totalToPay(billing))}`,
    `Revísala y sube tu boleta en ${ownAddress()}${urlOf('rrhh.mi-facturacion')}`,
  ].join('\n')
}

export default [
  get('rrhh.facturacion-tecnicos.index', { permission }, ({ query }) => {
    // A missing or impossible part of the query is replaced on its own: mes=13 with anio=2024
    // gives the present month of 2024.
    const month = askedMonth(query)
    const visits = visitsOf(month)
    const known = technicians()
    const ids = new Set(known.map(({ id }) => id))
    // Whoever left since is still paid for their visits and bonuses.
    const { mes, anio } = month
    // Being a set, it lists somebody with both visits and a bonus just once.
    const earning = new Set([...visits.keys(), ...bonuses.where({ mes, anio }).map(one => one.tecnico_id)])
    // Ids already among the technicians, and ids without a user, become empty arrays that flatMap
    // drops.
    const others = [...earning].flatMap(id => (ids.has(id) ? [] : (users.find(id) ?? [])))
    return page('hr/billing/TechnicianBillingIndex', {
      tecnicos: [...known, ...others].map(person => billingOf(person, month, visits)),
      periodo: month,
      valorVisita: flatVisit(),
    })
  }),

  get('rrhh.facturacion-tecnicos.visitas', on('{tecnico}/visitas'), visit => ({
    visitas: visitsOf(askedMonth(visit.query)).get(asked(visit).id) ?? [],
  })),

  post('rrhh.facturacion-tecnicos.bonos.store', on('{tecnico}/bonos'), visit => {
    const { id } = asked(visit)
    const values = validate({
      ...MONTH,
      monto: [required, integer, min(1), max(99_999_999)],
      motivo: [required, max(255)],
    })
    if (isOwnMatter(id, permission)) return no(OWN)
    // Comes after validation because the month to look up is in the submitted values.
    if (isPaid(id, values)) return no(PAID)
    // tecnico_id comes from the path and not from the form, and is left out of the bonus sent
    // back.
    const { tecnico_id: _, ...bono } = bonuses.create({ ...values, tecnico_id: id })
    return { success: true, message: 'Bono agregado', bono }
  }),
  del('rrhh.facturacion-tecnicos.bonos.destroy', on('bonos/{bono}'), ({ params }) => {
    const bonus = bonuses.find(params.bono)
    // Gone is gone, whoever took it away.
    if (!bonus) return { success: true, message: 'Bono eliminado' }
    if (isOwnMatter(bonus.tecnico_id, permission)) return no(OWN)
    // The stored bonus carries its own technician and month, so both checks rest on the record and
    // on nothing in the request but its id.
    if (isPaid(bonus.tecnico_id, bonus)) return no(PAID)
    bonuses.remove(bonus.id)
    return { success: true, message: 'Bono eliminado' }
  }),

  post('rrhh.facturacion-tecnicos.boletas.revisar', on('boletas/{boleta}/revisar'), ({ params, user }) => {
    const receipt = feeReceipts.findOrFail(params.boleta)
    if (isOwnMatter(receipt.tecnico_id, permission)) return no(OWN)
    const { estado, observaciones, archivo_url, visto } = validate({
      estado: [required, oneOf('aprobada', 'rechazada')],
      observaciones: [optional, max(1000)],
      archivo_url: [optional, max(500)],
      visto: [optional, max(20)],
    })
    // The reviewer's page sends the address of the file it showed. If the technician has handed in
    // another since, the addresses differ and the decision would fall on a file nobody looked at.
    if (archivo_url && archivo_url !== storageUrl(receipt.archivo))
      return no('El técnico reemplazó el archivo mientras lo revisabas: míralo antes de decidir.')
    // Somebody who saw 'pendiente' can't overrule a colleague's 'aprobada' unawares, while the
    // reviewer who made that decision may still change it from an old page.
    if (visto && visto !== receipt.estado && receipt.revisado_por_id !== user.id)
      return no(
        `${personName(receipt.revisado_por_id) ?? 'Alguien'} revisó esta boleta mientras la veías: ahora está ${receipt.estado}.`,
      )
    // Approval stores the visits with today's worth; rejection clears them, so the month follows
    // the live visits again unless a payment holds its own copy. Blank remarks leave the earlier
    // ones in place.
    feeReceipts.update(receipt.id, {
      estado,
      observaciones: observaciones || receipt.observaciones,
      revisado_por_id: user.id,
      revisado_at: nowIso(),
      visitas: estado === 'aprobada' ? settle(receipt.tecnico_id, askedMonth(receipt)) : null,
    })
    // One that was rejected isn't paid until they hand in another.
    if (receipt.tecnico_id !== user.id)
      notify({
        usuario_id: receipt.tecnico_id,
        tipo: estado === 'aprobada' ? 'aprobacion' : 'rechazo',
        titulo: `Boleta ${estado}`,
        mensaje: `${periodName(receipt)}${observaciones ? `: ${observaciones}` : ''}`,
        url: urlOf('rrhh.mi-facturacion', { mes: receipt.mes, anio: receipt.anio }),
      })
    return { success: true, message: `Boleta ${estado}` }
  }),

  post('rrhh.facturacion-tecnicos.marcar-pagado', on('{tecnico}/marcar-pagado'), visit => {
    const person = asked(visit)
    if (isOwnMatter(person.id, permission)) return no(OWN)
    const { mes, anio, monto } = validate({ ...MONTH, monto: [required, number, min(0)] })
    const month = askedMonth({ mes, anio })
    if (isPaid(person.id, month)) return no('Este mes ya estaba marcado como pagado.')
    // Recomputed here and compared with the sum the payer saw. If the page showed 150.000 and a
    // bonus of 25.000 came in meanwhile, the total is 175.000 and nothing is recorded.
    const total = totalToPay(billingOf(person, month, visitsOf(month)))
    if (total !== monto) return no(`El total cambió mientras lo revisabas: ahora es ${pesos(total)}.`)
    payments.create({
      tecnico_id: person.id,
      mes,
      anio,
      monto: total,
      fecha_pago: today(),
      marcado_por_id: visit.user.id,
      visitas: settle(person.id, month),
    })
    return { success: true, message: 'Mes marcado como pagado' }
  }),
  post('rrhh.facturacion-tecnicos.desmarcar-pagado', on('{tecnico}/desmarcar-pagado'), visit => {
    const { id } = asked(visit)
    if (isOwnMatter(id, permission)) return no(OWN)
    const payment = payments.first({ tecnico_id: id, ...validate(MONTH) })
    // The settled visits go with the payment, though those of an approved receipt still hold.
    // Without a payment there is nothing to undo and the answer is the same.
    if (payment) payments.remove(payment.id)
    return { success: true, message: 'Pago deshecho' }
  }),

  post('rrhh.facturacion-tecnicos.enviar-mail', on('{tecnico}/enviar-mail'), visit => {
    const person = asked(visit)
    const { fecha_desde } = validate({ fecha_desde: [required, date], fecha_hasta: [required, date] })
    // The mail covers the whole calendar month in which fecha_desde falls: '2024-03-15' gives all
    // of March 2024.
    const [anio, mes] = fecha_desde.split('-')
    const month = askedMonth({ mes: Number(mes), anio })
    const visits = visitsOf(month)
    const billing = billingOf(person, month, visits)
    const to = billing.email_personal || billing.email
    if (!to) return no('Este técnico no tiene email registrado')
    sendMail(
      to,
      `Tu facturación de ${periodName(month)}`,
      statement(billing, visits.get(person.id) ?? [], month),
    )
    return { success: true, message: `Facturación enviada a ${to}` }
  }),
]
