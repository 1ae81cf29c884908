import { onFirstDay } from '../accounts/companies/firstDay'
import { contactStages } from './catalogueRecords'
import { homeCurrency } from './currencies/homeCurrency'
import { currencies, pipelineStages } from './records'
import { firstStages } from './stages/pipeline'

const currencyNames = new Intl.DisplayNames('es-CL', { type: 'currency' })

function nameOf(codigo: string): string {
  const name = currencyNames.of(codigo) ?? codigo
  return name.charAt(0).toUpperCase() + name.slice(1)
}

const symbolOf = (currency: string): string | undefined =>
  // As it is written where it comes from.
  new Intl.NumberFormat(`es-${currency.slice(0, 2)}`, {
    style: 'currency',
    currency,
    currencyDisplay: 'narrowSymbol',
  })
    .formatToParts(0)
    .find(({ type }) => type === 'currency')?.value

/** The columns that the board of contacts shows where there are no stages: so forms and filters know them, too. */
const STAGES = [
  ['activo', 'Activo', '#22C55E'],
  ['prospecto', 'Prospecto', '#F59E0B'],
  ['inactivo', 'Inactivo', '#6B7280'],
  ['otro', 'Otro', '#3B82F6'],
] as const

onFirstDay(() => {
  const codigo = homeCurrency()
  currencies.create({
    codigo,
    nombre: nameOf(codigo),
    simbolo: symbolOf(codigo) ?? codigo,
    es_default: true,
    habilitado: true,
  })
  for (const stage of firstStages()) pipelineStages.create(stage)
  for (const [slug, nombre, color] of STAGES)
    contactStages.create({ slug, nombre, color, es_predeterminado: false })
})
