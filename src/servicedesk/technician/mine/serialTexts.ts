/*
 * Holds the states a terminal can have on the board, with their labels, and turns a terminal into
 * search texts and CSV cells. The state table is the source of the SerialState type, and columns,
 * looks and labels all build on it.
 */
import type { Cell } from '@/lib/csv'
import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'

type Serial = TerminalSerialRecord

/** The states that this board knows, in the order of a terminal's way back. Others show as they are stored. */
const SERIAL_STATES = {
  atendida: 'Atendida',
  retirada: 'Retirada',
  verificada: 'Verificada',
  devuelta: 'Devuelta',
  descartada: 'Descartada',
}
/**
 * Derived from the table, so a state added there must also get a look in SERIAL_LOOKS before the
 * code compiles.
 */
export type SerialState = keyof typeof SERIAL_STATES

/**
 * `hasOwn` and not `in`, which would also accept inherited names such as "toString".
 */
export const knownState = (state: string): SerialState | undefined =>
  Object.hasOwn(SERIAL_STATES, state) ? (state as SerialState) : undefined

export function stateLabel(state: string): string {
  const known = knownState(state)
  return known ? SERIAL_STATES[known] : state
}

export const searchedOf = ({ serie, codigo_comercio, incidente }: Serial) => [
  serie,
  codigo_comercio,
  incidente?.ticket_qpl_interno,
]

/**
 * Same order and number as the cells of serialCells, which no type checks.
 */
export const SERIAL_HEADING = [
  'Serie',
  'DDLL',
  'Código Comercio',
  'Nombre Comercio',
  'Ticket QPL',
  'Estado',
  'Fecha Retiro',
  'Fecha Devolución',
  'Guía Despacho',
]

/**
 * The state goes out as its label, or as stored when unknown; the dates are passed on unchanged.
 */
export const serialCells = (serial: Serial): Cell[] => [
  serial.serie,
  serial.ddll,
  serial.codigo_comercio,
  serial.comercio?.nombre_fantasia,
  serial.incidente?.ticket_qpl_interno,
  stateLabel(serial.estado),
  serial.fecha_retiro,
  serial.fecha_devolucion,
  serial.numero_guia_despacho,
]
