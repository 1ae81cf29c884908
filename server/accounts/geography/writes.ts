import type { Collection, Stored } from '../../core/records'
import { refused } from '../../core/refusals'
import { fold } from '../../core/text'
import type { Rule } from '../../core/validation'
import { isPlatformOwner } from '../companies/records'

/** These forms announce their own success. */
export const SILENT = { stored: '', updated: '', destroyed: '' }

/** Every company adds to the catalogue that all share; what is there already only the platform's owner changes. */
export function additionsOnly<Values, Entry>(values: Values, entry: Entry | undefined): Values {
  if (entry && !isPlatformOwner()) {
    throw refused('Todas las empresas usan este dato: solo Velora puede cambiarlo.')
  }
  return values
}

/** No other record of the same parent has this name: there is a Santa Cruz in more than one country. */
export const uniqueWithin = <T extends Stored>(
  records: Collection<T>,
  field: keyof T & string,
  parent: keyof T & string,
): Rule => ({
  check: (value, { label, input, record }) => {
    const same = records.first(
      other =>
        other.id !== record?.id &&
        String(other[parent]) === String(input[parent]) &&
        fold(other[field]) === fold(value),
    )
    return same && `Ya existe un registro con este valor en el campo ${label}.`
  },
})
