import { pickupData, registerEntries, storedPickup } from '@/servicedesk/model/fieldTask'
import type { Visit } from '../../core/context'
import { refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { del, post, put } from '../../core/routes'
import { storeFile } from '../../core/storage'
import { image, max, optional, required, validate } from '../../core/validation'
import { fieldTasks } from './fieldTasks'
import { EDIT_EQUIPMENT } from './permissions'

const PREFIX = 'qpl.terreno.tickets'
const below = (last: string) => ({
  path: `/qpl/terreno/tickets/{ticket}/${last}`,
  permission: EDIT_EQUIPMENT,
})

const taskOf = ({ params }: Visit) => fieldTasks.findOrFail(params.ticket)
const entriesOf = (visit: Visit) => registerEntries(taskOf(visit)).map(({ index: _, ...entry }) => entry)

const asStored = (serial: string) => serial.trim().toUpperCase()

function sentSerial() {
  const { serie, modelo, estado } = validate({
    serie: [required, max(100)],
    modelo: [optional, max(100)],
    estado: [optional, max(50)],
  })
  return { serie: asStored(serie), modelo: modelo ?? null, estado: estado ?? 'Registrada' }
}

/** Places move up when one above them goes, so the sender also says which serial stood there. */
function placeMeant(visit: Visit): number {
  const { serie_actual } = validate({ serie_actual: [optional] })
  const index = Number(visit.params.serie)
  const entry = entriesOf(visit)[index]
  if (entry && (!serie_actual || asStored(entry.serie) === asStored(serie_actual))) return index
  throw refused('El registro de series cambió entretanto. Revisa la lista y repite el cambio.')
}

export default [
  post(`${PREFIX}.series.store`, below('series'), visit => {
    fieldTasks.update(taskOf(visit).id, { series_registradas: [...entriesOf(visit), sentSerial()] })
    return back()
  }),

  put(`${PREFIX}.series.update`, below('series/{serie}'), visit => {
    const place = placeMeant(visit)
    const changed = sentSerial()
    const series_registradas = entriesOf(visit).map((entry, index) =>
      index === place ? { ...entry, ...changed } : entry,
    )
    fieldTasks.update(taskOf(visit).id, { series_registradas })
    return back()
  }),

  del(`${PREFIX}.series.destroy`, below('series/{serie}'), visit => {
    const place = placeMeant(visit)
    const series_registradas = entriesOf(visit).filter((_, index) => index !== place)
    fieldTasks.update(taskOf(visit).id, { series_registradas })
    return back()
  }),

  post(`${PREFIX}.fotos.store`, below('fotos'), async visit => {
    const { foto } = validate({ foto: [required, image, max(20_000)] })
    const path = await storeFile(foto, 'tareas')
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
    const without = <Entry extends { foto_path?: string | null }>(entry: Entry) =>
      entry.foto_path === foto_path ? { ...entry, foto_path: null } : entry
    fieldTasks.update(task.id, {
      series_registradas: entriesOf(visit).map(without),
      datos_retiro: {
        ...storedPickup(task),
        series: series.map(without),
        fotos: fotos.filter(path => path !== foto_path),
      },
    })
    return back()
  }),
]
