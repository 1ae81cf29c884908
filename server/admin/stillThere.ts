import type { Collection, Saved, Stored } from '../core/records'
import { invalid } from '../core/refusals'

/**
 * A record that somebody has written at for a while. Where a colleague deleted it meanwhile, the dialog hears of it at
 * `eliminado`, and offers to keep the text as a new one.
 */
export function stillThere<T extends Stored>(records: Collection<T>, id: string | undefined): Saved<T> {
  const record = records.find(id)
  if (!record)
    throw invalid({ eliminado: 'Alguien lo eliminó mientras escribías. Puedes guardarlo como nuevo.' })
  return record
}
