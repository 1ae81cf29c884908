/*
 * Plays technicians' visits through a test server and checks the pages they get afterwards. The
 * server is started once and reset before each test, so a test signs in anew and can't rely on
 * what another one did. Helpers build the forms and upload photos; the tests then go through
 * taking, arriving and closing, and look at what became of tickets, tasks, incidents and photos.
 */
import { beforeEach, expect, it } from 'vitest'
import { startTestServer, type TestClient } from '../../core/testing'

const server = await startTestServer()
const JPEG = new Uint8Array([0xff, 0xd8, 0xff, 1, 2, 3])

function form(fields: Record<string, string | File>): FormData {
  const body = new FormData()
  for (const [name, value] of Object.entries(fields)) body.append(name, value)
  return body
}

/**
 * Hands back the path under which the server keeps the photo, because the closing forms name
 * photos by path and don't send the file again.
 */
async function upload(client: TestClient, tipo = 'retiro'): Promise<string> {
  const foto = new File([JPEG], 'a.jpg', { type: 'image/jpeg' })
  const { data } = await client.json('POST', '/qpl/mi-panel/upload-foto-cierre', form({ tipo, foto }))
  return data.path
}

const remove = (client: TestClient, path: string) =>
  client.json('POST', '/qpl/mi-panel/delete-foto-retiro', { path })

const pickup = {
  resultado_cierre: 'exitoso',
  cantidad_equipos_retirados: '1',
  nombre_entrega: 'Rosa',
  contacto_entrega: '+56981234410',
  tipo_contacto: 'telefono',
  'series_retiradas[0][serie]': 'px5001',
  'series_retiradas[0][modelo]': '',
}

beforeEach(() => server.control('reset', {}))

it('leads a provider’s ticket to its pick-up, and the terminal into the inventory', async () => {
  const technician = await server.signIn('tecnico')
  await technician.visit('/qpl/mi-panel/ver-ticket/5001')
  await technician.send('POST', '/qpl/mi-panel/tomar-ticket-ticket/5001')
  await technician.send('POST', '/qpl/mi-panel/en-sitio-ticket/5001')
  const path = await upload(technician)
  const closing = form({ ...pickup, 'fotos_retiro_paths[0]': path })
  const { props } = await technician.send('POST', '/qpl/mi-panel/cerrar-ticket/5001', closing)
  expect(props.errors).toEqual({})
  expect(props.ticket).toMatchObject({
    estado: 'completado',
    datos_retiro: { series: ['px5001'], fotos: [path] },
  })
  expect(props.cue.numero_cue).toMatch(/^CUE-/)
  // Nobody at the desk would look for it otherwise.
  expect(props.ticket.incidente_velora).toMatchObject({
    estado: 'cerrado',
    resultado_cierre: 'exitoso',
    historial_visitas: { visitas: [{ resultado: 'exitoso', cerrado_por_id: 5, series: ['px5001'] }] },
  })
  // The first closing ended the visit, and the stage is checked before the form is read, so it
  // doesn't matter that this form has no photo.
  const again = await technician.send('POST', '/qpl/mi-panel/cerrar-ticket/5001', form(pickup))
  expect(again.props.flash.error).toMatch('no está en sitio')
})

it('takes and deletes only photos that the same user uploaded and that no visit has', async () => {
  const technician = await server.signIn('tecnico')
  const colleague = await server.signIn('tecnico2')
  const path = await upload(technician)
  expect((await remove(colleague, path)).status).toBe(404)
  // A path that leads out of the photo folder gets the same 404 as somebody else's photo.
  expect((await remove(technician, '../server.sqlite')).status).toBe(404)

  // This ticket is closed without being taken first, so the seeded data must have it on site
  // already.
  await technician.visit('/qpl/mi-panel/ver-ticket/5003')
  const strange = form({ ...pickup, 'fotos_retiro_paths[0]': await upload(colleague) })
  const refused = await technician.send('POST', '/qpl/mi-panel/cerrar-ticket/5003', strange)
  expect(refused.props.errors['fotos_retiro_paths.0']).toMatch('ya no está')

  // The refusal above left the ticket open, so the visit can still be closed with a photo of the
  // technician's own.
  const own = form({ ...pickup, 'fotos_retiro_paths[0]': path })
  expect((await technician.send('POST', '/qpl/mi-panel/cerrar-ticket/5003', own)).props.errors).toEqual({})
  // Now the photo belongs to a visit: its uploader can't delete it any more, but can still open
  // it.
  expect((await remove(technician, path)).status).toBe(404)
  expect((await technician.request('GET', `/storage/${path}`)).status).toBe(200)
})

it('closes a task with a photo of each device, and leaves its incident to the agent', async () => {
  const technician = await server.signIn('tecnico')
  await technician.visit('/qpl/mi-panel/mis-tareas/103')
  const address = '/qpl/mi-panel/mis-tareas/103/cerrar'
  const without = form({ ...pickup, 'series_retiradas[0][foto_path]': '' })
  const { errors } = (await technician.send('POST', address, without)).props
  expect(errors).toHaveProperty(['series_retiradas.0.foto_path'])

  const foto_path = await upload(technician, 'serie')
  await technician.send('POST', address, form({ ...pickup, 'series_retiradas[0][foto_path]': foto_path }))
  const { props } = await technician.visit('/qpl/mi-panel/mis-tareas/103')
  expect(props.tarea).toMatchObject({
    estado: 'finalizado',
    resultado: 'exitoso',
    datos_retiro: { series: [{ serie: 'px5001', foto_path }] },
  })
  // A task's receipt takes numero_visita from the task's number, or 1 where it has none.
  const incident = await technician.visit('/qpl/mi-panel/incidentes/104')
  expect(incident.props.incidente).toMatchObject({ estado: 'coordinado', cues: [{ numero_visita: 1 }] })
  // A finished task no longer opens its form and leads to its record instead.
  const closer = await technician.visit('/qpl/mi-panel/mis-tareas/103/cierre')
  expect(closer.url).toBe('/qpl/mi-panel/mis-tareas/103')
})
