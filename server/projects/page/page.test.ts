// @vitest-environment node
import { expect, it } from 'vitest'
import { dayIn } from '../../core/days'
import { startTestServer } from '../../core/testing'
import { projects } from '../records'

/**
 * One server serves all the tests here, and what they change stays: the rules made in the first
 * test are still in force in the later ones. Mind this when adding a test or changing their order.
 */
const server = await startTestServer()
/**
 * The clients come back in the order of the names, so the two lists must be kept in step.
 */
const [lead, worker, agent] = await Promise.all(
  ['coordinador', 'tecnico', 'agente'].map(name => server.signIn(name)),
)
const HOTEL = '/proyectos/1'
/**
 * Loads the page again on each call, so a test sees what the server holds after a change.
 */
const props = async (path = HOTEL) => (await lead!.visit(path)).props

it('rules answer a change, each once, and speak the language of the tasks', async () => {
  // The state called from is stored as estado_destino: the rule fires when a task arrives in that
  // state, not when it leaves it.
  const rule = (nombre: string, from: string, to: string) => ({
    nombre,
    trigger_tipo: 'tarea_estado_cambio',
    trigger_config: { estado_destino: from },
    accion_tipo: 'cambiar_estado_tarea',
    accion_config: { estado: to },
    activo: true,
  })
  // Two that would go on for ever.
  await lead!.json('POST', `${HOTEL}/automatizaciones`, rule('Ida', 'cancelada', 'pendiente'))
  await lead!.json('POST', `${HOTEL}/automatizaciones`, rule('Vuelta', 'pendiente', 'cancelada'))
  // Takes the trigger from the helper and replaces the action, so the empty third argument is
  // never sent.
  await lead!.json('POST', `${HOTEL}/automatizaciones`, {
    ...rule('Urgente', 'en_progreso', ''),
    accion_tipo: 'cambiar_prioridad',
    accion_config: { prioridad: 'urgente' },
  })
  const after = async (estado: string) => {
    await worker!.json('PUT', `${HOTEL}/tareas/3`, { estado })
    return (await props()).tareas.find(({ id }: { id: number }) => id === 3)
  }
  // Rules say 'urgente' where tasks say 'critica'; the change must arrive in the task's own word.
  expect(await after('en_progreso')).toMatchObject({ estado: 'en_progreso', prioridad: 'critica' })
  // Cancelling sets off 'Ida', which makes the task pending, and that sets off 'Vuelta', which
  // cancels it again. 'Ida' has had its turn by then, so the chain ends at 'cancelada'.
  expect(await after('cancelada')).toMatchObject({ estado: 'cancelada' })
  const foreign = await lead!.json('POST', `${HOTEL}/automatizaciones`, {
    ...rule('Hito ajeno', 'pendiente', ''),
    accion_tipo: 'mover_a_hito',
    accion_config: { hito_id: 3 },
  })
  // The milestone is refused while the rule is being saved, under the field that the form shows.
  expect(foreign.data.errors.accion_config).toBeDefined()
})

it('a milestone goes without its tasks; an emptied deadline is gone', async () => {
  const { hitos, tareas } = await props()
  const cable = hitos.find(({ titulo }: { titulo: string }) => titulo === 'Cableado')
  const at = `${HOTEL}/hitos/${cable.id}`
  const { titulo, estado } = cable
  // Title and state are sent along because the rules require them. The null and the empty list
  // must be written as such, not taken for fields left out.
  await lead!.json('PUT', at, { titulo, estado, fecha_limite: null, responsables_ids: [] })
  const emptied = (await props()).hitos.find(({ id }: { id: number }) => id === cable.id)
  expect(emptied).toMatchObject({ fecha_limite: null, responsables_ids: [] })
  await lead!.json('DELETE', at)
  const left = (await props()).tareas
  // The same number of tasks as before shows that none was deleted with the milestone.
  expect(left).toHaveLength(tareas.length)
  expect(left.some(({ hito_id }: { hito_id: number }) => hito_id === cable.id)).toBe(false)
})

it('a document is judged by what it is, and a drawing runs nothing', async () => {
  const drawing = '<svg xmlns="http://www.w3.org/2000/svg"><script>alert(1)</script></svg>'
  // Sends the same bytes under different names and claimed types. The list has the newest first,
  // so entry 0 is the file just sent.
  const upload = async (name: string, type: string) => {
    const body = new FormData()
    body.append('archivo', new File([drawing], name, { type }))
    body.append('categoria', 'plano')
    await lead!.json('POST', `${HOTEL}/documentos`, body)
    return (await props()).documentos.documentos[0]
  }
  // The claim 'image/png' doesn't hold for text. Without the .svg ending the drawing counts as
  // plain text; with it, below, as SVG, whatever type was claimed.
  expect(await upload('plano.png', 'image/png')).toMatchObject({ tipo_archivo: 'text/plain' })
  const document = await upload('plano.svg', 'image/png')
  expect(document.tipo_archivo).toBe('image/svg+xml')
  const shown = await lead!.request('GET', document.archivo_path)
  // Under a sandbox policy that doesn't allow scripts, a browser won't run the one inside the
  // drawing, even when it is opened by its own address.
  expect(shown.headers.get('Content-Security-Policy')).toContain('sandbox')
  expect((await agent!.json('DELETE', document.archivo_path)).status).toBe(403)
})

it('a project is made by its form, and whoever joins may open it', async () => {
  // Wrong on purpose in two places: the end lies four days before the start, and custom field 2
  // holds a value that is refused. The second attempt mends both.
  const project = {
    nombre: 'Mudanza',
    codigo: 'MUD-01',
    estado: 'planificacion',
    prioridad: 'media',
    fecha_inicio: dayIn(0),
    fecha_fin_estimada: dayIn(-4),
    catalogos: { tipo: 'interno', categoria: 'locales' },
    miembros: [{ user_id: 5, rol: 'observador' }],
    campos_custom: { 2: 'Dos años' },
  }
  const refused = await lead!.json('POST', '/proyectos', project)
  expect(refused.data.errors['campos_custom.2']).toBeDefined()
  const { props: made } = await lead!.send('POST', '/proyectos', {
    ...project,
    fecha_fin_estimada: dayIn(9),
    campos_custom: { 2: 'Un año' },
  })
  const at = `/proyectos/${made.proyecto.id}`
  // An 'observador' gets the page but may neither work nor manage, and the edit form answers 403.
  expect((await worker!.visit(at)).props).toMatchObject({ canWork: false, canManage: false })
  expect((await worker!.json('GET', `${at}/edit`)).status).toBe(403)

  const { tipos } = await props('/proyectos/configuracion')
  const used = tipos.find(({ slug }: { slug: string }) => slug === 'interno')
  // The new project uses this type, so deleting it must be refused. This has to be tried before
  // the project itself is deleted.
  const kept = await lead!.json('DELETE', `/proyectos/configuracion/tipos/${used.id}`)
  expect(kept.data.message).toContain('en uso')
  await lead!.json('DELETE', at)
  expect((await lead!.json('GET', `${at}/kanban`)).status).toBe(404)
})

it('a due date sets off its rule once, also when it came later than the rule wanted', async () => {
  await lead!.json('POST', `${HOTEL}/automatizaciones`, {
    nombre: 'Cinco días antes',
    trigger_tipo: 'fecha_vencimiento_cercana',
    trigger_config: { dias_antes: 5 },
    accion_tipo: 'cambiar_prioridad',
    accion_config: { prioridad: 'alta' },
    activo: true,
  })
  const at = `${HOTEL}/tareas/4`
  const priority = async () => (await lead!.json('GET', at)).data.tarea.prioridad
  // Due in three days under a rule that wants five: the moment five days ahead has already passed
  // when the date is set.
  await lead!.json('PUT', at, { fecha_vencimiento: dayIn(3), prioridad: 'baja' })
  const day = 24 * 3_600_000
  // Nobody is told to hurry in a project that was given up.
  projects.of(2).update(1, { estado: 'cancelado' })
  // Offsets count from the same start, so the steps of one, two and three days leave two, one and
  // no days until the task is due.
  await server.control('clock', { offset: day })
  expect(await priority()).toBe('baja')
  projects.of(2).update(1, { estado: 'en_progreso' })
  await server.control('clock', { offset: 2 * day })
  // With the project running again, the rule catches up on the next day.
  expect(await priority()).toBe('alta')
  // Put back by hand, so that a second firing would show as 'alta' on the third day.
  await lead!.json('PUT', at, { prioridad: 'baja' })
  await server.control('clock', { offset: 3 * day })
  expect(await priority()).toBe('baja')
})
