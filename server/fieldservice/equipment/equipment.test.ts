// @vitest-environment node
import { expect, it } from 'vitest'
import { roles, users } from '../../core/staff'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()

it('lets whoever may only move equipment find it, wherever it stands, and read what came of it', async () => {
  roles.of(2).create({ name: 'Traslados', permissions: ['gestionar inventario field service'] } as never)
  // The list replaces the roles this user had, so no other role can supply a permission the test
  // means to do without.
  users.of(2).update(5, { roles: ['Traslados'] })
  const mover = await server.signIn('tecnico')
  const at = (path: string) => `/fieldservice/2/inventario/${path}`
  const { props } = await mover.visit(at('equipos?ubicacion_id=1'))
  const [piece] = props.equipos.data
  const found = await mover.json('GET', at(`equipos/buscar?codigo=${piece.codigo_interno}`))
  // An array has to match in length too, so this also proves that the code finds no second piece.
  expect(found.data).toMatchObject([{ id: piece.id }])
  // A warehouse that was given up can still be emptied.
  const place = (await mover.visit(at('ubicaciones/1/edit'))).props.ubicacion
  // This reply isn't checked; the `activo: false` expected below shows that the change was stored.
  await mover.json('PUT', at('ubicaciones/1'), { ...place, activo: false })
  const { ubicaciones } = (await mover.visit(at('movimientos/create'))).props
  expect(ubicaciones).toContainEqual({ id: 1, nombre: place.nombre, activo: false })
  const items = [{ equipo_id: piece.id, ubicacion_id: 1 }]
  // The place is inactive by now, and the movement out of it has to go through all the same.
  const moved = await mover.send('POST', at('movimientos'), { tipo: 'egreso', origen_id: 1, items })
  expect(moved.props.movimiento).toMatchObject({ items: [{ codigo: piece.codigo_interno }] })
})
