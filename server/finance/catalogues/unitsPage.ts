/*
 * Serves the units page with its list, search and writing, on the same records as the inline
 * routes. Saving and removing go through renameUnit and isUnitUsed, so both ways of editing a unit
 * treat products and documents alike.
 */
import type { UnidadMedida } from '@/finance/model/catalogues'
import { refused } from '../../core/refusals'
import { resource } from '../../core/resource'
import { flag, max, optional, required, unique } from '../../core/validation'
import { MAY } from '../permissions'
import { units } from '../records'
import { isUnitUsed, renameUnit } from './units'

export default resource<UnidadMedida>('finanzas.unidades-medida', {
  records: units,
  only: ['index', 'store', 'update', 'destroy'],
  permission: MAY.seeUnits,
  permissions: { store: MAY.writeStock, update: MAY.writeStock, destroy: MAY.writeStock },
  screens: { index: 'finance/units/UnitsOfMeasureIndex' },
  props: { list: 'unidades', record: 'unidad' },
  search: ['nombre', 'abreviatura'],
  sort: 'nombre',
  shape: rows => rows,
  rules: {
    nombre: [required, max(100), unique(units, 'nombre')],
    abreviatura: [required, max(20), unique(units, 'abreviatura')],
    descripcion: [optional, max(255)],
    activo: [flag],
  },
  texts: {
    stored: 'Unidad de medida creada exitosamente.',
    updated: 'Unidad de medida actualizada exitosamente.',
    destroyed: 'Unidad de medida eliminada exitosamente.',
  },
  saving: (values, unit) => {
    // A new unit has no record yet and so no products to carry over; an update moves them from the
    // old short form, say 'kg' to 'kilo', before its values are returned for saving.
    if (unit && values.abreviatura) renameUnit(unit, values.abreviatura)
    return values
  },
  removing: unit => {
    if (isUnitUsed(unit)) throw refused(`${unit.nombre} está en uso y no se puede eliminar.`)
  },
})
