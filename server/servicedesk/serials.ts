/*
 * Keeps one record for each terminal serial, telling which merchant has it or had it last. A
 * pick-up marks the record as taken back instead of deleting it, and putting the terminal up again
 * clears that mark. Lookups and new records both pass the serial through `asStored`, since the
 * match depends on one spelling.
 */
import type { SerialValidation } from '@/servicedesk/model/serials'
import { nowIso } from '../core/clock'
import { collection, type Stored } from '../core/records'
import { invalid } from '../core/refusals'
import { back } from '../core/replies'
import { get, post } from '../core/routes'
import { integer, max, min, optional, required, validate } from '../core/validation'
import { knownMerchant } from './merchants/records'

/** A payment terminal and the merchant that has it, or had it. */
export type TerminalSerial = Stored & {
  serie: string
  ddll?: string | null
  modelo?: string | null
  valorizado: number
  codigo_comercio: string
  /**
   * While this is true, `codigo_comercio` names the merchant that the terminal was taken from.
   */
  retirada: boolean
  retirada_at?: string | null
}

export const terminalSerials = collection<TerminalSerial>('qpl_comercio_series', {
  defaults: { valorizado: 0, retirada: false },
})

/**
 * " ab12 " and "AB12" both become "AB12".
 */
const asStored = (serial: string) => serial.trim().toUpperCase()

/**
 * The merchant is compared before `retirada` is looked at, so a terminal already taken back from
 * another merchant still answers 'otro_comercio'. One taken back from this merchant is 'valida'
 * with `retirada` true.
 */
function judge(serial: string, merchant: string): SerialValidation {
  const found = terminalSerials.first({ serie: asStored(serial) })
  if (!found) return { estado: 'no_existe' }
  const { codigo_comercio, ddll, retirada } = found
  if (codigo_comercio !== merchant) return { estado: 'otro_comercio', comercio_actual: codigo_comercio }
  return { estado: 'valida', ddll: ddll ?? null, retirada }
}

/** What a technician writes where a terminal shows no serial that could be read. */
const WITHOUT_SERIAL = ['borrada', 'sin_serie']

/** The terminal left the merchant. One that nobody knew is known from now on. */
export function takeBack({ serie, modelo }: { serie: string; modelo?: string }, merchant: string): void {
  // Many terminals can share these words, and a record under one of them would merge them all.
  if (WITHOUT_SERIAL.includes(serie.trim())) return
  // The merchant is written too, so a terminal registered elsewhere moves to the one where it was
  // picked up.
  const taken = { codigo_comercio: merchant, retirada: true, retirada_at: nowIso() }
  const known = terminalSerials.first({ serie: asStored(serie) })
  // A known terminal isn't given the `modelo` passed in; that serves new records only.
  if (known) terminalSerials.update(known.id, taken)
  else terminalSerials.create({ serie: asStored(serie), modelo: modelo || null, valorizado: 0, ...taken })
}

/** A terminal that was taken back can be put up again, here or elsewhere. */
function putUp(serie: string, terminal: Pick<TerminalSerial, 'codigo_comercio' | 'ddll' | 'valorizado'>) {
  const known = terminalSerials.first({ serie: asStored(serie) })
  // Only a terminal still standing somewhere is refused, even if that is the same merchant.
  if (known && !known.retirada) {
    throw invalid({ serie: `La serie ya está registrada en el comercio ${known.codigo_comercio}.` })
  }
  if (known) terminalSerials.update(known.id, { ...terminal, retirada: false, retirada_at: null })
  else terminalSerials.create({ serie: asStored(serie), retirada: false, ...terminal })
}

export default [
  get(
    'qpl.incidentes.api.validar-serie',
    { path: '/qpl/incidentes/api/validar-serie', permission: ['ver incidentes', 'ver mi panel'] },
    ({ query }) => judge(String(query.serie ?? ''), String(query.codigo_comercio ?? '')),
  ),

  post('qpl.series.store', { permission: 'ver comercios' }, () => {
    const { serie, valorizado, ...terminal } = validate(
      {
        codigo_comercio: knownMerchant,
        serie: [required, max(100)],
        ddll: [optional, max(100)],
        valorizado: [optional, integer, min(0)],
      },
      { labels: { codigo_comercio: 'comercio', ddll: 'DDLL' } },
    )
    // Left empty, the worth counts as 0, also for a known terminal that is put up again.
    putUp(serie, { ...terminal, valorizado: valorizado ?? 0 })
    return back()
  }),
]
