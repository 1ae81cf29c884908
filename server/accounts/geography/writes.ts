import type { Collection, Stored } from '../../core/records'
import { fold } from '../../core/text'
import type { Rule } from '../../core/validation'

/** These forms announce their own success. */
export const SILENT = { stored: '', updated: '', destroyed: '' }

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
