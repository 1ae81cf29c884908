/*
 * Drives the customer portal and the staff pages of one test server through signed-in clients, and
 * compares what each side gets to see. Tests act by sending forms or JSON, then read page props,
 * status codes, the outbox or the action log. The server, three sessions and one open ticket are
 * made once at the top and shared. Changes stay in place from test to test, so the order matters:
 * an account is deleted and roles are altered midway, and later tests no longer count on them.
 */
import { expect, it } from 'vitest'
import { today } from '../../core/days'
import { startTestServer, type TestClient } from '../../core/testing'

const server = await startTestServer()
const agent = await server.signIn('agente')
const PORTAL = '/portal-soporte'

/**
 * Each call starts a separate visitor, so two sessions of one account can live side by side. The
 * component is that of the page the login ended on, which lets a test tell a successful sign-in
 * (the Home page) from a refused one without an exception.
 */
async function customer(name: string, password = 'velora-demo') {
  const client = server.visitor()
  await client.visit(`${PORTAL}/login`)
  const { component } = await client.send('POST', `${PORTAL}/login`, {
    email: `${name}@velora.test`,
    password,
  })
  return Object.assign(client, { component })
}
/**
 * Takes paths relative to the portal and gives back the bare status, so refusals such as 403 and
 * 404 can be compared as numbers.
 */
const status = async (client: TestClient, path: string, method = 'GET', body?: object) =>
  (await client.request(method, PORTAL + path, { body, headers: { 'X-Inertia': 'true' } })).status

const leonor = await customer('cliente')
const bastian = await customer('hotel')
/**
 * Needs at least one ticket in this state among the customer's own, or loading stops here. The id
 * stays fixed for the whole run, even if a test changes the ticket's state.
 */
const open = (await leonor.visit(`${PORTAL}/tickets?estado=en_proceso`)).props.tickets.data[0].id
const STAFF = `/soporte/admin/tickets/${open}`

it('keeps notes between agents, whatever the customer asks for', async () => {
  await agent.visit(STAFF)
  // The note and the plain reply go to the same ticket, so finding the reply below proves that the
  // page is up to date when the note is absent.
  for (const es_interno of [true, false])
    await agent.send('POST', `${STAFF}/responder`, {
      mensaje: es_interno ? 'Ojo: cliente moroso' : 'Enviamos a un técnico mañana',
      es_interno,
    })
  const { props } = await leonor.visit(`${PORTAL}/tickets/${open}`)
  // All props are searched as one text, so a note leaking through whichever field would be
  // noticed, not just one among the replies.
  const sent = JSON.stringify(props)
  expect(sent).toContain('Enviamos a un técnico mañana')
  expect(sent).not.toContain('moroso')
  // Looks for a trace of the note's existence as well, even without its wording.
  expect(sent).not.toContain('nota interna')
})

it('gives the files of a ticket to its customer and to agents, those of notes only to agents', async () => {
  // Both the note and the reply carry this message, which separates their files from those of
  // other answers on the shared ticket.
  const answered = ({ mensaje }: { mensaje: string }) => mensaje === 'Adjunto el informe'
  // Takes the paths from the ticket as the agent sees it and requests them as the given client, so
  // a customer is tried on a path that his own page wouldn't show. Promise.all keeps the order of
  // the answers, so the statuses line up with them.
  const opened = async (
    ticket: { respuestas: { mensaje: string; archivos: { ruta: string }[] }[] },
    client: TestClient,
  ) =>
    Promise.all(
      ticket.respuestas
        .filter(answered)
        .flatMap(({ archivos }) => archivos)
        .map(async ({ ruta }) => (await client.request('GET', `/storage/${ruta}`)).status),
    )
  // The note is sent first and the reply second, which fixes how the pairs below read. Form fields
  // travel as text, hence '1' and '0' rather than booleans.
  for (const es_interno of ['1', '0']) {
    const body = new FormData()
    body.append('mensaje', 'Adjunto el informe')
    body.append('es_interno', es_interno)
    body.append('archivos[]', new File(['Informe'], 'informe.txt', { type: 'text/plain' }))
    await agent.request('POST', `${STAFF}/responder`, { body })
  }
  const { ticket } = (await agent.visit(STAFF)).props
  expect(await opened(ticket, agent)).toEqual([200, 200])
  // The customer of the ticket is refused the note's file and given the reply's.
  expect(await opened(ticket, leonor)).toEqual([404, 200])
  expect(await opened(ticket, bastian)).toEqual([404, 404])
  // A visitor without a session gets the same 404 as a customer of another company, not a redirect
  // to the login.
  expect(await opened(ticket, server.visitor())).toEqual([404, 404])
})

it('shows customers what is their own company’s, and of that what their role allows', async () => {
  const finance = await customer('hotel2')
  // Two kinds of refusal are kept apart: 404 for a record of another company, as if it didn't
  // exist, and 403 for a section that the role doesn't include. Ticket 1, for example, is 200 for
  // one company and 404 for the other, while the finance account gets 403 for the whole ticket
  // list.
  const cases: [TestClient, string, number][] = [
    [leonor, '/tickets/1', 200],
    [bastian, '/tickets/1', 404],
    [leonor, '/facturas/5', 200],
    [bastian, '/facturas/5', 404],
    [bastian, '/facturas/5/pdf', 404],
    [bastian, '/cotizaciones/1', 200],
    [leonor, '/cotizaciones/1', 404],
    [leonor, '/propuestas/1', 404],
    [leonor, '/proyectos/1', 404],
    [finance, '/facturas', 200],
    [finance, '/tickets', 403],
    [finance, '/admin/usuarios', 403],
  ]
  // The path is compared along with the status, so a failure names the case it came from.
  for (const [client, path, expected] of cases)
    expect([path, await status(client, path)]).toEqual([path, expected])
  // A staff session doesn't count as a portal session: the agent is redirected instead of being
  // shown the ticket.
  expect(await status(agent, '/tickets/1')).toBe(302)
})

it('lets a customer’s administrator keep the accounts of her own company only', async () => {
  // The call flips the account between active and inactive, so the number of successful calls
  // decides the state it ends in.
  const toggle = (client: TestClient, id: number) =>
    status(client, `/admin/usuarios/${id}/toggle`, 'PATCH', {})
  // This session is opened before the password is reset, because the test is about what happens to
  // sessions that already exist.
  const receptionist = await customer('cliente2')
  expect(receptionist.component).toBe('support/portal/Home')
  // Account 2 belongs to the other company, so the attempt ends in 404 and leaves the account as
  // it was for the steps below.
  expect(await toggle(bastian, 2)).toBe(404)

  // The new password comes back in the answer itself, and the next sign-in uses it.
  const reset = await leonor.json('POST', `${PORTAL}/admin/usuarios/2/reset-password`)
  // Whoever knew the old password is out.
  expect((await receptionist.visit(PORTAL)).component).toBe('support/portal/account/Login')
  expect(reset.data).toMatchObject({ success: true, password: expect.any(String) })
  expect((await customer('cliente2', reset.data.password)).component).toBe('support/portal/Home')

  // A fresh session with the new password, since the earlier one has ended. Switching the account
  // off must end this one too.
  const again = await customer('cliente2', reset.data.password)
  await toggle(leonor, 2)
  expect((await again.visit(PORTAL)).component).toBe('support/portal/account/Login')
  // Nobody shuts herself out.
  await toggle(leonor, 1)
  // A page is requested after the toggle, because her session would end on the next visit if her
  // own account had been switched off.
  expect(await status(leonor, '/tickets')).toBe(200)
})

it('keeps what two people change on one account', async () => {
  const person = async () => (await leonor.visit(`${PORTAL}/admin/usuarios`)).props.usuarios.data[0]
  // Read once, before both edits, so that each edit sends a form filled from the same old state.
  const shown = await person()
  // Sends the whole form, old values included, and names in the header the field that the sender
  // left alone. The server needs that to tell an old value from a deliberate one.
  const edit = (change: object, untouched: string) =>
    leonor.request('PUT', `${PORTAL}/admin/usuarios/${shown.id}`, {
      body: { ...shown, ...change },
      headers: { 'X-Inertia': 'true', 'X-Untouched-Fields': untouched },
    })
  await edit({ telefono: '+56 2 2222 2222' }, 'cargo')
  // This body still holds the old phone number, but the header lists telefono as untouched. The
  // number saved by the first edit therefore stays, and only cargo changes.
  await edit({ cargo: 'Gerenta' }, 'telefono')
  expect(await person()).toMatchObject({ telefono: '+56 2 2222 2222', cargo: 'Gerenta' })
})

it('answers whoever asked, also when that account is gone', async () => {
  const coordinator = await server.signIn('coordinador')
  const ticket = { usuario_cliente_id: 2, asunto: 'Caja 4', descripcion: 'No abre', prioridad: 'media' }
  const { url } = await coordinator.send('POST', '/soporte/admin/tickets', ticket)
  // Kept from before the deletion, to compare with what the ticket shows afterwards.
  const who = (await coordinator.visit(url)).props.ticket.usuario_cliente
  await leonor.send('DELETE', `${PORTAL}/admin/usuarios/2`)

  expect((await coordinator.visit(url)).props.ticket.usuario_cliente).toEqual(who)
  await coordinator.send('POST', `${url}/responder`, { mensaje: 'Cambiamos la caja' })
  // Earlier steps may have sent mail too, so only the newest message is looked at: the one for the
  // reply, addressed to the account that was just deleted.
  const [mail] = (await server.control('outbox')).slice(-1)
  expect(mail).toMatchObject({
    to: 'cliente2@velora.test',
    text: expect.stringContaining('Cambiamos la caja'),
  })
})

it('takes a photo alone for an answer, and nothing for none', async () => {
  // The text is empty both times; only the file makes the difference. Without one the form comes
  // back with an error on mensaje, with one the answer is accepted.
  const answer = async (file?: File) => {
    const body = new FormData()
    body.append('mensaje', '')
    if (file) body.append('archivos[]', file)
    return (await leonor.send('POST', `${PORTAL}/tickets/${open}/responder`, body)).props
  }
  await leonor.visit(`${PORTAL}/tickets/${open}`)
  expect((await answer()).errors).toHaveProperty('mensaje')
  const photo = new File([new Uint8Array([0xff, 0xd8, 0xff])], 'caja.jpg', { type: 'image/jpeg' })
  const { ticket } = await answer(photo)
  // The empty message is replaced by a standard text. The [{}] asks for exactly one file, whatever
  // its fields are.
  expect(ticket.respuestas.at(-1)).toMatchObject({ mensaje: 'Foto adjunta', archivos: [{}] })
})

it('keeps those who manage people from taking over who may do more', async () => {
  const coordinator = await server.signIn('coordinador')
  // This role may manage people but lacks sections that the administrator has, such as the
  // tickets, so its holder may do less than she can.
  await coordinator.send('POST', '/soporte/admin/roles-portal', {
    nombre: 'Personas',
    es_default: false,
    items_permitidos: ['dashboard', 'admin-usuarios'],
  })
  const { roles } = (await coordinator.visit('/soporte/admin/roles-portal')).props
  const role = roles.find(({ nombre }: { nombre: string }) => nombre === 'Personas')
  const chief = await customer('hotel')
  // Gives the new role to the account behind hotel2. It keeps the role from here on, so the table
  // of cases above, which expects 403 for its user list, has to run earlier.
  await chief.send('PUT', `${PORTAL}/admin/usuarios/6`, {
    nombre: 'Trinidad Olguín',
    soporte_rol_portal_id: role.id,
  })
  const helper = await customer('hotel2')
  // Shows that the role does open user management, so the refusal below comes from whose password
  // it is and not from a closed section.
  expect(await status(helper, '/admin/usuarios')).toBe(200)
  const reset = await helper.json('POST', `${PORTAL}/admin/usuarios/3/reset-password`)
  expect(reset.data.password).toBeUndefined()
  // The old password still works, so the reset was really refused and not merely left out of the
  // answer.
  expect((await customer('hotel')).component).toBe('support/portal/Home')
})

it('leads nobody to the page that someone else left open', async () => {
  // One visitor is used throughout instead of customer(), which would start a new session each
  // time and lose the page remembered between sign-ins.
  const client = server.visitor()
  const signIn = (name: string) =>
    client.send('POST', `${PORTAL}/login`, { email: `${name}@velora.test`, password: 'velora-demo' })
  await client.visit(`${PORTAL}/login`)
  await signIn('cliente')
  // The last visit is made signed out. That is what leaves the ticket's address waiting for the
  // next sign-in.
  const leave = async () => {
    await client.visit(`${PORTAL}/tickets/1`)
    await client.send('POST', `${PORTAL}/logout`)
    await client.visit(`${PORTAL}/tickets/1`)
  }
  await leave()
  // The waiting page belonged to another customer, so this sign-in lands on Home and not on ticket
  // 1.
  expect((await signIn('hotel')).component).toBe('support/portal/Home')
  await client.send('POST', `${PORTAL}/logout`)
  await signIn('cliente')
  await leave()
  // The same person signs in again after leaving, so here she is taken back to the ticket.
  expect((await signIn('cliente')).component).toBe('support/portal/tickets/TicketView')
})

it('lets a company narrow what its people see, and leaves to staff who administers', async () => {
  const coordinator = await server.signIn('coordinador')
  const { roles } = (await coordinator.visit('/soporte/admin/roles-portal')).props
  // Picks the first role that includes user management. Customers of two companies hold it, which
  // is what makes the comparison below possible.
  const role = roles.find(({ items_permitidos }: { items_permitidos: string[] }) =>
    items_permitidos.includes('admin-usuarios'),
  )
  await bastian.visit(`${PORTAL}/admin/roles`)
  const without = role.items_permitidos.filter((key: string) => key !== 'mis-facturas')
  await bastian.send('PUT', `${PORTAL}/admin/roles/${role.id}`, { items_permitidos: without })
  // The role is shared, yet narrowing it from within one company closes the invoices there and
  // leaves the other company's access alone.
  expect(await status(bastian, '/facturas')).toBe(403)
  expect(await status(leonor, '/facturas')).toBe(200)

  const items_permitidos = role.items_permitidos.filter((key: string) => key !== 'admin-usuarios')
  // Staff change the role itself, so both companies lose the section. It stays that way, which is
  // why no later test opens the user administration of the portal.
  await coordinator.send('PUT', `/soporte/admin/roles-portal/${role.id}`, { ...role, items_permitidos })
  for (const client of [bastian, leonor]) expect(await status(client, '/admin/usuarios')).toBe(403)
})

it('tells the second agent who takes a ticket that a colleague has it', async () => {
  const coordinator = await server.signIn('coordinador')
  // The time at which the agent's page was made, taken before the colleague is assigned. Sent
  // later, it shows that the agent decided on an old state.
  const seen = { 'X-Page-Made-At': (await agent.visit(STAFF)).props.madeAt }
  await coordinator.visit(STAFF)
  const take = (client: TestClient, agente_id: number, headers = {}) =>
    client.send('POST', `${STAFF}/asignar`, { agente_id }, headers)
  const { agentes, ticket } = (await coordinator.visit(STAFF)).props
  // Leaves out whoever has the ticket now, so both assignments below are real changes.
  const others = agentes.filter(({ id }: { id: number }) => id !== ticket.agente_asignado_id)
  await take(coordinator, others[0].id)
  // Refused because the ticket changed after that page was made: the error names the colleague,
  // and the ticket stays with her or him.
  const late = await take(agent, others[1].id, seen)
  expect(late.props.flash.error).toContain(others[0].apellido)
  expect(late.props.ticket.agente_asignado_id).toBe(others[0].id)
  // The refusal brought a newer page time. With it the agent has seen the colleague's assignment,
  // and the same request goes through.
  const again = await take(agent, others[1].id, { 'X-Page-Made-At': late.props.madeAt })
  expect(again.props.ticket.agente_asignado_id).toBe(others[1].id)
})

it('never gives the number of a deleted ticket to another one', async () => {
  const coordinator = await server.signIn('coordinador')
  const create = async () => {
    const body = { usuario_cliente_id: 1, asunto: 'Caja 3', descripcion: 'No abre', prioridad: 'media' }
    return (await coordinator.send('POST', '/soporte/admin/tickets', body)).props.ticket
  }
  const { id, numero_ticket } = await create()
  // Deleting the newest ticket is the telling case: a number counted from the tickets that remain
  // would come up again for the next one.
  await coordinator.send('DELETE', `/soporte/admin/tickets/${id}`)
  expect((await create()).numero_ticket).not.toBe(numero_ticket)
})

it('logs who attached files, changed the copies or deleted a ticket; customers read nothing of copies', async () => {
  const coordinator = await server.signIn('coordinador')
  const body = new FormData()
  body.append('mensaje', 'Va la orden')
  body.append('archivos[]', new File(['Orden'], 'orden.txt', { type: 'text/plain' }))
  await agent.request('POST', `${STAFF}/responder`, { body })
  // Both had the page open before the other one's change.
  const copies = (client: TestClient, cc_emails: string[], conocidos: string[]) =>
    client.send('PATCH', `${STAFF}/cc-emails`, { cc_emails, conocidos })
  for (const client of [agent, coordinator]) await client.visit(STAFF)
  // The second list holds the addresses the sender knew of, so the server can apply the difference
  // instead of overwriting. The agent adds ana; the coordinator then sends only luis, knowing of
  // none, and ana stays. Later the agent sends an empty list while knowing ana, which removes ana
  // and leaves luis.
  await copies(agent, ['ana@correo.test'], [])
  const { props } = await copies(coordinator, ['luis@correo.test'], [])
  expect(props.ticket.cc_emails).toEqual(['ana@correo.test', 'luis@correo.test'])
  await copies(agent, [], ['ana@correo.test'])
  const [last] = (await coordinator.visit('/soporte/admin/tickets')).props.tickets.data
  await coordinator.send('DELETE', `/soporte/admin/tickets/${last.id}`)

  const { acciones } = (await coordinator.visit('/soporte/admin/acciones-admin')).props
  // The log lists the newest action first, so the six entries read backwards through this test:
  // the deletion, the three changes of copies, then the reply and its file, which was logged
  // before the reply.
  const told = acciones.data.slice(0, 6).map(({ descripcion }: { descripcion: string }) => descripcion)
  expect(told).toEqual([
    expect.stringContaining(`eliminó el ticket #${last.numero_ticket}`),
    expect.stringContaining('quitó ana@correo.test'),
    expect.stringContaining('agregó luis@correo.test'),
    expect.stringContaining('agregó ana@correo.test'),
    expect.stringContaining('respondió'),
    expect.stringContaining('adjuntó orden.txt'),
  ])
  const { ticket } = (await leonor.visit(`${PORTAL}/tickets/${open}`)).props
  expect(JSON.stringify(ticket)).toContain('orden.txt')
  // luis is the address still on the ticket at this point, so he is the one that would show up if
  // copies reached the customer.
  expect(JSON.stringify(ticket)).not.toContain('luis@correo.test')
  expect(ticket).not.toHaveProperty('agente_asignado_id')
})

it('reads the columns of a sheet of tickets as people write them', async () => {
  const { categorias } = (await agent.visit('/soporte/admin/tickets')).props
  const category = categorias.find(({ activo }: { activo: boolean }) => activo)
  const body = new FormData()
  // Columns are headed by accented labels and parted by semicolons. The category is given by its
  // name and the customer by e-mail, and the import has to turn both into records, as the ids and
  // names below confirm.
  const rows = `Asunto;Descripción;Categoría;Correo cliente\nCaja 9;No abre;${category.nombre};hotel@velora.test`
  body.append('archivo', new File([rows], 'tickets.csv', { type: 'text/csv' }))
  await agent.send('POST', '/soporte/admin/tickets/importar', body)
  const [ticket] = (await agent.visit('/soporte/admin/tickets?search=caja+9')).props.tickets.data
  expect(ticket).toMatchObject({ categoria: { id: category.id }, usuario_cliente: { nombre: 'Bastián' } })
})

it('leaves an offer with the company that it was written for, wherever its deal goes', async () => {
  // Quotes come first and proposals second, so two results can be compared as plain lists of
  // titles.
  const offers = async (client: TestClient) => {
    const { cotizaciones } = (await client.visit(`${PORTAL}/cotizaciones`)).props
    const { propuestas } = (await client.visit(`${PORTAL}/propuestas`)).props
    return [...cotizaciones.data, ...propuestas.data].map(({ titulo }: { titulo: string }) => titulo)
  }
  const [hers, his] = [await offers(leonor), await offers(bastian)]
  // Guards the comparison below, which would also hold if there were no offers to move.
  expect(his.length).toBeGreaterThan(1)
  const { deal } = (await agent.visit('/crm/deals/3')).props
  // Moves the deal to the given company and clears its contact each time.
  const given = (crm_empresa_id: number) =>
    agent.json('PUT', '/crm/deals/3', { ...deal, crm_empresa_id, crm_contacto_id: null })
  expect((await given(1)).status).toBe(200)
  // The deal now belongs to company 1, but what each customer sees is the same as before the move.
  expect([await offers(leonor), await offers(bastian)]).toEqual([hers, his])
  const { variables } = (await agent.json('POST', '/crm/propuestas/procesar-plantilla-base', { deal_id: 3 }))
    .data
  // On the staff side the deal still finds its items after the move.
  expect(variables.DETALLE_ITEMS).toContain(deal.titulo)
  // Puts the deal back with its company, so later tests find it there.
  await given(deal.crm_empresa_id)
  expect(await offers(bastian)).toEqual(his)
})

it('shows an offer once it was approved inside, to the company of its deal by then', async () => {
  const admin = await server.signIn('admin')
  const titulo = 'Recambio de antenas'
  // Counts the quotes that match a word of the title, so 0 or 1 tells whether this one is visible.
  const sees = (client: TestClient) =>
    client.visit(`${PORTAL}/cotizaciones?search=antenas`).then(({ props }) => props.cotizaciones.data.length)
  const { deal } = (await admin.json('POST', '/crm/deals', { titulo, crm_empresa_id: 2 })).data
  const items = [{ descripcion: 'Antena', cantidad: 2, precio_unitario: 96_000 }]
  const offer = { titulo, crm_deal_id: deal.id, moneda: 'CLP', fecha_emision: today(), items }
  await admin.json('POST', '/finanzas/presupuestos', offer)
  const [{ id }] = (await admin.visit('/finanzas/presupuestos?search=antenas')).props.presupuestos
  // A quote that was just created is hidden from both companies; approval is what shows it, to
  // company 2 alone at first.
  expect([await sees(leonor), await sees(bastian)]).toEqual([0, 0])
  await admin.json('POST', `/finanzas/presupuestos/${id}/aprobar`)
  expect([await sees(leonor), await sees(bastian)]).toEqual([1, 0])
  await admin.json('PUT', `/crm/deals/${deal.id}`, { ...deal, crm_empresa_id: 3 })
  // Saving the quote after its deal moved to company 3 hides it from the old company as well, even
  // though the status sent is 'enviado'. A second approval then shows it to the new company.
  await admin.json('PUT', `/finanzas/presupuestos/${id}`, { ...offer, estado: 'enviado' })
  // What changed goes past those who approve once more.
  expect([await sees(leonor), await sees(bastian)]).toEqual([0, 0])
  await admin.json('POST', `/finanzas/presupuestos/${id}/aprobar`)
  expect([await sees(leonor), await sees(bastian)]).toEqual([0, 1])
  // Here the deal stays put and only the quantity drops from 2 to 1. That alone is enough to need
  // approval again.
  await admin.json('PUT', `/finanzas/presupuestos/${id}`, {
    ...offer,
    estado: 'enviado',
    items: [{ ...items[0], cantidad: 1 }],
  })
  expect(await sees(bastian)).toBe(0)
  // Reads the item text that staff get when they start a proposal from this deal.
  const lines = async () => {
    const asked = await admin.json('POST', '/crm/propuestas/procesar-plantilla-base', { deal_id: deal.id })
    return asked.data.variables.DETALLE_ITEMS
  }
  // Waiting for approval hides the quote from customers but not from this text; only the rejection
  // below takes its items out.
  expect(await lines()).toContain('Antena')
  await admin.json('POST', `/finanzas/presupuestos/${id}/rechazar`, { motivo: 'Bajo el costo' })
  expect(await sees(bastian)).toBe(0)
  expect(await lines()).not.toContain('Antena')
})

it('keeps unfinished offers inside, and shows them to the company of their deal by then', async () => {
  const admin = await server.signIn('admin')
  const titulo = 'Cámaras del muelle'
  // Returns a pair, the number of quotes first and of proposals second, because the two become
  // visible by different steps.
  const sees = async (client: TestClient) => {
    const { cotizaciones } = (await client.visit(`${PORTAL}/cotizaciones?search=muelle`)).props
    const { propuestas } = (await client.visit(`${PORTAL}/propuestas?search=muelle`)).props
    return [cotizaciones.data.length, propuestas.data.length]
  }
  const { deal } = (await admin.json('POST', '/crm/deals', { titulo, crm_empresa_id: 2 })).data
  const items = [{ descripcion: 'Cámara', cantidad: 2, precio_unitario: 96_000 }]
  const offer = { titulo, crm_deal_id: deal.id }
  const quote = { ...offer, moneda: 'CLP', fecha_emision: today(), items }
  await admin.json('POST', '/finanzas/presupuestos', quote)
  await admin.json('POST', '/crm/propuestas', { ...offer, contenido_propuesta: '<p>Por revisar</p>' })
  const [{ id }] = (await admin.visit('/finanzas/presupuestos?search=muelle')).props.presupuestos
  const [proposal] = (await admin.visit('/crm/propuestas?search=muelle')).props.propuestas.data
  expect(await sees(leonor)).toEqual([0, 0])
  // The deal moves before either offer is released, so the first company must not see them at any
  // point.
  await admin.json('PUT', `/crm/deals/${deal.id}`, { ...deal, crm_empresa_id: 3 })
  await admin.json('POST', `/finanzas/presupuestos/${id}/aprobar`)
  // For a proposal the change of status does what approval does for a quote: 'enviada' shows it
  // and 'borrador' withdraws it.
  const mark = (estado: string) =>
    admin.json('PATCH', `/crm/propuestas/${proposal.id}/change-estado`, { estado })
  await mark('enviada')
  // Rows are the two customers, columns are quotes and proposals: nothing for the first company,
  // one of each for the second.
  expect([await sees(leonor), await sees(bastian)]).toEqual([
    [0, 0],
    [1, 1],
  ])
  // Taken back, and written anew.
  await mark('borrador')
  await admin.json('PUT', `/crm/propuestas/${proposal.id}`, { ...offer, contenido_propuesta: '<p>A me</p>' })
  // Withdrawing the proposal doesn't touch the approved quote, so the pair is one and none.
  expect(await sees(bastian)).toEqual([1, 0])
  await mark('enviada')
  expect(await sees(bastian)).toEqual([1, 1])
})

it('tells agents of a new request at once', async () => {
  const request = { tipo: 'falla', asunto: 'Caja sin luz', descripcion: 'Desde las nueve' }
  await leonor.send('POST', `${PORTAL}/tickets`, request)
  // Read straight after the request, without waiting, so the notification must exist by the time
  // the customer has her answer.
  const { notificaciones } = (await agent.visit('/notificaciones')).props
  expect(JSON.stringify(notificaciones)).toContain('Caja sin luz')
})

it('tells all agents what a customer writes to one who has left', async () => {
  const { tickets } = await import('../tickets/records')
  const { users } = await import('../../core/staff')
  const { openWork } = await import('../../accounts/users/openWork')
  const { asTenant } = await import('../../core/context')
  // Needs an inactive staff account in tenant 2; the test can't run without one.
  const gone = users.of(2).first({ estado_usuario: 'Inactivo' })!
  // Assigns the ticket directly in the records, which sets up an assignee who has already left.
  tickets.of(2).update(open, { agente_asignado_id: gone.id })
  // openWork is called inside the tenant's context, as there is no request here to provide one.
  // The ticket still counts as his, although nobody is there to answer it.
  expect(asTenant(2, () => openWork(gone.id))).toContain('1 ticket de soporte')
  await leonor.send('POST', `${PORTAL}/tickets/${open}/responder`, { mensaje: '¿Hay alguien?' })
  const { notificaciones } = (await agent.visit('/notificaciones')).props
  // The ticket has an assignee on record, but since he is inactive it is announced as having no
  // agent, and to an agent it wasn't assigned to.
  expect(JSON.stringify(notificaciones)).toContain('respondió un ticket sin agente')
})
