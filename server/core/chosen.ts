import type { LeftOut } from '@/shell/lists/useLeftOut'
import type { Collection, Saved, Stored } from './records'

type Judging<T> = {
  /** The name under which people know a record. */
  name: (record: T) => string
  /** Why this one has to stay as it is; nothing where the action may take it. */
  hindrance?: (record: T) => string | null | undefined | false
}

/**
 * The records of a bulk action, parted: those that it may take, and `sin_cambios`, which goes back with the answer so
 * that the client keeps the others chosen and lists them with their reasons.
 */
export function chosenOf<T extends Stored>(
  records: Pick<Collection<T>, 'find'>,
  ids: readonly (number | string)[],
  { name, hindrance }: Judging<Saved<T>>,
) {
  const ready: Saved<T>[] = []
  const sin_cambios: LeftOut[] = []
  for (const id of new Set(ids.map(Number))) {
    const record = records.find(id)
    if (!record) {
      sin_cambios.push({ id, nombre: `#${id}`, motivo: 'Ya no existe: alguien lo eliminó.', eliminado: true })
      continue
    }
    const motivo = hindrance?.(record)
    if (motivo) sin_cambios.push({ id, nombre: name(record), motivo })
    else ready.push(record)
  }
  return { ready, sin_cambios }
}
