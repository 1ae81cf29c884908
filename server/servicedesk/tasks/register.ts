/*
 * Corrects the serials and photos recorded for a task and carries each correction to what depends
 * on it. The serial routes read the register, build a new one with the entry before and after the
 * change, and hand both to correct. That saves the register and, for a finished task whose
 * terminal was or becomes taken in, also the pick-up data, the serial records and the receipt. The
 * photo routes update the task themselves. Since a serial is addressed by its place, placeMeant
 * must confirm that place before a change or removal.
 */
import {
  pickupData,
  type RegisterEntry,
  registerEntries,
  storedPickup,
  type TaskRegisteredSerial,
} from '@/servicedesk/model/fieldTask'
import type { Visit } from '../../core/context'
import type { Saved } from '../../core/records'
import { invalid, refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { del, post, put } from '../../core/routes'
import { storePrivate } from '../../core/storage'
import { image, max, optional, required, validate } from '../../core/validation'
import { incidents } from '../incidents/records'
import { MAY } from '../permissions'
import { correctReceipt } from '../receipts/receipts'
import { asStored, forgetPhoto, leaveThere, takeBack, takeInstead } from '../serials/serials'
import { type FieldTask, fieldTasks } from './fieldTasks'

const PREFIX = 'qpl.terreno.tickets'
const below = (last: string) => ({
  path: `/qpl/terreno/tickets/{ticket}/${last}`,
  permission: MAY.editEquipment,
})

/**
 * Saved when the sender gives no state; takenIn also reads an empty stored state as this one.
 */
const USUAL_STATE = 'Registrada'

const taskOf = ({ params }: Visit) => fieldTasks.findOrFail(params.ticket)
/**
 * The index is only a place in the list. Stored with the entry, it would be wrong as soon as an
 * entry above it went.
 */
const stored = ({ index: _, ...entry }: RegisterEntry): TaskRegisteredSerial => entry
const entriesOf = (task: FieldTask) => registerEntries(task).map(stored)

const isSame = (one: string) => (other: { serie: string }) => asStored(other.serie) === asStored(one)

/**
 * Takes the other entries only. An update that passed its own entry too would be refused as a
 * duplicate whenever the serial stays the same.
 */
function sentSerial(others: TaskRegisteredSerial[]) {
  const { serie, modelo, estado } = validate({
    serie: [required, max(100)],
    modelo: [optional, max(100)],
    estado: [optional, max(50)],
  })
  if (others.some(isSame(serie))) throw invalid({ serie: 'Esta serie ya está en el registro.' })
  return { serie: asStored(serie), modelo: modelo ?? null, estado: estado ?? USUAL_STATE }
}

/** Places move up when one above them goes, so the sender also says which serial stood there. */
function placeMeant({ params }: Visit, register: TaskRegisteredSerial[]): number {
  const { serie_actual } = validate({ serie_actual: [optional] })
  const index = Number(params.serie)
  // A place past the end finds nothing, and neither does one that is no number, since Number gives
  // NaN; both end in the refusal below.
  const entry = register[index]
  if (entry && (!serie_actual || isSame(serie_actual)(entry))) return index
  throw refused('El registro de series cambió entretanto. Revisa la lista y repite el cambio.')
}

type Change = { before?: TaskRegisteredSerial; after?: TaskRegisteredSerial }

/** Whether the terminal left the merchant, before the change and after it. */
function takenIn(task: FieldTask, { before, after }: Change) {
  const says = (entry: TaskRegisteredSerial) => entry.estado.toLowerCase() === 'retirada'
  const standing = (entry: TaskRegisteredSerial) => entry.estado || USUAL_STATE
  // The pick-up data count as well as the state, because an entry can be among the terminals taken
  // away while its state says something else.
  const was = before !== undefined && (says(before) || pickupData(task).series.some(isSame(before.serie)))
  // A terminal already taken in stays so while its state is untouched. If the pick-up holds one
  // marked 'Dañada', changing its model keeps it there, but changing the state to 'Registrada'
  // takes it out.
  const is = after !== undefined && (says(after) || (was && standing(after) === standing(before)))
  return { was, is }
}

/** What the closing recorded follows the register, and with it the inventory, its technician's list and the receipt. */
function correct(task: Saved<FieldTask>, series_registradas: TaskRegisteredSerial[], change: Change) {
  const { before, after } = change
  const taken = takenIn(task, change)
  // Before the task is finished, or when the terminal was not taken in and still is not, the
  // register is all there is to change.
  if (task.estado !== 'finalizado' || !(taken.was || taken.is)) {
    fieldTasks.update(task.id, { series_registradas })
    return back()
  }
  const device = after &&
    taken.is && { serie: after.serie, modelo: after.modelo ?? '', foto_path: after.foto_path }
  const { series, fotos } = pickupData(task)
  const place = before ? series.findIndex(isSame(before.serie)) : -1
  // An unknown terminal is added at the end, or nothing is when there is no device. A known one is
  // replaced where it stands or removed: with [A, B] and B changed to C the result is [A, C], and
  // without a device it is [A].
  const corrected =
    place < 0 ? series.concat(device || []) : series.toSpliced(place, 1, ...(device ? [device] : []))
  fieldTasks.update(task.id, {
    series_registradas,
    datos_retiro: { ...storedPickup(task), series: corrected },
  })

  const incident = incidents.find(task.qpl_incidente_id)
  const isOther = !before || !after || !isSame(before.serie)(after)
  // When the same serial stays taken in, the serial records and the receipt are left as they are.
  if (!incident || (taken.was && taken.is && !isOther)) return back()
  const visit = { fecha_cierre: task.fecha_cierre, cerrado_por_id: task.tecnico_id ?? undefined, fotos }
  // At least one of was and is holds here, and takenIn sets them only where before or after
  // exists, which is what the exclamation marks rely on.
  if (taken.was && taken.is) takeInstead(before!.serie, after!.serie, visit, incident)
  else if (taken.was) leaveThere(before!.serie, incident)
  else takeBack([{ serie: after!.serie, modelo: after!.modelo ?? '' }], visit, incident)
  // The text that comes back, if there is one, becomes the success message.
  const left = correctReceipt(incident.id, { tarea_id: task.id })
  return left ? back().with({ success: left }) : back()
}

export default [
  post(`${PREFIX}.series.store`, below('series'), visit => {
    const task = taskOf(visit)
    const register = entriesOf(task)
    const after = sentSerial(register)
    return correct(task, [...register, after], { after })
  }),

  put(`${PREFIX}.series.update`, below('series/{serie}'), visit => {
    const task = taskOf(visit)
    const register = entriesOf(task)
    const place = placeMeant(visit, register)
    const before = register[place]!
    // Spreading the old entry first keeps what the form does not send, such as foto_path.
    const after = { ...before, ...sentSerial(register.toSpliced(place, 1)) }
    return correct(task, register.with(place, after), { before, after })
  }),

  del(`${PREFIX}.series.destroy`, below('series/{serie}'), visit => {
    const task = taskOf(visit)
    const register = entriesOf(task)
    const place = placeMeant(visit, register)
    return correct(task, register.toSpliced(place, 1), { before: register[place]! })
  }),

  post(`${PREFIX}.fotos.store`, below('fotos'), async visit => {
    const { foto } = validate({ foto: [required, image, max(20_000)] })
    const path = await storePrivate(foto, 'tareas')
    // Read only after the upload has been stored, so the path is added to the photos as they stand
    // then and not to a list from before the wait.
    const task = taskOf(visit)
    const datos_retiro = { ...storedPickup(task), fotos: [...pickupData(task).fotos, path] }
    fieldTasks.update(task.id, { datos_retiro })
    return back()
  }),

  /** Only its path says which photo is meant. It may stand both with its serial and among the others. */
  del(`${PREFIX}.fotos.destroy`, below('fotos'), visit => {
    const { foto_path } = validate({ foto_path: [required] }, { labels: { foto_path: 'foto' } })
    const task = taskOf(visit)
    const { series, fotos } = pickupData(task)
    // A photo may hang on a serial in the register or in the pick-up data; the loose photos are
    // checked separately below.
    const isShown = [...entriesOf(task), ...series].some(entry => entry.foto_path === foto_path)
    if (!isShown && !fotos.includes(foto_path)) throw refused('Esta foto ya no está en la tarea.')
    // Only the link to the photo is cleared; the serial itself stays in the register.
    const without = <Entry extends { foto_path?: string | null }>(entry: Entry) =>
      entry.foto_path === foto_path ? { ...entry, foto_path: null } : entry
    fieldTasks.update(task.id, {
      series_registradas: entriesOf(task).map(without),
      datos_retiro: {
        ...storedPickup(task),
        series: series.map(without),
        fotos: fotos.filter(path => path !== foto_path),
      },
    })
    // Comes last, when the task no longer refers to the photo.
    forgetPhoto(foto_path)
    return back()
  }),
]
