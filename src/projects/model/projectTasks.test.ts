/*
 * Checks the project model's helpers for tasks: sorting and moving cards, people to assign,
 * imported rows and the wording of automation rules. The tests call the functions directly with
 * literal data. Sorting and moving share one list of tasks, so changing it shifts the expected ids
 * of both.
 */
import { expect, test } from 'vitest'
import { assignableUsers, offered } from '@/projects/model/assignable'
import { describeAction, describeTrigger, hindranceOf } from '@/projects/model/automation'
import { readTaskRows } from '@/projects/model/taskImport'
import { inOrder, withMoved } from '@/projects/model/taskOrders'

const task = (id: number, prioridad: string, fecha_vencimiento: string | null, titulo: string) => ({
  id,
  estado: 'pendiente',
  prioridad,
  fecha_vencimiento,
  titulo,
  orden: id,
})
/**
 * Holds the awkward cases together: an unknown priority, missing dates, a date with a time,
 * accents and a lower-case initial.
 */
const tasks = [
  task(1, 'baja', null, 'Ñandú'),
  task(2, 'critica', '2026-03-02', 'Nube'),
  task(3, 'urgentísima', '2026-03-01T10:00:00Z', 'Oso'),
  task(4, 'alta', null, 'árbol'),
]

// The unknown priority of task 3 ranks below `baja`, so it is last descending and first ascending.
// Tasks without a date (1 and 4) stay at the end in both directions.
test.each([
  ['prioridad_desc', [2, 4, 1, 3]],
  ['prioridad_asc', [3, 1, 4, 2]],
  ['fecha_asc', [3, 2, 1, 4]],
  ['fecha_desc', [2, 3, 1, 4]],
  ['nombre_asc', [4, 2, 1, 3]],
  ['orden', [1, 2, 3, 4]],
])('tasks by %s', (order, ids) => {
  expect(inOrder(tasks, order).map(({ id }) => id)).toEqual(ids)
})

// Card 4 lands at place 1, counted from 0, and the column is numbered anew from 0.
test('a card takes its place in a column, and the others make room', () => {
  expect(withMoved(tasks, 4, 'pendiente', 1).map(({ id, orden }) => [id, orden])).toEqual([
    [1, 0],
    [4, 1],
    [2, 2],
    [3, 3],
  ])
  expect(withMoved(tasks, 2, 'completada', 0)).toMatchObject([{ id: 2, estado: 'completada', orden: 0 }])
})

test('members come before guests, once each, by name', () => {
  // Ana is both member and guest and comes out once, as `equipo`. Names order both groups
  // together: the guest Beto stands between two members.
  const ana = { user_id: 7, usuario: { id: 7, nombre: 'Ana', apellido: 'Ruiz' } }
  expect(
    assignableUsers([{ user_id: 9 }, ana], [ana, { user_id: 4, usuario: { id: 4, nombre: 'Beto' } }]),
  ).toEqual([
    { id: 7, nombre: 'Ana Ruiz', tipo: 'equipo' },
    { id: 4, nombre: 'Beto', tipo: 'invitado' },
    { id: 9, nombre: 'User #9', tipo: 'equipo' },
  ])
  // Somebody whose account is off is offered only where already chosen, here by id 7.
  const people = assignableUsers([{ ...ana, usuario: { ...ana.usuario, activo: false } }], [])
  expect([offered(people, []), offered(people, [7])]).toEqual([[], people])
})

test('columns of an import go by their headings, or by their place where those say nothing', () => {
  // "Etapa" and "x" name no field, so their columns count as `estado` and `prioridad` by place.
  // "Alta" isn't the code `alta` and becomes `media`.
  const { rows, errors } = readTaskRows([
    ['Descripcion', 'TITULO', 'Etapa', 'x'],
    ['Con coma, y más', 'Cablear', 'en_progreso', 'Alta'],
    ['sin título', ''],
  ])
  expect(rows).toEqual([
    {
      titulo: 'Cablear',
      descripcion: 'Con coma, y más',
      estado: 'en_progreso',
      prioridad: 'media',
      fecha_inicio: '',
      fecha_vencimiento: '',
      horas_estimadas: '',
    },
  ])
  expect(errors).toEqual(['Línea 3: título vacío'])
  // Headings may differ in case but not in accents: "título" isn't found.
  expect(readTaskRows([['título'], ['x']]).errors).toEqual(['El CSV debe tener columna "titulo".'])
  expect(readTaskRows([['titulo']]).errors[0]).toContain('vacío')
})

test('rules say in a line what they wait for and what they do', () => {
  // Without `estado_origen` the target state alone doesn't change the wording.
  const change = { trigger_tipo: 'tarea_estado_cambio', trigger_config: { estado_destino: 'completada' } }
  expect(describeTrigger(change)).toBe('Cualquier cambio de estado')
  expect(
    describeTrigger({ ...change, trigger_config: { estado_origen: 'pendiente', estado_destino: 'otro' } }),
  ).toBe('De "Pendiente" a "otro"')
  const assign = { accion_tipo: 'asignar_usuario', accion_config: { usuario_id: 3 } }
  expect(describeAction(assign, [{ user_id: 3, usuario: { id: 3, nombre: 'Ana' } }], [])).toBe('→ Ana')
  expect(describeAction(assign, [], [])).toBe('')
})

test('a rule whose person or milestone has gone says so', () => {
  const assign = { accion_tipo: 'asignar_usuario', accion_config: { usuario_id: 7 } }
  const ana = { user_id: 7, usuario: { id: 7, nombre: 'Ana' } }
  const move = { accion_tipo: 'mover_a_hito', accion_config: { hito_id: 3 } }
  // Undefined means that nothing stands in the rule's way.
  expect([hindranceOf(assign, [ana], []), hindranceOf(move, [], [{ id: 3 }])]).toEqual([undefined, undefined])
  expect(hindranceOf(assign, [], [])).toContain('ya no está')
  expect(hindranceOf(move, [ana], [])).toContain('ya no existe')
})
