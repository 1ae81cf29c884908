// @vitest-environment node
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const [admin, agent] = await Promise.all(['admin', 'agente'].map(name => server.signIn(name)))
const at = (path: string) => `/fieldservice/2/${path}`

it('a site has its people, whose portal user signs in with the password that was shown once', async () => {
  await admin!.json('POST', at('puntos-servicio'), {
    nombre: 'Kiosco Lira',
    contactos: [
      { nombre_completo: 'Ana Lira', es_principal: true, datos: [{ tipo: 'telefono', valor: '+56911' }] },
    ],
  })
  const { puntos } = (await admin!.visit(at('puntos-servicio?search=Kiosco'))).props
  const site = puntos.data[0]
  expect(site).toMatchObject({
    cliente: { nombre: 'Kiosco Lira' },
    contactos: [{ nombre_completo: 'Ana Lira' }],
  })

  const hours = [{ dia_semana: 1, hora_apertura: '18:00', hora_cierre: '09:00', cerrado: false }]
  const refused = await admin!.json('POST', at(`puntos-servicio/${site.id}/horarios`), { horarios: hours })
  expect(refused.data.errors['horarios.0.hora_cierre']).toBeDefined()

  const user = { nombre: 'Ana', email: 'ana.lira@kiosco.test', rol_id: 2 }
  const { flash } = (await admin!.send('POST', at(`puntos-servicio/${site.id}/usuarios`), user)).props
  const visitor = server.visitor()
  await visitor.visit('/portal-fieldservice/login')
  const credentials = { email: user.email, password: flash.password_temporal }
  expect((await visitor.json('POST', '/portal-fieldservice/login', credentials)).status).toBeLessThan(400)
  // Her role has no home and no projects.
  expect((await visitor.visit('/portal-fieldservice')).component).toContain('MisTickets')
  expect((await visitor.json('GET', '/portal-fieldservice/mis-proyectos')).status).toBeGreaterThanOrEqual(403)

  const double = await admin!.json('POST', at('usuarios-portal'), user)
  expect(double.data.errors.email).toBeDefined()
  expect((await agent!.json('GET', at('puntos-servicio'))).status).toBe(403)
})

it('a movement takes its pieces along, refuses those that moved meanwhile, and can be taken back', async () => {
  const find = async (code: string) =>
    (await admin!.json('GET', at(`inventario/equipos/buscar?codigo=${code}`))).data[0]
  const { equipos } = (await admin!.visit(at('inventario/equipos?ubicacion_id=1&estado=disponible'))).props
  const piece = equipos.data[0]
  const item = { equipo_id: piece.id, ubicacion_id: 1 }
  const move = (changes: object) =>
    admin!.json('POST', at('inventario/movimientos'), { tipo: 'transferencia', items: [item], ...changes })
  expect((await move({ origen_id: 1, destino_id: 1 })).data.errors.destino_id).toBeDefined()
  await move({ origen_id: 1, destino_id: 2 })
  expect(await find(piece.codigo_interno.toLowerCase())).toMatchObject({ ubicacion_id: 2 })
  expect((await move({ origen_id: 1, destino_id: 2 })).data.errors['items.0.equipo_id'][0]).toContain(
    'Bodega Sur',
  )

  const { movimientos } = (await admin!.visit(at('inventario/movimientos'))).props
  await admin!.json('POST', at(`inventario/movimientos/${movimientos.data[0].id}/anular`))
  expect(await find(piece.numero_serie)).toMatchObject({ ubicacion_id: 1 })
})
