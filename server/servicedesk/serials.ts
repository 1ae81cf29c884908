import type { SerialValidation } from '@/servicedesk/model/serials'
import { nowIso } from '../core/clock'
import { collection, type Stored } from '../core/records'
import { get } from '../core/routes'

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

const asStored = (serial: string) => serial.trim().toUpperCase()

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
  if (WITHOUT_SERIAL.includes(serie.trim())) return
  const taken = { codigo_comercio: merchant, retirada: true, retirada_at: nowIso() }
  const known = terminalSerials.first({ serie: asStored(serie) })
  if (known) terminalSerials.update(known.id, taken)
  else terminalSerials.create({ serie: asStored(serie), modelo: modelo || null, valorizado: 0, ...taken })
}

export default get(
  'qpl.incidentes.api.validar-serie',
  { path: '/qpl/incidentes/api/validar-serie', permission: ['ver incidentes', 'ver mi panel'] },
  ({ query }) => judge(String(query.serie ?? ''), String(query.codigo_comercio ?? '')),
)
