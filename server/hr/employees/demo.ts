/*
 * Gives the demo employees a personnel file each, then their plans and days of attendance. Nothing
 * is random: the position of a person in the list, turn, picks each varying value, so the same
 * people always get the same contract and pay. A few are left without a file on purpose, so the
 * screen for creating one has somebody to offer.
 */
import { people } from '../../accounts/users/records'
import { dayIn } from '../../core/days'
import { accountKinds, banks } from '../../finance/records'
import { FIELD, fillDays, fillPlans, fillSchedules, NIGHT, OFFICE } from '../attendance/demoDays'
import { accidentInsurers, employeeFiles, healthInsurers, pensionFunds } from '../records'

const JAVIERA = 6
/** Nobody has opened a file for them yet. */
const WITHOUT_FILE = [JAVIERA, 7, 96]
const AT_NIGHT = 95

/**
 * The id is looked at before the roles, so person 95 works at night whatever their role.
 */
const scheduleFor = ({ id, roles }: { id: number; roles: string[] }) => {
  if (id === AT_NIGHT) return NIGHT
  return roles.includes('Técnico') ? FIELD : OFFICE
}

/**
 * Goes round a list: turn 4 in a list of three takes index 1. An empty list gives undefined, since
 * the remainder is then NaN.
 */
const of = <Row>(rows: readonly Row[], turn: number): Row | undefined => rows[turn % rows.length]

export default function demo() {
  // Comes before the loop, whose files each refer to a schedule through scheduleFor().
  fillSchedules()
  // The same test as isEmployee() in the employees' routes, less those without a file; no
  // tipo_usuario counts as 'colaborador'.
  const employees = people.where(
    ({ id, estado_usuario, tipo_usuario }) =>
      estado_usuario === 'Activo' &&
      (tipo_usuario ?? 'colaborador') === 'colaborador' &&
      !WITHOUT_FILE.includes(id),
  )
  for (const [turn, person] of employees.entries()) {
    // True for turns 1, 5, 9 and so on. It switches all the health fields together, so a file has
    // either a fonasa_tramo or an isapre with its amount.
    const isInsuredPrivately = turn % 4 === 1
    // Base pay runs from 620,000 at turn 0 to 1,780,000 at turn 8, then starts over. A hiring date
    // on the account wins over the invented one, which lies 90 days further back with each turn.
    employeeFiles.create({
      user_id: person.id,
      numero_ficha: `F-${String(person.id).padStart(4, '0')}`,
      nacionalidad: 'Chilena',
      estado_civil: turn % 2 ? 'Soltero/a' : 'Casado/a',
      region: 'Metropolitana de Santiago',
      comuna: 'Santiago',
      contacto_emergencia_nombre: of(['Rosa Fuentes', 'Luis Araya', 'Elena Soto'], turn),
      contacto_emergencia_telefono: '+56 9 8123 4567',
      contacto_emergencia_parentesco: of(['Madre', 'Pareja', 'Hermana'], turn),
      fecha_ingreso: person.fecha_ingreso ?? dayIn(-700 - turn * 90),
      tipo_contrato: turn % 7 === 3 ? 'Plazo fijo' : 'Indefinido',
      modalidad_trabajo: turn % 5 === 2 ? 'hibrido' : 'presencial',
      jornada_laboral: 'Completa',
      id_horario_trabajo: scheduleFor(person),
      horas_semanales: 44,
      supervisor_id: 2,
      sucursal: 'Casa matriz',
      sueldo_base: 620_000 + (turn % 9) * 145_000,
      tipo_sueldo: 'Mensual',
      gratificacion: 'legal',
      forma_pago: 'Transferencia',
      id_banco: of(banks.all(), turn)?.id,
      id_tipo_cuenta_banco: of(accountKinds.all(), turn)?.id,
      banco_numero_cuenta: String(10_200_300 + turn * 7919),
      moneda_pago: 'CLP',
      sistema_salud: isInsuredPrivately ? 'isapre' : 'fonasa',
      fonasa_tramo: isInsuredPrivately ? null : 'C',
      id_isapre: isInsuredPrivately ? of(healthInsurers.all(), turn)?.id : null,
      isapre_cotizacion_uf: isInsuredPrivately ? 3.2 : null,
      id_afp: of(pensionFunds.all(), turn)?.id,
      id_mutual: accidentInsurers.all()[0]?.id,
      tiene_apv: false,
      seguro_cesantia: true,
      dias_vacaciones_base: 15,
      dias_vacaciones_pendientes: turn % 12,
      talla_camisa: of(['S', 'M', 'L'], turn),
      estudios: [{ nivel: 'media', institucion: 'Liceo Municipal', estado: 'completo' }],
    })
  }
  fillPlans()
  fillDays([2, 3, 4, 5, AT_NIGHT])
}
