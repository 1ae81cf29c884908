import { beforeEach, expect, it } from 'vitest'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { type FieldTaskRecord, pickupData, taskPhotos } from '@/servicedesk/model/fieldTask'
import { exportAddress } from '@/servicedesk/tasks/exportAddress'
import { equipmentPhotos, registerGroups } from '@/servicedesk/tasks/taskEquipment'
import { taskSteps } from '@/servicedesk/tasks/taskSteps'
import { taskTimeline } from '@/servicedesk/tasks/taskTimeline'
import { placeWaiting } from '@/servicedesk/tasks/useRegister'

beforeEach(() => {
  // A name and its parameters become a plain path: `x` with `[7, 1]` gives `/x/7/1`, with `7`
  // gives `/x/7`, and without parameters `/x/`.
  const address = (name: string, params: unknown) => `/${name}/${[params ?? []].flat().join('/')}`
  Object.assign(globalThis, { route: address })
})

const task = (changes: Partial<FieldTaskRecord> = {}): FieldTaskRecord => ({
  id: 7,
  numero_tarea: 1,
  qpl_incidente_id: 3,
  tecnico_id: 5,
  subtipo: 'retiro_equipo',
  estado: 'finalizado',
  created_at: '2027-01-01T10:00:00Z',
  ...changes,
})

// The data may be a JSON text or an object. Text that doesn't parse, a bare list and a `series`
// that isn't a list all yield nothing, while a null among the serials is left out without losing
// its neighbours.
it.each([
  [{}, []],
  [{ datos_retiro: 'no es JSON' }, []],
  [{ datos_retiro: '[5]' }, []],
  [{ datos_retiro: '{"series": "PX1", "fotos": {}}' }, []],
  [{ datos_retiro: '{"series": ["PX1", null, {"serie": "PX2"}]}' }, ['PX1', 'PX2']],
  [{ datos_retiro: { series: ['PX1', { serie: 'PX2' }] } }, ['PX1', 'PX2']],
])('reads what was picked up out of %j', (data, serials) => {
  expect(pickupData(task(data)).series.map(({ serie }) => serie)).toEqual(serials)
})

it('keeps the places of photos and serials that lack something', () => {
  const photos = ['a.jpg', '', { path: 'c.jpg' }]
  const places = [
    { path: 'a.jpg', place: 1 },
    { path: 'c.jpg', place: 3 },
  ]
  // Places count from 1 and include the empty second item, so the third photo keeps place 3. A
  // bare list and one under `fotos` must read alike.
  expect(taskPhotos(task({ evidencias: photos }))).toEqual(places)
  expect(taskPhotos(task({ evidencias: { fotos: photos } }))).toEqual(places)

  const { withdrawn, registered, count } = registerGroups(
    task({
      series_registradas: ['', 'px1', { serie: 'PX2', estado: 'RETIRADA' }, { serie: 'PX3', estado: '' }],
      datos_retiro: { series: ['PX1', 'PX9'] },
    }),
  )
  // The indexes are those of the stored register, where the empty serial holds 0. `px1` matches
  // the pick-up's `PX1` despite its case, `PX2` is withdrawn by its own state, and `PX3` remains.
  // `PX9` was picked up but never registered, so it is in neither group.
  expect([withdrawn, registered].map(group => group.map(({ index }) => index))).toEqual([[1, 2], [3]])
  expect(count).toBe(3)
})

it('shows a photo of two terminals once: whoever deletes it deletes all there is', () => {
  const { photos, others } = equipmentPhotos(
    task({
      series_registradas: [{ serie: 'PX2', estado: '', foto_path: 'both.jpg' }],
      datos_retiro: { series: [{ serie: 'PX1', foto_path: 'both.jpg' }], fotos: ['both.jpg'] },
    }),
  )
  // The register is read first and claims `both.jpg`; the same path is then skipped in the
  // pick-up's serials and filtered out of its other photos.
  expect([photos.length, others.length]).toEqual([1, 0])
})

it('shows one photo of each terminal, and the rest apart', () => {
  const { photos, others } = equipmentPhotos(
    task({
      series_registradas: [
        { serie: 'PX1', estado: '', foto_path: 'one.jpg' },
        { serie: '', estado: '', foto_path: 'none.jpg' },
      ],
      datos_retiro: {
        series: [
          { serie: 'px1', foto_path: 'again.jpg' },
          { serie: 'PX2', foto_path: 'two.jpg' },
        ],
        fotos: ['one.jpg', 'shop.jpg'],
      },
    }),
  )
  // `again.jpg` drops out because `px1` already has a photo as `PX1`. A photo with an empty serial
  // is still kept, as empty serials aren't compared. `two.jpg` comes from the pick-up alone and
  // therefore has no register entry.
  expect(photos.map(({ path, entry }) => [path, entry?.index])).toEqual([
    ['one.jpg', 0],
    ['none.jpg', 1],
    ['two.jpg', undefined],
  ])
  // `one.jpg` is already shown with its terminal; `shop.jpg` keeps its original place 2.
  expect(others).toEqual([{ path: 'shop.jpg', place: 2 }])
})

it.each([
  [{ estado: 'finalizado', resultado: 'exitoso' }, 'Tarea Completada', 'Exitoso'],
  [{ estado: 'cancelado', resultado: 'cancelado' }, 'Tarea Cancelada', 'Cancelado'],
  [{ estado: 'sin_exito', resultado: 'otro mundo' }, 'Cerrada Sin Éxito', 'otro mundo'],
  [{ estado: 'en_espera', resultado: 'en_espera' }, 'Visita en Espera', 'En Espera'],
  // The technician has set out again.
  [{ estado: 'en_ruta', resultado: 'en_espera' }, 'Visita en Espera', 'En Espera'],
])('tells how a visit ended: %j', (end, title, detail) => {
  // The visit closes three hours before the route starts, so the ending must come between creation
  // and route. No technician is named, which leaves out the assignment.
  const entries = taskTimeline(
    task({
      ...end,
      fecha_cierre: '2027-01-02T12:00:00Z',
      fecha_toma: '2027-01-02T15:00:00Z',
      latitud_toma: 0,
    }),
  )
  expect(entries.map(entry => entry.title)).toEqual(['Tarea Creada', title, 'Ruta Iniciada'])
  expect(entries[1]!.detail).toBe(detail)
  // The latitude was 0, which must still count as a recorded position.
  expect(entries[2]!.detail).toBe('GPS registrado')
})

/**
 * `failure` is left out altogether unless the request was refused, as for one that is still
 * waiting.
 */
const queued = (method: QueuedRequest['method'], path: string, refused = false) =>
  ({
    method,
    url: `http://localhost${path}`,
    ...(refused && { failure: { refused, errors: {} } }),
  }) as QueuedRequest

it('knows which serial waits to be changed, and which decisions', () => {
  const series = '/qpl.terreno.tickets.series.update'
  // Neither request counts: a POST is never a change to an existing entry, and the DELETE belongs
  // to task 8.
  expect(placeWaiting(7, [queued('POST', `${series}/7`), queued('DELETE', `${series}/8/1`)])).toBeUndefined()
  expect(placeWaiting(7, [queued('DELETE', `${series}/7/1`, true)])).toBeUndefined()
  // The refused deletion is passed over and the PUT found. Its place is 0, which must come back as
  // a number and not be mistaken for nothing waiting.
  expect(placeWaiting(7, [queued('DELETE', `${series}/7/1`, true), queued('PUT', `${series}/7/0`)])).toBe(0)

  const pending = task({ estado: 'pendiente' })
  const assigned = queued('POST', '/qpl.terreno.tickets.asignar/7')
  const cancelled = queued('POST', '/qpl.terreno.tickets.cancelar/7')
  expect(taskSteps(pending, [])).toEqual({ canAssign: true, canCancel: true, isWaiting: false })
  // A waiting assignment blocks a second one but leaves the task open to cancellation; a waiting
  // cancellation blocks both.
  expect(taskSteps(pending, [assigned])).toEqual({ canAssign: false, canCancel: true, isWaiting: true })
  expect(taskSteps(pending, [cancelled])).toEqual({ canAssign: false, canCancel: false, isWaiting: true })
  expect(taskSteps(task({ estado: 'en_espera' }), [])).toMatchObject({ canAssign: false, canCancel: false })
})

it('asks for the workbook of the tasks in sight', () => {
  const filters: Record<string, string> = { estado: 'pendiente,asignado', search: 'San Camilo' }
  const address = exportAddress(name => filters[name] ?? '')
  // The two states, split at the comma, repeat the key `estado[]`, whose brackets are
  // percent-encoded.
  expect(address).toMatch(/\?search=San\+Camilo&estado%5B%5D=pendiente&estado%5B%5D=asignado$/)
  // Empty filters add no parameters, so the address ends at its question mark.
  expect(exportAddress(() => '')).toMatch(/\?$/)
})
