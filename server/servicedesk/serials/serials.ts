import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'
import type { SerialValidation } from '@/shell/codes/serials/serial'
import { nowIso } from '../../core/clock'
import { localDay } from '../../core/days'
import { collection, type Stored } from '../../core/records'
import { invalid } from '../../core/refusals'
import { back, backToList } from '../../core/replies'
import { get, post, urlOf } from '../../core/routes'
import { removePrivate } from '../../core/storage'
import { integer, max, min, optional, required, validate } from '../../core/validation'
import type { Incident, Visit } from '../incidents/records'
import { knownMerchant } from '../merchants/records'
import { MAY } from '../permissions'
import { visitor } from '../visit/formerHands'
import type { ClosedDevice } from '../visit/readClosing'
import { entryOf, inventorySerials, withStep } from './inventory'

/** A payment terminal and the merchant that has it, or had it. */
export type TerminalSerial = Stored & {
  serie: string
  ddll?: string | null
  modelo?: string | null
  valorizado: number
  codigo_comercio: string
  retirada: boolean
  retirada_at?: string | null
}

export const terminalSerials = collection<TerminalSerial>('qpl_comercio_series', {
  defaults: { valorizado: 0, retirada: false },
})

export const asStored = (serial: string) => serial.trim().toUpperCase()

export function judge(serial: string, merchant: string): SerialValidation {
  const found = terminalSerials.first({ serie: asStored(serial) })
  if (!found) return { estado: 'no_existe' }
  const { codigo_comercio, ddll, retirada } = found
  if (codigo_comercio !== merchant) return { estado: 'otro_comercio', comercio_actual: codigo_comercio }
  return { estado: 'valida', ddll: ddll ?? null, retirada }
}

/** "N/A", "???" and "sin_serie" say that none could be read: each has a number in it. */
export const isSerial = (text: string) => /\d/.test(text)

/** Where one terminal has to be told from all others. */
export function demandSerial(serial: string, field = 'serie'): void {
  if (!isSerial(serial) && !terminalSerials.first({ serie: asStored(serial) }))
    throw invalid({ [field]: `"${serial.trim()}" no es una serie: escribe la que está en el equipo.` })
}

const HAS_ARRIVED = ['retirada', 'verificada', 'devuelta']

const hasArrivedSince = (
  { estado, historial }: Pick<TerminalSerialRecord, 'estado' | 'historial'>,
  taken: string,
) =>
  HAS_ARRIVED.includes(estado) &&
  historial?.some(step => step.estado === estado && Date.parse(step.fecha) > Date.parse(taken)) === true

/** It was brought to the warehouse before its visit was written down. */
export const wasHandedIn = (
  entry: Pick<TerminalSerialRecord, 'id_incidente' | 'estado' | 'historial'>,
  incident: Incident,
) =>
  entry.id_incidente === incident.id &&
  HAS_ARRIVED.includes(entry.estado) &&
  entry.historial?.findLast(({ estado }) => ['pendiente', 'atendida'].includes(estado))?.estado !== 'atendida'

/** The terminals left the merchant with their technician. Those that nobody knew are known from now on. */
export function takeBack(devices: ClosedDevice[], visit: Visit, incident: Incident): void {
  const { id, codigo_comercio } = incident
  for (const { serie: written, modelo, foto_path } of devices) {
    const serie = asStored(written)
    const taken = { codigo_comercio, retirada: true, retirada_at: visit.fecha_cierre ?? nowIso() }
    const known = terminalSerials.first({ serie })
    if (!known && !isSerial(serie)) continue
    if (known) terminalSerials.update(known.id, taken)
    else terminalSerials.create({ serie, modelo: modelo || null, valorizado: 0, ...taken })

    const entry = {
      ...taken,
      id_incidente: id,
      tecnico_id: visit.cerrado_por_id,
      fecha_retiro: localDay(taken.retirada_at),
      fotos: foto_path ? [foto_path] : (visit.fotos ?? []),
    }
    const expected = entryOf(serie)
    const before = { estado: 'atendida', fecha_devolucion: null, numero_guia_despacho: null }
    if (!expected) inventorySerials.create({ serie, valorizado: known?.valorizado, ...entry, ...before })
    // Its closing waited for a connection, or its technician, while the warehouse scanned the terminal.
    else if (hasArrivedSince(expected, taken.retirada_at) || wasHandedIn(expected, incident))
      inventorySerials.update(expected.id, {
        ...entry,
        ...withStep({ ...expected, ...taken, ...before }, expected),
      })
    else inventorySerials.update(expected.id, { ...entry, ...before })
  }
}

/** The terminal never left its merchant. One that only this visit told of doesn't exist. */
export function leaveThere(serial: string, { id }: Pick<Incident, 'id'>): void {
  const serie = asStored(serial)
  const terminal = terminalSerials.first({ serie })
  const isInvented = terminal && !terminal.ddll && !terminal.valorizado
  if (isInvented) terminalSerials.remove(terminal.id)
  else if (terminal) terminalSerials.update(terminal.id, { retirada: false, retirada_at: null })
  const entry = inventorySerials.first({ serie, id_incidente: id, estado: 'atendida' })
  if (!entry) return
  const stillThere = { estado: 'pendiente', retirada: false, retirada_at: null }
  const withNobody = { tecnico_id: null, fecha_retiro: null, fotos: [] }
  if (isInvented) inventorySerials.remove(entry.id)
  else inventorySerials.update(entry.id, { ...stillThere, ...withNobody })
}

/** Another terminal left than the closing said. What was known of it by its look, its model and photos, goes over. */
export function takeInstead(before: string, after: string, visit: Visit, incident: Incident): void {
  const serie = asStored(before)
  const modelo = terminalSerials.first({ serie })?.modelo ?? ''
  const fotos = inventorySerials.first({ serie, id_incidente: incident.id })?.fotos ?? visit.fotos
  leaveThere(before, incident)
  takeBack([{ serie: after, modelo }], { ...visit, fotos }, incident)
}

/** Nobody can look at it any more: it goes from the terminals that it showed, and from the disk. */
export function forgetPhoto(path: string): void {
  for (const { id, fotos } of inventorySerials.where(entry => entry.fotos?.includes(path) === true)) {
    inventorySerials.update(id, { fotos: fotos!.filter(other => other !== path) })
  }
  removePrivate(path)
}

/** A terminal that was taken back can be put up again, here or elsewhere. */
function putUp(serie: string, terminal: Pick<TerminalSerial, 'codigo_comercio' | 'ddll' | 'valorizado'>) {
  demandSerial(serie)
  const known = terminalSerials.first({ serie: asStored(serie) })
  if (known && !known.retirada) {
    throw invalid({ serie: `La serie ya está registrada en el comercio ${known.codigo_comercio}.` })
  }
  if (known) terminalSerials.update(known.id, { ...terminal, retirada: false, retirada_at: null })
  else terminalSerials.create({ serie: asStored(serie), retirada: false, ...terminal })
}

export default [
  get(
    'qpl.incidentes.api.validar-serie',
    { path: '/qpl/incidentes/api/validar-serie', permission: [MAY.seeIncidents, MAY.work], guard: visitor },
    ({ query }) => judge(String(query.serie ?? ''), String(query.codigo_comercio ?? '')),
  ),

  post('qpl.series.store', { permission: [MAY.seeMerchants, MAY.editSerials] }, () => {
    const { serie, valorizado, ...terminal } = validate(
      {
        codigo_comercio: knownMerchant,
        serie: [required, max(100)],
        ddll: [optional, max(100)],
        valorizado: [optional, integer, min(0)],
      },
      { labels: { codigo_comercio: 'comercio', ddll: 'DDLL' } },
    )
    putUp(serie, { ...terminal, valorizado: valorizado ?? 0 })
    // A merchant's own page says so itself, and stays.
    const origin = back()
    if (origin.url.split('?')[0] !== urlOf('qpl.series.create')) return origin
    return backToList('qpl.series.index').with({ success: 'Serie registrada exitosamente' })
  }),
]
