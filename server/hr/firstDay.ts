/*
 * Fills the lists that are alike for every company: pension funds, health and accident insurers,
 * titles, document kinds, causes of termination and the days of the week. Loading the module hands
 * the function to onFirstDay and creates nothing by itself. The loops don't look for rows already
 * there, so they expect empty lists.
 */
import { onFirstDay } from '../accounts/companies/firstDay'
import {
  academicTitles,
  accidentInsurers,
  documentKinds,
  healthInsurers,
  pensionFunds,
  terminationCauses,
  weekdayEntries,
} from './records'

/** What the law and the country give every employer: the choices of an employee's file. */
export function fillNationalLists() {
  // The commission is a percent, as payrollOf reads it: 1.27 takes 12.700 from a pay of 1.000.000.
  for (const [nombre, comision] of [
    ['Capital', 1.44],
    ['Cuprum', 1.44],
    ['Habitat', 1.27],
    ['Modelo', 0.58],
    ['PlanVital', 1.16],
    ['ProVida', 1.45],
    ['Uno', 0.46],
  ] as const)
    pensionFunds.create({ nombre, comision })
  for (const nombre of ['Banmédica', 'Colmena', 'Consalud', 'Cruz Blanca', 'Nueva Masvida', 'Vida Tres'])
    healthInsurers.create({ nombre })
  // payrollOf falls back on the same 0.9 by a constant of its own, so a change here doesn't reach
  // it.
  for (const nombre of ['ACHS', 'IST', 'Mutual de Seguridad']) accidentInsurers.create({ nombre, tasa: 0.9 })
  for (const [nombre, nivel] of [
    ['Técnico en Telecomunicaciones', 'tecnica'],
    ['Técnico en Electricidad', 'tecnica'],
    ['Ingeniería Comercial', 'universitaria'],
    ['Ingeniería Civil Informática', 'universitaria'],
    ['Contador Auditor', 'universitaria'],
    ['Psicología', 'universitaria'],
    ['Magíster en Gestión de Personas', 'postgrado'],
  ] as const)
    academicTitles.create({ nombre, nivel })
  for (const [nombre, requiere_vencimiento] of [
    ['Contrato de trabajo', false],
    ['Cédula de identidad', true],
    ['Certificado de antecedentes', true],
    ['Certificado de estudios', false],
    ['Licencia de conducir', true],
    ['Finiquito', false],
  ] as const)
    documentKinds.create({ nombre, requiere_vencimiento })
  for (const [nombre, articulo] of [
    ['Renuncia voluntaria', '159 N° 2'],
    ['Vencimiento del plazo', '159 N° 4'],
    ['Mutuo acuerdo', '159 N° 1'],
    ['Necesidades de la empresa', '161'],
  ] as const)
    terminationCauses.create({ nombre, articulo })
  // The order of the names gives the numbers: Lunes is 1, Domingo 7, and the first five are
  // active.
  for (const [index, nombre] of [
    'Lunes',
    'Martes',
    'Miércoles',
    'Jueves',
    'Viernes',
    'Sábado',
    'Domingo',
  ].entries())
    weekdayEntries.create({ nombre, dia: index + 1, activo: index < 5 })
}

onFirstDay(fillNationalLists)
