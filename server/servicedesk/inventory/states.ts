import { inventoryStates, type SerialStep, type TerminalSerialRecord } from '@/servicedesk/model/inventory'
import { chosenOf } from '../../core/chosen'
import { nowIso } from '../../core/clock'
import { localDay, today } from '../../core/days'
import { changedMeanwhile } from '../../core/headers/edits'
import type { Saved } from '../../core/records'
import { invalid } from '../../core/refusals'
import { personName } from '../../core/staff'
import { inventorySerials, withStep } from '../serials/inventory'
import { terminalSerials } from '../serials/serials'

export type Entry = Saved<Omit<TerminalSerialRecord, 'incidente' | 'comercio'>>

/** Why a terminal can't come into a state from the one in which it is. */
export function hindrance({ estado }: Pick<Entry, 'estado'>, next: string): string | undefined {
  if (estado === 'devuelta' && next !== 'retirada' && next !== estado) return 'Ya fue devuelta'
  if (next === 'devuelta' && (estado === 'pendiente' || estado === 'descartada')) return 'No está en bodega'
  return undefined
}

/** What goes with a change: a dispatch guide for what is returned, notes for any. */
type Note = { observaciones?: string | null; numero_guia_despacho?: string | null }

export function requireGuide(next: string, { numero_guia_despacho }: Note): void {
  if (next !== 'devuelta' || numero_guia_despacho) return
  throw invalid({ nuevo_estado: 'Para devolver series falta el número de la guía de despacho.' })
}

/** A colleague ended its way since the sender's page was made: neither that nor its dispatch guide is lost unseen. */
function endedMeanwhile(entry: Entry, next: string, { numero_guia_despacho }: Note): string | undefined {
  const { estado, numero_guia_despacho: guide } = entry
  if (estado !== 'devuelta' && estado !== 'descartada') return undefined
  const sent = { estado: next, ...(next === 'devuelta' && { numero_guia_despacho }) }
  if (!Object.keys(changedMeanwhile(entry, sent)).length) return undefined
  return estado === 'devuelta'
    ? `Mientras tanto fue devuelta con la guía ${guide}`
    : 'Mientras tanto fue descartada'
}

/** The chosen terminals that can come into a state, and the others with their reasons. */
export function movable(ids: number[], next: string, note: Note = {}) {
  const { ready, sin_cambios } = chosenOf(inventorySerials, ids, {
    name: ({ serie }) => serie,
    hindrance: entry => hindrance(entry, next) ?? endedMeanwhile(entry, next, note),
  })
  if (ready.length > 0) return { ready, sin_cambios }
  const reasons = [...new Set(sin_cambios.map(({ motivo }) => motivo))].join(' · ')
  throw invalid({
    nuevo_estado: `${ids.length === 1 ? 'No puede' : 'Ninguna puede'} pasar a ${inventoryStates.label(next)}: ${reasons}`,
  })
}

type Terminals = Pick<typeof terminalSerials, 'first'>

export function moveTo(entry: Entry, next: string, note: Note = {}, terminals: Terminals = terminalSerials) {
  const { observaciones, numero_guia_despacho } = note
  const hasLeft = ['atendida', 'retirada', 'devuelta'].includes(next)
  const neverLeft = next === 'pendiente'
  const retirada_at = entry.retirada_at ?? nowIso()
  const wasReturned = entry.estado === 'devuelta' && next !== 'devuelta'
  const changes = {
    estado: next,
    ...(observaciones && { observaciones }),
    ...(hasLeft && { retirada: true, retirada_at }),
    ...(next === 'atendida' && { fecha_retiro: entry.fecha_retiro ?? localDay(retirada_at) }),
    ...(neverLeft && { retirada: false, retirada_at: null, fecha_retiro: null }),
    ...(next === 'devuelta' && { fecha_devolucion: today(), numero_guia_despacho }),
    ...(wasReturned && { fecha_devolucion: null, numero_guia_despacho: null }),
  }
  const hasMoved = next !== entry.estado
  inventorySerials.update(entry.id, {
    ...changes,
    ...(hasMoved && withStep({ ...entry, ...changes }, entry)),
  })
  if (!hasLeft && !neverLeft) return
  // It may have been put up elsewhere since.
  const terminal = terminals.first({ serie: entry.serie })
  if (!terminal || terminal.codigo_comercio !== entry.codigo_comercio) return
  if (hasLeft && !terminal.retirada) terminalSerials.update(terminal.id, { retirada: true, retirada_at })
  if (neverLeft && terminal.retirada && terminal.retirada_at === entry.retirada_at) {
    terminalSerials.update(terminal.id, { retirada: false, retirada_at: null })
  }
}

/** The way of a terminal. What older records don't tell step by step follows from their dates. */
export function stepsOf(entry: Entry): SerialStep[] {
  const { historial = [], created_at, fecha_retiro, retirada_at, fecha_devolucion, estado } = entry
  const told = new Set(historial.map(step => step.estado))
  const dated: (SerialStep | false | null | undefined | '')[] = [
    { estado: 'pendiente', fecha: created_at },
    // One that was first seen at the warehouse has no such day.
    fecha_retiro && {
      estado: 'atendida',
      fecha: retirada_at || fecha_retiro,
      usuario: personName(entry.tecnico_id),
    },
    fecha_devolucion && {
      estado: 'devuelta',
      fecha: fecha_devolucion,
      numero_guia_despacho: entry.numero_guia_despacho,
    },
  ]
  const older = dated.flatMap(step => (step && !told.has(step.estado) ? [step] : []))
  const steps = [...older, ...historial]
    .sort((a, b) => Date.parse(a.fecha) - Date.parse(b.fecha))
    // Nobody expected a terminal that was known only once it had left its merchant.
    .filter((step, place) => place === 0 || step !== dated[0])
  if (steps.at(-1)?.estado === estado) return steps
  return [...steps.filter(step => step.estado !== estado), { estado, fecha: entry.updated_at }]
}
