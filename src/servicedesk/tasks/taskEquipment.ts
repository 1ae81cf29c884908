import {
  type FieldTaskRecord,
  pickupData,
  pickupPhotos,
  type RegisterEntry,
  registerEntries,
} from '@/servicedesk/model/fieldTask'

type Task = Pick<FieldTaskRecord, 'datos_retiro' | 'series_registradas'>

const sameAs = (serial: string) => serial.trim().toUpperCase()

/** The register in two groups: what left the merchant, and everything else. */
export function registerGroups(task: Task) {
  const withdrawn = new Set(pickupData(task).series.map(({ serie }) => sameAs(serie)))
  const entries = registerEntries(task).filter(({ serie }) => serie)
  const isWithdrawn = ({ serie, estado }: RegisterEntry) =>
    withdrawn.has(sameAs(serie)) || estado.toLowerCase() === 'retirada'
  return {
    count: entries.length,
    withdrawn: entries.filter(isWithdrawn),
    registered: entries.filter(entry => !isWithdrawn(entry)),
  }
}

type EquipmentPhoto = {
  path: string
  serie: string
  modelo?: string | null
  /** Its entry, where the serial stands in the register. */
  entry?: RegisterEntry
}

/** The photos of single terminals, each once and one for each serial, and the others of the pick-up. */
export function equipmentPhotos(task: Task) {
  const registered = registerEntries(task).map(entry => ({ ...entry, entry }))
  const all: (Omit<EquipmentPhoto, 'path'> & { foto_path?: string | null })[] = [
    ...registered,
    ...pickupData(task).series,
  ]
  const known = new Set<string>()
  const photos = all.flatMap(({ foto_path, serie, modelo, entry }): EquipmentPhoto[] => {
    const serial = `serie ${sameAs(serie)}`
    if (!foto_path || known.has(foto_path) || (serie && known.has(serial))) return []
    known.add(foto_path).add(serial)
    return [{ path: foto_path, serie, modelo, entry }]
  })
  return { photos, others: pickupPhotos(task).filter(({ path }) => !known.has(path)) }
}
