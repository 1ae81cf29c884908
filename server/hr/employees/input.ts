/*
 * Turns the form of an employee file into checked values. A table pairs each field with its rules,
 * and the visitor's rights thin out that table before validation, so a field they may not write is
 * dropped without an error. What passes is then laid over the stored record, because the first and
 * last day of work have to agree even if just one of them was sent. The rules for the rows of
 * studies are kept apart and exported, as they belong to a list and not to the file itself.
 */
import { type FileRights, mayWrite, STUDY_LEVELS, STUDY_STATES } from '@/hr/model/employeeChoices'
import type { EmployeeFileRecord } from '@/hr/model/employees'
import { cities, countries, regions } from '../../accounts/geography/records'
import type { Visit } from '../../core/context'
import { dayOf } from '../../core/days'
import { invalid } from '../../core/refusals'
import { permissionsOf, users } from '../../core/staff'
import {
  date,
  flag,
  idOf,
  integer,
  max,
  min,
  number,
  oneOf,
  optional,
  type Rules,
  validate,
} from '../../core/validation'
import { accountKinds, banks, costCentres } from '../../finance/records'
import { schedules } from '../attendance/records'
import { MAY } from '../permissions'
import { academicTitles, accidentInsurers, healthInsurers, pensionFunds } from '../records'

const text = [optional, max(255)] as const
const long = [optional, max(3000)] as const
const day = [optional, date] as const
/**
 * Takes decimals, unlike the counts below: a salary of 40.5 in UF has to pass as well as one of
 * 900000 in pesos.
 */
const amount = [optional, number, min(0), max(999_999_999)] as const
const count = [optional, integer, min(0), max(365)] as const

/**
 * Also the list of what can be written: sentFile takes its names from here, so a new column stays
 * out of reach until it has a rule.
 */
const FIELDS: Rules = {
  numero_ficha: text,
  apellido_materno: text,
  sexo: text,
  estado_civil: text,
  nacionalidad: text,
  id_pais: [optional, idOf(countries)],
  id_region: [optional, idOf(regions)],
  id_ciudad: [optional, idOf(cities)],
  region: text,
  comuna: text,
  titulo_profesional: text,
  contacto_emergencia_nombre: text,
  contacto_emergencia_telefono: text,
  contacto_emergencia_parentesco: text,
  fecha_ingreso: day,
  fecha_inicio_contrato: day,
  fecha_renovacion: day,
  fecha_termino: day,
  causal_termino: text,
  tipo_contrato: text,
  modalidad_contrato: text,
  modalidad_trabajo: text,
  jornada_laboral: text,
  id_horario_trabajo: [optional, idOf(schedules)],
  horas_semanales: [optional, number, min(0), max(168)],
  supervisor_id: [optional, idOf(users)],
  centro_costo_id: [optional, idOf(costCentres)],
  centro_costo: text,
  sucursal: text,
  anexo_telefono: text,
  sueldo_base: amount,
  tipo_sueldo: text,
  gratificacion: text,
  forma_pago: text,
  id_banco: [optional, idOf(banks)],
  id_tipo_cuenta_banco: [optional, idOf(accountKinds)],
  banco_numero_cuenta: text,
  moneda_pago: text,
  sistema_salud: text,
  fonasa_tramo: text,
  id_afp: [optional, idOf(pensionFunds)],
  id_isapre: [optional, idOf(healthInsurers)],
  isapre_plan: text,
  isapre_cotizacion_uf: [optional, number, min(0), max(1000)],
  id_mutual: [optional, idOf(accidentInsurers)],
  tiene_apv: [flag],
  apv_monto: amount,
  apv_regimen: text,
  seguro_cesantia: [flag],
  dias_vacaciones_base: count,
  dias_vacaciones_progresivos: count,
  dias_vacaciones_pendientes: [optional, number, min(0), max(365)],
  fecha_ultima_vacacion: day,
  cargas_simples: count,
  cargas_maternales: count,
  cargas_invalidas: count,
  talla_camisa: text,
  talla_pantalon: text,
  talla_zapato: text,
  licencia_conducir_clase: text,
  licencia_conducir_vencimiento: day,
  codigo_tarjeta_acceso: text,
  observaciones: long,
}

const year = [optional, integer, min(1930), max(2100)] as const
/**
 * The `*` stands for the position of a row, so each study is checked by itself. Levels and states
 * come from the lists of the model, and a choice added there is accepted here too.
 */
export const STUDIES = {
  'estudios.*.nivel': [optional, oneOf(...STUDY_LEVELS.map(({ value }) => value))],
  'estudios.*.institucion': text,
  'estudios.*.titulo_obtenido': text,
  'estudios.*.id_titulo_academico': [optional, idOf(academicTitles)],
  'estudios.*.especialidad': text,
  'estudios.*.anio_inicio': year,
  'estudios.*.anio_termino': year,
  'estudios.*.estado': [optional, oneOf(...STUDY_STATES.map(({ value }) => value))],
  'estudios.*.observaciones': long,
} as const

export const LABELS = {
  id_afp: 'AFP',
  id_isapre: 'Isapre',
  id_banco: 'banco',
  user_id: 'colaborador',
  id_horario_trabajo: 'horario',
  'estudios.*.id_titulo_academico': 'título',
  'estudios.*.anio_inicio': 'año de inicio',
  'estudios.*.anio_termino': 'año de término',
}

/**
 * The three rights are independent of each other: whoever may edit pay can't edit the rest through
 * that right alone.
 */
export function rightsOf({ user }: Visit): FileRights {
  const held = permissionsOf(user)
  return {
    canEdit: held.includes(MAY.editEmployees),
    canEditPrevisional: held.includes(MAY.editPension),
    canEditSalario: held.includes(MAY.editPay),
  }
}

/** The fields that were sent and that their sender may write. */
export function sentFile(visit: Visit, record?: EmployeeFileRecord): Partial<EmployeeFileRecord> {
  const rights = rightsOf(visit)
  // Filtering comes before validation, so even a malformed salary raises no error for somebody who
  // may not write salaries.
  const rules = Object.fromEntries(Object.entries(FIELDS).filter(([name]) => mayWrite(name, rights)))
  const values = validate(rules, { labels: LABELS, record }) as Partial<EmployeeFileRecord>
  // Sent values win over stored ones. A date sent as null clears the stored one, while a date that
  // wasn't sent leaves it in place; a new file has no record and counts with the sent values
  // alone.
  const { fecha_ingreso, fecha_termino } = { ...record, ...values }
  // The order is checked only when one of the two dates changes, so other fields of a file whose
  // stored dates already disagree can still be saved. An end on the first day itself passes.
  const isDated = fecha_ingreso !== record?.fecha_ingreso || fecha_termino !== record?.fecha_termino
  // Their card, their pay and their days would end at once. Whoever comes back has no end any more.
  if (isDated && fecha_ingreso && fecha_termino && dayOf(fecha_termino) < dayOf(fecha_ingreso))
    throw invalid({ fecha_termino: 'El término es anterior al ingreso.' })
  return values
}
