import { invalid } from '../../core/refusals'
import { number, type Rule } from '../../core/validation'
import { products, warehouses } from '../records'

const MOST_LINES = 1000

/** Of something that lies in warehouses: a service doesn't. */
export const stocked: Rule<number> = {
  read: sent => {
    const found = products.find(sent as string)
    return found && found.tipo !== 'servicio' ? found.id : undefined
  },
}

/** Somebody may have deleted it since the form was opened. */
export const presentWarehouse: Rule<number> = {
  read: number.read,
  check: value => !warehouses.find(value as number) && 'Este almacén ya no existe: elige otro.',
}

export function someLines<Line>(items: Line[] | null | undefined): Line[] {
  if (!items?.length) throw invalid({ items: 'Agrega al menos un producto.' })
  if (items.length > MOST_LINES) throw invalid({ items: `Caben ${MOST_LINES} líneas a lo más.` })
  return items
}
