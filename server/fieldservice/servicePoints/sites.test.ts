// @vitest-environment node
import { expect, it } from 'vitest'
import { canBeReopened } from '@/fieldservice/model/tickets'
import { startTestServer } from '../../core/testing'
import { fieldTickets, servicePoints } from '../records'

/**
 * One server and its records serve all tests below, which build on each other in order: what one
 * changes the next one finds. That is why several put a site or an account back at their end.
 */
const server = await startTestServer()
const [admin, agent] = await Promise.all(['admin', 'agente'].map(name => server.signIn(name)))
/**
 * Staff addresses of company 2. The portal and the chat have addresses of their own and are
 * written out in full.
 */
const at = (path: string) => `/fieldservice/2/${path}`

it('a site has its people, whose portal user signs in with the password that was shown once', async () => {
  // No client is sent, so the site must get one of its own name, which is checked below.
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

  // Closes at 09:00 after opening at 18:00. Both are proper times, so the error belongs to the
  // closing time of row 0.
  const hours = [{ dia_semana: 1, hora_apertura: '18:00', hora_cierre: '09:00', cerrado: false }]
  const refused = await admin!.json('POST', at(`puntos-servicio/${site.id}/horarios`), { horarios: hours })
  expect(refused.data.errors['horarios.0.hora_cierre']).toBeDefined()

  const user = { nombre: 'Ana', email: 'ana.lira@kiosco.test', rol_id: 2 }
  // The temporary password is taken from this one reply and used straight away to sign in.
  const { flash } = (await admin!.send('POST', at(`puntos-servicio/${site.id}/usuarios`), user)).props
  const visitor = server.visitor()
  await visitor.visit('/portal-fieldservice/login')
  const credentials = { email: user.email, password: flash.password_temporal }
  expect((await visitor.json('POST', '/portal-fieldservice/login', credentials)).status).toBeLessThan(400)
  // Her role has no home and no projects.
  expect((await visitor.visit('/portal-fieldservice')).component).toContain('MisTickets')
  expect((await visitor.json('GET', '/portal-fieldservice/mis-proyectos')).status).toBeGreaterThanOrEqual(403)

  const [{ id }] = (await admin!.visit(at('usuarios-portal?search=ana.lira'))).props.usuarios.data
  // The body names the wanted state, so a repeated call must leave the account off instead of
  // switching it on again.
  const shutOut = () => admin!.send('POST', at(`usuarios-portal/${id}/toggle-activo`), { activo: false })
  const both = [await shutOut(), await shutOut()].map(({ props }) => props.flash.success)
  expect(both).toEqual(['Usuario desactivado', 'Usuario desactivado'])

  // The address stays taken although its account has just been switched off.
  const double = await admin!.json('POST', at('usuarios-portal'), user)
  expect(double.data.errors.email).toBeDefined()
  expect((await agent!.json('GET', at('puntos-servicio'))).status).toBe(403)
})

it('closes the portal of a site that changes hands, but for those who stay', async () => {
  const customer = async (name: string) => {
    const client = server.visitor()
    await client.visit('/portal-fieldservice/login')
    const credentials = { email: `${name}@velora.test`, password: 'velora-demo' }
    await client.json('POST', '/portal-fieldservice/login', credentials)
    return client
  }
  // This is portal account 1, which belongs to site 3; both numbers are used directly below.
  const macarena = await customer('local')
  const read = async () => (await macarena.visit('/portal-fieldservice/mis-tickets')).props.tickets?.data
  expect((await read()).length).toBeGreaterThan(0)
  const { punto } = (await admin!.visit(at('puntos-servicio/3/edit'))).props
  // Sends back what the edit page received, with the changes on top, much as the form would. A
  // missing commune goes as an empty field.
  const give = (changes: object) =>
    admin!.send('PUT', at('puntos-servicio/3'), { ...punto, comuna_id: punto.comuna_id ?? '', ...changes })

  // She works for the new client, but what was done for the former one is not theirs to read.
  const done = fieldTickets.of(2).where(one => one.punto_servicio_id === 3 && canBeReopened(one)).length
  const before = (await read()).length
  // An empty client with a new name makes clientOf look for a client called Farmacia Nueva and
  // create it if there is none. Account 1 is named as staying, so it remains open.
  await give({ cliente_id: '', nombre: 'Farmacia Nueva', usuarios_que_siguen: [1] })
  // If she saw 5 tickets before and 2 of them were finished, 3 are left: the open ones moved to
  // the new client along with the site.
  expect((await read()).length).toBe(before - done)

  // Hands the site back, with its old name as well, since punto was read before the change. This
  // time nobody is named as staying, so her account closes and the message names her.
  const { flash } = (await give({ cliente_id: punto.cliente_id })).props
  expect(flash.info).toContain('Macarena Silva Duarte')
  // She never signed out: the session she already has must stop working too.
  expect((await macarena.visit('/portal-fieldservice/mis-tickets')).component).toContain('Login')
  // Opens the account again, because a later test signs in with it.
  await admin!.send('POST', at('usuarios-portal/1/toggle-activo'), { activo: true })
})

it('a movement takes its pieces along, refuses those that moved meanwhile, and can be taken back', async () => {
  // Looks a piece up by any of its codes and takes the first match; both the internal code and the
  // serial number are tried below.
  const find = async (code: string) =>
    (await admin!.json('GET', at(`inventario/equipos/buscar?codigo=${code}`))).data[0]
  const { equipos } = (await admin!.visit(at('inventario/equipos?ubicacion_id=1&estado=disponible'))).props
  const piece = equipos.data[0]
  // Beside the piece, an item says where the sender believes it to be. That lets the server notice
  // a piece that has moved meanwhile.
  const item = { equipo_id: piece.id, ubicacion_id: 1 }
  const move = (changes: object) =>
    admin!.json('POST', at('inventario/movimientos'), { tipo: 'transferencia', items: [item], ...changes })
  // Origin and destination must differ.
  expect((await move({ origen_id: 1, destino_id: 1 })).data.errors.destino_id).toBeDefined()
  await move({ origen_id: 1, destino_id: 2 })
  // The code is sent in lower case to show that the search does not mind.
  expect(await find(piece.codigo_interno.toLowerCase())).toMatchObject({ ubicacion_id: 2 })
  // The same request again: the item still claims location 1 while the piece is in 2, so it is
  // refused and the error names the place where it is now.
  expect((await move({ origen_id: 1, destino_id: 2 })).data.errors['items.0.equipo_id'][0]).toContain(
    'Bodega Sur',
  )

  // There and back and there again: only the last way can be taken back first.
  await admin!.json('POST', at('inventario/movimientos'), {
    tipo: 'transferencia',
    origen_id: 2,
    destino_id: 1,
    items: [{ ...item, ubicacion_id: 2 }],
  })
  await move({ origen_id: 1, destino_id: 2 })
  const { movimientos } = (await admin!.visit(at('inventario/movimientos'))).props
  // Newest first: last went from 1 to 2, between from 2 to 1, and first from 1 to 2.
  const [last, between, first] = movimientos.data
  const undo = ({ id }: { id: number }) => admin!.json('POST', at(`inventario/movimientos/${id}/anular`))
  // The oldest cannot be undone while later movements of the piece stand; the refusal names the
  // newest by its document number.
  expect((await undo(first)).data.message).toContain(last.numero_documento)
  // Each pair holds a movement and the place where the piece must be once it is undone: last
  // returns it to 1, between to 2 and first to 1, where it began.
  for (const [movement, place] of [
    [last, 1],
    [between, 2],
    [first, 1],
  ]) {
    await undo(movement)
    expect(await find(piece.numero_serie)).toMatchObject({ ubicacion_id: place })
  }

  // Deleting a location must not empty the history: the old movement still knows the name of its
  // destination.
  await admin!.json('DELETE', at('inventario/ubicaciones/2'))
  const { movimiento } = (await admin!.visit(at(`inventario/movimientos/${first.id}`))).props
  expect(movimiento.destino.nombre).toBe('Bodega Sur')
})

it('asks of a piece what its type needs, and reads a ticked box as a yes', async () => {
  const field = { etiqueta: 'Peso', tipo: 'number', requerido: true, tipo_equipo_id: 1 }
  // Both fields inherit requerido from the base, the checkbox included.
  for (const extra of [{ nombre: 'peso' }, { nombre: 'garantia', etiqueta: 'Garantía', tipo: 'checkbox' }])
    await admin!.json('POST', at('inventario/campos-custom'), { ...field, ...extra })
  // A single option made of a space counts as no option at all, which a select cannot do without.
  const nothing = { ...field, nombre: 'origen', tipo: 'select', opciones: [' '] }
  expect(
    (await admin!.json('POST', at('inventario/campos-custom'), nothing)).data.errors.opciones,
  ).toBeDefined()
  const { camposCustom } = (await admin!.visit(at('inventario/equipos/create'))).props
  const idOf = (name: string) => camposCustom.find(({ nombre }: { nombre: string }) => nombre === name).id
  const [weight, warranty] = [idOf('peso'), idOf('garantia')]
  const make = (campos_custom: object, tipo_equipo_id = 1) =>
    admin!.json('POST', at('inventario/equipos'), { tipo_equipo_id, condicion: 'nuevo', campos_custom })
  // The first value is missing and the second is no number. Only the weight may be complained
  // about: an unticked required checkbox is a valid answer.
  for (const wrong of ['', 'pesado'])
    expect(Object.keys((await make({ [weight]: wrong })).data.errors)).toEqual([`campos_custom.${weight}`])
  // The fields belong to type 1, so a piece of type 2 is accepted without them.
  expect((await make({}, 2)).status).toBeLessThan(400)

  await make({ [weight]: '1.5', [warranty]: true })
  // The list starts with the newest piece, so this follows whatever was created last.
  const newest = async () => (await admin!.visit(at('inventario/equipos'))).props.equipos.data[0]
  // Maps the id of each field to its stored value, which makes a field without a value show up as
  // a missing key.
  const values = async () =>
    Object.fromEntries(
      (await newest()).campo_valores.map((one: { campo_custom_id: number; valor: string }) => [
        one.campo_custom_id,
        one.valor,
      ]),
    )
  // The number stays as it was typed, and the tick is stored as a word.
  expect(await values()).toEqual({ [weight]: '1.5', [warranty]: 'Sí' })
  const serial = (numero_serie: string, tipo_equipo_id: number) =>
    admin!.json('POST', at('inventario/equipos'), { tipo_equipo_id, condicion: 'nuevo', numero_serie })
  await serial('AB-1', 2)
  // Serial numbers are compared without case or outer spaces, and only within a type: 'ab-1 '
  // clashes with 'AB-1' in type 2, while type 3 may use it. The error quotes the internal code of
  // the piece that has it.
  expect((await serial('ab-1 ', 2)).data.errors.numero_serie[0]).toContain('INV-')
  expect((await serial('AB-1', 3)).status).toBeLessThan(400)
  // Makes a piece of type 1 the newest again, since the edits below need one that has both fields.
  await make({ [weight]: '1.5', [warranty]: true })

  const edit = { tipo_equipo_id: 1, condicion: 'nuevo', estado: 'disponible' }
  const address = at(`inventario/equipos/${(await newest()).id}`)
  // The stored word is sent back as it was received and must still count as ticked.
  await admin!.json('PUT', address, { ...edit, campos_custom: { [weight]: '2', [warranty]: 'Sí' } })
  expect(await values()).toEqual({ [weight]: '2', [warranty]: 'Sí' })
  await admin!.json('PUT', address, { ...edit, campos_custom: { [weight]: '2', [warranty]: false } })
  // Unticking removes the value; no word for no is stored.
  expect(await values()).toEqual({ [weight]: '2' })
})

it('brings a merchant with its people, and follows a site to its right client', async () => {
  const imported = await admin!.json('POST', at('puntos-servicio/importar-comercio'), {
    codigo_comercio: 'C-3003',
  })
  const { punto, contactos } = imported.data
  expect(punto).toMatchObject({ codigo_referencia: 'C-3003', activo: true })
  // The merchant's phone and e-mail arrive as two entries of one contact, who is the main one.
  expect(contactos[0]).toMatchObject({ es_principal: true, datos: [{ tipo: 'telefono' }, { tipo: 'email' }] })
  // Exactly two words with one space between them, so no part of the name is missing or doubled.
  expect(contactos[0].nombre_completo).toMatch(/^\S+ \S+$/)
  const unknown = await admin!.json('POST', at('puntos-servicio/importar-comercio'), {
    codigo_comercio: 'V-9001',
  })
  expect(unknown.status).toBe(404)

  const clientsNamed = async () =>
    (await admin!.visit(at('puntos-servicio/create'))).props.clientes.filter(
      ({ nombre }: { nombre: string }) => nombre === punto.nombre,
    )
  await admin!.json('POST', at('puntos-servicio'), punto)
  // The same code a second time is refused by ownCode, whose message names the site that has it.
  const again = await admin!.json('POST', at('puntos-servicio'), punto)
  expect(again.data.errors.codigo_referencia[0]).toContain(punto.nombre)
  // With another code the site is accepted. Name and address are the same as before, so clientOf
  // finds the client made for the first site, and the list must show one, not two.
  await admin!.json('POST', at('puntos-servicio'), { ...punto, codigo_referencia: 'C-3003-B' })
  expect(await clientsNamed()).toHaveLength(1)
  const second = { codigo_comercio: 'C-3003' }
  const known = await admin!.json('POST', at('puntos-servicio/importar-comercio'), second)
  // Once a site with this code is stored, the import points to it.
  expect(known.data.existente).toMatchObject({ nombre: punto.nombre })

  const TICKET_AT_1 = at('coordinador/tickets/1')
  // Moves site 1 to client 2. Ticket 1 is open work there, so bringTickets must take it along.
  await admin!.json('PUT', at('puntos-servicio/1'), { nombre: 'Sucursal Providencia', cliente_id: 2 })
  expect((await admin!.visit(TICKET_AT_1)).props.ticket.cliente.nombre).toBe('Farmacias del Valle')
  // Moves site and ticket back to client 1, where a later test expects them.
  await admin!.json('PUT', at('puntos-servicio/1'), { nombre: 'Sucursal Providencia', cliente_id: 1 })

  await admin!.json('PUT', at('clientes/3'), {
    nombre: 'Logística Pehuén',
    direccion: 'Camino La Farfana 400',
    activo: false,
  })
  const { clientes } = (await admin!.visit(at('coordinador/tickets/create'))).props
  // A retired client is no longer offered for new tickets.
  expect(clientes.map(({ id }: { id: number }) => id)).not.toContain(3)
  expect((await admin!.json('DELETE', at('clientes/1'))).status).toBe(422)
})

it("a site's past stays with its former client, and goes on for the new one", async () => {
  // Any finished ticket will do, as long as it has a site whose client can change.
  const done = fieldTickets.of(2).first(ticket => canBeReopened(ticket) && ticket.punto_servicio_id !== null)!
  const { id, titulo, prioridad, servicio_id, tipo_ticket_id, punto_servicio_id, cliente_id } = done
  const { nombre } = servicePoints.of(2).find(punto_servicio_id)!
  // Another client than the present one, whichever that is: 1 becomes 2, and anything else becomes
  // 1.
  const next = cliente_id === 1 ? 2 : 1
  // Account 1 is named as staying in case the site picked is hers; otherwise the move would close
  // it, and a later test could not sign in.
  const move = (cliente_id: number) =>
    admin!.json('PUT', at(`puntos-servicio/${punto_servicio_id}`), {
      nombre,
      cliente_id,
      usuarios_que_siguen: [1],
    })
  // Reads the stored record afresh on each call, not a page, so it shows what was really kept.
  const client = () => fieldTickets.of(2).find(id)!.cliente_id
  await move(next)
  const ticket = { titulo, prioridad, servicio_id, tipo_ticket_id, punto_servicio_id, cliente_id }
  const edited = await admin!.json('PUT', at(`coordinador/tickets/${id}`), { ...ticket, observaciones: 'Ok' })
  // The site belongs to the next client by now, yet the finished ticket may be edited with its
  // former client and keeps it.
  expect([edited.data?.errors, client()]).toEqual([undefined, cliente_id])
  await admin!.json('POST', at(`coordinador/tickets/${id}/reabrir`))
  // Reopened, it is open work again and goes over to the site's present client.
  expect(client()).toBe(next)
  // Returns the site to its first client, and the reopened ticket with it.
  await move(cliente_id)
})

it("whoever corrects only the technician's pay takes back no colleague's price", async () => {
  const rate = async () => (await admin!.visit(at('tarifas/tipo/1'))).props.tarifas[0]
  const { id, tarifa_id, region_id, zona, monto } = (await rate()).precios[1]
  // A price is found by its rate, region and zone, so saving needs no id and changes the same row,
  // as the last check confirms by id.
  const save = (values: object, headers = {}) =>
    admin!.json('POST', at('tarifas/precios'), { tarifa_id, region_id, zona, ...values }, headers)
  // Stands for the colleague, who sets a new amount after the price was read above.
  await save({ monto: 77_000, pago_tecnico: 1 })
  // Sends the outdated amount along, but the header marks it as untouched. So 77 000 must survive
  // while the technician's pay becomes 9 000.
  await save({ monto, pago_tecnico: 9_000 }, { 'X-Untouched-Fields': 'monto' })
  const { precios } = await rate()
  expect(precios.find((price: { id: number }) => price.id === id)).toMatchObject({
    monto: 77_000,
    pago_tecnico: 9_000,
  })
})

it('a region that a colleague has priced meanwhile keeps these prices', async () => {
  const [rate] = (await admin!.visit(at('tarifas/tipo/1'))).props.tarifas
  const priced = rate.precios.map(({ region_id }: { region_id: number }) => region_id)
  // The first region from 1 to 8 that has no price in this rate yet.
  const region_id = [1, 2, 3, 4, 5, 6, 7, 8].find(id => !priced.includes(id))
  const add = (monto: number) =>
    admin!.json('POST', at('tarifas/precios/region'), {
      precios: [{ tarifa_id: rate.id, region_id, zona: 'cercana', monto }],
    })
  expect((await add(30_000)).status).toBeLessThan(400)
  // The second call stands for a colleague who had not seen the first: it is refused as a whole
  // and the 30 000 stays.
  expect((await add(20_000)).data.errors).toHaveProperty('region_id')
  const { tarifas } = (await admin!.visit(at('tarifas/tipo/1'))).props
  expect(tarifas[0].precios.at(-1)).toMatchObject({ region_id, monto: 30_000 })

  const { tarifa } = (await admin!.visit(at(`tarifas/${rate.id}/edit`))).props
  const edit = (moneda: string) => admin!.json('PUT', at(`tarifas/${rate.id}`), { ...tarifa, moneda })
  // A rate that has prices cannot change its currency, for the amounts would then mean something
  // else; sending CLP is accepted.
  expect((await edit('USD')).data.errors).toHaveProperty('moneda')
  expect((await edit('CLP')).status).toBeLessThan(400)
})

it('shows a technician how to get in', async () => {
  // The instructions are written on client 1, and the technician must find them on ticket 1, which
  // an earlier test has moved back to that client.
  await admin!.json('PUT', at('clientes/1'), {
    nombre: 'Banco Austral',
    direccion: 'Bandera 140',
    instrucciones_acceso: 'Pedir la tarjeta en conserjería',
  })
  const technician = await server.signIn('tecnico')
  expect((await technician.visit(at('mi-panel/tickets/1'))).props.acceso).toMatchObject({
    instrucciones: 'Pedir la tarjeta en conserjería',
    notas: ['El estacionamiento está por la calle de atrás.'],
  })
})

it('opens to the people of a site what is theirs, whatever address they call', async () => {
  const signIn = async (email: string) => {
    const visitor = server.visitor()
    await visitor.visit('/portal-fieldservice/login')
    await visitor.json('POST', '/portal-fieldservice/login', { email, password: 'velora-demo' })
    return visitor
  }
  const portal = (path: string) => `/portal-fieldservice/${path}`
  // Works only because an earlier test has opened this account again.
  const macarena = await signIn('local@velora.test')
  // A ticket, a contact and a project of others, and what is the staff's.
  for (const address of ['mis-tickets/1', 'mis-proyectos/1', 'mi-chat/api/conversaciones/1/mensajes'])
    expect([address, (await macarena.json('GET', portal(address))).status]).toEqual([address, 404])
  // Changing or deleting a contact that is not hers gets the same 404 as one that does not exist.
  for (const method of ['PUT', 'DELETE'] as const)
    expect((await macarena.json(method, portal('mi-local/contactos/1'), {})).status).toBe(404)
  // A portal session is no staff session, so these answer 401, as to somebody not signed in, and
  // not 403.
  for (const address of ['puntos-servicio/3', 'coordinador/tickets/3', 'inventario/equipos', 'tarifas'])
    expect([address, (await macarena.json('GET', at(address))).status]).toEqual([address, 401])

  const { tickets } = (await macarena.visit(portal('mis-tickets'))).props
  const { ticket } = (await macarena.visit(portal(`mis-tickets/${tickets.data[0].id}`))).props
  // The ticket page must not carry the history that the staff keeps.
  expect(Object.keys(ticket)).not.toContain('historial')
  const { punto } = (await macarena.visit(portal('mi-local'))).props
  // Her own site comes without the staff's notes and without its documento.
  expect([punto.id, punto.notas, punto.documento]).toEqual([3, undefined, undefined])
  const day = await macarena.json('GET', portal('actividades/eventos?start=2000-01-01&end=2100-01-01'))
  // The set folds all events into their distinct sites, of which only hers may be left.
  expect(new Set(day.data.map((one: { punto_servicio: string }) => one.punto_servicio))).toEqual(
    new Set(['Farmacia Plaza Ñuñoa']),
  )
  // Whatever a coordinator has agreed on stands there too.
  expect(day.data.map((one: { title: string }) => one.title)).toContain(tickets.data[0].titulo)

  // Her conversation about a ticket stays with the site when she leaves it; her name stays in it for good.
  const chats = async () => (await macarena.json('GET', portal('mi-chat/api/conversaciones'))).data.data
  expect(await chats()).toHaveLength(1)
  const user = { nombre: 'Macarena', apellido: 'Silva', email: 'local@velora.test', rol_id: 1 }
  // Moves her to site 1 while she stays signed in, so the next request must already leave out the
  // old conversation.
  await admin!.json('PUT', at('usuarios-portal/1'), { ...user, punto_servicio_id: 1 })
  expect(await chats()).toHaveLength(0)
  // Removes the shared account for good, so tests that sign in with it have to stand above this
  // one.
  await admin!.json('DELETE', at('usuarios-portal/1'))
  const coordinator = await server.signIn('coordinador')
  const { data } = await coordinator.json('GET', '/chat/api/conversaciones/7/mensajes')
  expect(data.data.map((one: { autor_nombre: string }) => one.autor_nombre)).toContain('Macarena Silva')
})

it('keeps the rest of the staff away from sites, prices and equipment', async () => {
  const technician = await server.signIn('tecnico')
  // Reads and writes alike, with an empty body for the writes: the 403 must come before any
  // complaint about missing fields. The address is compared along with the status so that a
  // failure tells which one it was.
  for (const [method, address] of [
    ['GET', 'clientes'],
    ['GET', 'puntos-servicio/1'],
    ['POST', 'puntos-servicio/importar-comercio'],
    ['POST', 'usuarios-portal/1/reset-password'],
    ['POST', 'usuarios-portal/enviar-credenciales'],
    ['POST', 'tarifas/precios'],
    ['GET', 'inventario/equipos/buscar?codigo=INV'],
    ['POST', 'inventario/movimientos'],
  ] as const)
    expect([
      address,
      (await technician.json(method, at(address), method === 'GET' ? undefined : {})).status,
    ]).toEqual([address, 403])
  // For another company even the admin gets 404, not 403.
  expect((await admin!.json('GET', '/fieldservice/1/clientes')).status).toBe(404)
})
