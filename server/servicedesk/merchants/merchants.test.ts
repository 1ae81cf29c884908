/*
 * Runs the merchant pages, tickets, contacts and terminals against one test server, through the
 * requests that a browser would send. The server starts once and nothing resets it between the
 * tests, so they build on each other: the ticket that the first one opens for merchant 101 is what
 * the bulk test later expects to be skipped. Keep their order, or give a moved test its own data.
 */
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const agent = await server.signIn('agente')
const LIST = '/qpl/comercios'
const opening = { prioridad: 'alta', agente_id: 4 }

it('opens one ticket for a merchant under a number that nobody else has', async () => {
  await agent.visit(LIST)
  // numberRules looks for the number among the incidents of all companies, not just the agent's
  // own.
  const taken = await agent.send('POST', '/qpl/comercios/101/crear-ticket', {
    ...opening,
    incidente: 'QPL-21000',
  })
  expect(taken.props.errors).toHaveProperty('incidente')
  // Technicians take no incident from a desk.
  const technician = await agent.send('POST', '/qpl/comercios/101/crear-ticket', {
    ...opening,
    agente_id: 5,
    incidente: 'TK-7',
  })
  expect(technician.props.errors).toHaveProperty('agente_id')

  // The same TK-7 goes through now, which also shows that the refused attempt above did not use it
  // up.
  const { props } = await agent.send('POST', '/qpl/comercios/101/crear-ticket', {
    ...opening,
    incidente: 'TK-7',
  })
  expect(props.flash).toMatchObject({ success: true, message: expect.stringContaining('TK-7') })
  // The ticket was opened by id, 101, but the page is addressed by code; both mean the first demo
  // shop.
  const { props: shop } = await agent.visit('/qpl/comercios/C-3001')
  // The page sorts by creation, newest first, so the new ticket has to be at the top.
  expect(shop.incidentes.data[0]).toMatchObject({ incidente: 'TK-7', estado: 'abierto', prioridad: 'alta' })
})

it('numbers the incidents of the company that owns the platform', async () => {
  const owner = await server.signIn('superadmin')
  const { props } = await owner.visit('/qpl/incidentes/create?comercio=V-9001')
  expect(props.comercioSeleccionado).toMatchObject({ codigo_comercio: 'V-9001' })
  // The typed number is ignored for this company. Sending it twice therefore causes no clash, and
  // the numbers count up from 1.
  const body = { ...opening, agente_id: 1, codigo_comercio: 'V-9001', incidente: 'MINE' }
  await owner.send('POST', '/qpl/incidentes', body)
  await owner.send('POST', '/qpl/incidentes', body)
  const { props: shop } = await owner.visit('/qpl/comercios/V-9001')
  // Sorted here so that the check doesn't depend on the order in which the page lists them.
  expect(shop.incidentes.data.map(({ incidente }: { incidente: string }) => incidente).sort()).toEqual([
    'KVR1',
    'KVR2',
  ])
})

it('opens tickets for the chosen merchants that have none', async () => {
  // This filter leaves out merchants with closed incidents too, not only those with open ones.
  const { props: free } = await agent.visit(`${LIST}?sin_incidentes=1`)
  const ids = free.comercios.data.map(({ id }: { id: number }) => id)
  expect(ids.length).toBeGreaterThan(2)
  // 101 has an open one by now, 901 belongs to another company.
  const chosen = { ...opening, comercios_ids: [...ids, 101, 901] }
  const { props } = await agent.send('POST', '/qpl/comercios/crear-tickets-masivos', chosen)
  // 101 is skipped because it is busy and is named in the answer; 901 can't be found within this
  // company and counts as failed. The others still get their tickets.
  expect(props.flash).toMatchObject({
    success: true,
    omitidos: 1,
    comercios_omitidos: ['C-3001 - Panadería La Espiga'],
    fallidos: 1,
  })
  expect(props.flash.incidentes).toHaveLength(ids.length)

  // Now nobody on the list is free, so the whole request is refused instead of reporting zero
  // tickets.
  const again = await agent.send('POST', '/qpl/comercios/crear-tickets-masivos', chosen)
  expect(again.props.flash.error).toMatch('ya un ticket abierto')
})

it('finds merchants by their place and by what hangs from them', async () => {
  // The search is in lower case and the street is not a searched field itself; it is found through
  // dir_concat, which starts with it.
  const { props } = await agent.visit(`${LIST}?region=Coquimbo&con_contactos=1&search=balmaceda`)
  expect(props.comercios.data.length).toBeGreaterThan(0)
  for (const row of props.comercios.data) {
    expect(row).toMatchObject({ region: 'Coquimbo', direccion: 'Balmaceda' })
    expect(row.contactos_count).toBeGreaterThan(0)
  }
  const { data: ids } = await agent.json('GET', '/qpl/comercios/api/ids?region=Coquimbo')
  // The ids are filtered by region alone, so there can't be fewer of them than in the narrower
  // list above.
  expect(ids.length).toBeGreaterThanOrEqual(props.comercios.meta.total)

  // Unencoded, the slash would split the code into two path segments and the # would cut off the
  // rest as a fragment.
  const odd = await agent.visit(`${LIST}/${encodeURIComponent('C-3060/B #2')}`)
  expect(odd.props.comercio.id).toBe(160)
})

it('keeps a phone for one contact of a merchant, and asks for it on the contact pages only', async () => {
  const contact = { codigo_comercio: 'C-3002', contacto: 'Iris Soto', telefono: '+56 9 7777 1234' }
  const added = await agent.send('POST', '/qpl/contactos', { ...contact, validacion: '' })
  expect(added.component).toBe('servicedesk/merchants/ContactoIndex')
  // The same phone without prefix and spaces: the comparison has to ignore how a number is
  // written.
  const same = await agent.send('POST', '/qpl/contactos', { ...contact, telefono: '977771234' })
  expect(same.props.errors).toHaveProperty('telefono')

  const without = { ...contact, telefono: '' }
  const onPage = await agent.send('POST', '/qpl/contactos', { ...without, validacion: '' })
  expect(onPage.props.errors).toHaveProperty('telefono')
  // The next post carries no validacion field and comes from the merchant's page, so that is where
  // the answer leads back to.
  await agent.visit(`${LIST}/C-3002`)
  const inPassing = await agent.send('POST', '/qpl/contactos', without)
  expect(inPassing).toMatchObject({
    component: 'servicedesk/merchants/ComercioShow',
    props: { errors: {}, flash: {} },
  })
})

it('registers a terminal once, and again after it was taken back', async () => {
  const add = (serie: string, codigo_comercio = 'C-3002') =>
    agent.send('POST', '/qpl/series', { codigo_comercio, serie, ddll: '', valorizado: 0 })
  // Spaces and lower case don't hide a serial that is already registered, and the message names
  // the merchant that has it.
  expect((await add(' px1001 ')).props.errors.serie).toMatch('C-1001')
  expect((await add('px1002')).props.errors).toEqual({})
  const { props } = await agent.visit(`${LIST}/C-3002`)
  expect(props.series).toContainEqual(expect.objectContaining({ serie: 'PX1002', retirada: false }))
})

it.each([
  ['GET', '/qpl/comercios'],
  ['GET', '/qpl/comercios/api/ids'],
  ['GET', '/qpl/contactos/1/edit'],
  ['POST', '/qpl/comercios/crear-tickets-masivos'],
  ['POST', '/qpl/series'],
] as const)('refuses %s %s to somebody without the right', async (method, path) => {
  const technician = await server.signIn('tecnico')
  // The bulk route would also miss its comercios_ids in this body; a 403 shows that the right is
  // checked before the input.
  expect(await technician.json(method, path, method === 'GET' ? undefined : opening)).toMatchObject({
    status: 403,
  })
})
