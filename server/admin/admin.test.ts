// @vitest-environment node
import { expect, it } from 'vitest'
import { MASK } from '@/admin/model/integrations'
import { outbox } from '../core/outbox'
import type { Method } from '../core/routes'
import { startTestServer } from '../core/testing'

/**
 * One server serves all the tests below, so records that one test leaves behind are there for the
 * next. Tests that depend on a count or a name take that into account.
 */
const server = await startTestServer()
/**
 * The clients come back in the order of the names. Destructuring a mapped array types each one as
 * possibly undefined, hence the `!` at every use. `sur` stands for the outsider whose requests
 * must fail.
 */
const [owner, admin, agent, sur] = await Promise.all(
  ['superadmin', 'admin', 'agente', 'sur'].map(name => server.signIn(name)),
)

/**
 * Visits the page again on each call, so an expectation sees what was saved and not an earlier
 * copy.
 */
const settings = async () => (await admin!.visit('/admin/configuraciones')).props.configuraciones

it('keys never leave the server, and a test belongs to the values it was made with', async () => {
  const at = '/admin/configuraciones/apollo'
  // The starting point is a stored key whose last connection test failed. toMatchObject allows for
  // further fields.
  expect((await settings()).apollo.configuracion).toMatchObject({
    api_key: MASK,
    _connection_status: 'error',
  })

  await admin!.send('PUT', at, { api_key: 'llave-nueva' })
  const saved = (await settings()).apollo.configuracion
  // toEqual is strict about extra fields: the 'error' status must be gone, because it belonged to
  // the key that was just replaced.
  expect(saved).toEqual({ api_key: MASK })
  expect((await admin!.json('POST', `${at}/probar`)).data).toMatchObject({ success: true })
  // Sending the mask back means that the key wasn't touched, so the 'connected' status from the
  // test above has to survive the save.
  await admin!.send('PUT', at, { api_key: MASK })
  expect((await settings()).apollo.configuracion._connection_status).toBe('connected')

  // A mask with something typed after it is neither the untouched mask nor a new key, so it must
  // be refused and not stored.
  const half = await admin!.json('PUT', at, { api_key: `${MASK}x` })
  expect(half.data.errors.api_key).toBeDefined()
  await admin!.send('PUT', at, { api_key: 'otra-mal' })
  expect((await admin!.json('POST', `${at}/probar`)).data.success).toBe(false)
  expect((await agent!.json('PUT', at, { api_key: 'x' })).status).toBe(403)
})

it('two people who change the same setting hear of each other, and a key that nobody typed is no change', async () => {
  const at = '/admin/configuraciones/omnis'
  // A second sign-in with the same name gives a separate client, which plays the colleague.
  const colleague = await server.signIn('admin')
  // The time of the page is taken before the colleague saves. Sent later as X-Page-Made-At, it
  // shows that the admin's form is older than the colleague's change.
  const { madeAt } = (await admin!.visit('/admin/configuraciones')).props
  const { configuracion } = (await settings()).omnis
  await colleague.send('PUT', at, { ...configuracion, base_url: 'https://otra.test' })
  const seen = { 'X-Page-Made-At': madeAt }
  const mine = { ...configuracion, base_url: 'https://mia.test' }
  const refused = await admin!.send('PUT', at, mine, seen)
  // Both sides changed base_url, so it is reported along with cambios_ajenos. The masked key went
  // along in both requests and must not appear: nobody typed it.
  expect(Object.keys(refused.props.errors)).toEqual(['base_url', 'cambios_ajenos'])
  expect((await settings()).omnis.configuracion.base_url).toBe('https://otra.test')
})

it('the tools of the server open to super-administrators alone', async () => {
  const closed: [Method, string][] = [
    ['GET', '/admin/logs'],
    ['GET', '/admin/logs/poll?cursor=0'],
    ['GET', '/admin/db'],
    ['POST', '/admin/db/sql'],
    ['POST', '/admin/db/artisan'],
    ['PATCH', '/admin/db/empresas/3'],
    ['GET', '/admin/uso-apis'],
    ['GET', '/wiki/admin'],
    ['POST', '/wiki/admin/articulos'],
    ['POST', '/api/upload-image'],
    ['GET', '/documentacion/admin'],
  ]
  // The path is part of the compared pair, so a failure tells which entry was open and not just
  // that a status differed.
  for (const [method, path] of closed)
    expect([path, (await admin!.json(method, path)).status]).toEqual([path, 403])
  // The owner gets past the gate, so the answer is 422, about the values sent, and not the 403
  // that the admin receives.
  expect((await owner!.json('PATCH', '/admin/db/empresas/1', { estado_empresa: 'Inactivo' })).status).toBe(
    422,
  )
})

/**
 * Gives only the body: a refused statement is recognised by its type 'error', not by the status.
 */
const sql = async (text: string) => (await owner!.json('POST', '/admin/db/sql', { sql: text })).data

it('SQL reads copies and writes to its own table only', async () => {
  expect(await sql('SELECT id, nombre_empresa FROM empresas WHERE id = 2')).toMatchObject({
    type: 'select',
    count: 1,
    rows: [{ id: 2 }],
  })
  // Both tables have an id column. The second one must arrive under a name of its own, id_2, or
  // one would overwrite the other in a row object.
  expect(
    (await sql('SELECT * FROM users u JOIN empresas e ON e.id = u.id_empresa_pertenece')).columns,
  ).toContain('id_2')
  // One that has more rows than are shown doesn't hold its tables.
  expect(await sql('SELECT incidente FROM qpl_incidentes WHERE incidente IS NOT NULL; -- fin')).toMatchObject(
    {
      type: 'select',
      count: expect.any(Number),
    },
  )
  // Joining users with itself gives more than a thousand rows. The count stops at 1000, and `more`
  // says that there were others.
  expect(await sql('SELECT * FROM users a, users b')).toMatchObject({ count: 1000, more: true })
  // The statement before was cut short; reading the same table again shows that it's still
  // available.
  expect((await sql('SELECT * FROM users')).type).toBe('select')
  expect(await sql("INSERT INTO pruebas (texto) VALUES ('hola'), ('chao')")).toMatchObject({ affected: 2 })
  // Without a WHERE it removes exactly the two rows just inserted, so the table was empty before
  // and is empty again.
  expect(await sql('DELETE FROM pruebas')).toMatchObject({ type: 'write', affected: 2 })
  // Each entry tries another way out: writing to other tables, a write behind a WITH, changing the
  // schema, attaching a file, two statements in one, and reading passwords or sessions.
  for (const refused of [
    "UPDATE users SET nombre = 'x'",
    'DELETE FROM empresas',
    'WITH x AS (SELECT 1) DELETE FROM users',
    'DROP TABLE users',
    "ATTACH 'x.db' AS x",
    'SELECT 1; SELECT 2',
    'SELECT password FROM users',
    'SELECT * FROM sessions',
  ])
    expect([refused, (await sql(refused)).type]).toEqual([refused, 'error'])
})

it('a rule tells the agent once that the incident was closed, in the words of its template', async () => {
  const { incidents } = await import('../servicedesk/incidents/records')
  const { transaction } = await import('../core/transaction')
  const { asTenant } = await import('../core/context')
  // Fires when estado becomes 'cerrado' and addresses whoever the incident is assigned to, by
  // email.
  const rule = {
    nombre: 'Cierre',
    modelo: 'Modules\\QPL\\Models\\QplIncidente',
    evento: 'updated',
    campo_condicion: 'estado',
    valor_nuevo: 'cerrado',
    tipo_destinatario: 'asignado',
    activo: true,
    notificar_email: true,
  }
  const { templates } = { templates: (await admin!.json('GET', '/admin/notificaciones/templates')).data }
  const template_id = templates.find(({ tipo }: { tipo: string }) => tipo === 'ticket_cerrado').id
  expect(
    (await admin!.json('POST', '/admin/notificaciones/triggers', { ...rule, template_id })).data.success,
  ).toBe(true)
  // The same rule with the same template id, sent by the outsider: the template isn't theirs to
  // use. Any error status will do.
  const foreign = await sur!.json('POST', '/admin/notificaciones/triggers', { ...rule, template_id })
  expect(foreign.status).toBeGreaterThanOrEqual(400)

  const mails = () => outbox.all().filter(({ subject }) => subject?.includes('cerrado'))
  // Counted beforehand because other mails with this word may already be in the outbox; only the
  // difference matters.
  const before = mails().length
  asTenant(2, () =>
    transaction(() => {
      // The rule writes to the assigned agent, so an incident without one would produce no mail at
      // all.
      const incident = incidents.first(
        ({ estado, agente_id }) => estado === 'abierto' && Number(agente_id) > 0,
      )!
      // Two updates in one transaction, both to a closed state. The agent must still get a single
      // mail, as the count below checks.
      incidents.update(incident.id, { estado: 'cerrado' })
      incidents.update(incident.id, { estado: 'cerrado[exitoso]' })
    }),
  )
  expect(mails().length).toBe(before + 1)
  // A brace left in the text would mean a placeholder of the template that wasn't filled in.
  expect(mails().at(-1)!.text).not.toContain('{')
})

it('a rule for a role follows it to its new name', async () => {
  const rule = {
    nombre: 'Empresa nueva',
    modelo: 'Modules\\CRM\\Models\\CrmEmpresa',
    evento: 'created',
    tipo_destinatario: 'rol',
    destinatario_config: 'Coordinador',
  }
  await admin!.json('POST', '/admin/notificaciones/triggers', rule)
  // The whole role is loaded so that it can be sent back with nothing changed but its name.
  const { role } = (await admin!.visit('/roles/3/edit')).props
  await admin!.send('PUT', '/roles/3', { ...role, name: 'Jefe de Turno' })
  const { triggers } = (await admin!.visit('/admin/notificaciones')).props
  const { destinatario_config } = triggers.find(({ nombre }: { nombre: string }) => nombre === rule.nombre)
  expect(destinatario_config).toBe('Jefe de Turno')
  // Gives the role its old name back, since later tests run on the same server.
  await admin!.send('PUT', '/roles/3', role)
})

it('rules know the records as they are today, and lead to them', async () => {
  const { incidents } = await import('../servicedesk/incidents/records')
  const { deals } = await import('../crm/records')
  const { expenses, invoices } = await import('../finance/records')
  const { transaction } = await import('../core/transaction')
  const { asTenant } = await import('../core/context')
  // The title asks for a ticket number and a contact, the message for an amount. Not every kind of
  // record has all three.
  const template = {
    tipo: 'prueba',
    titulo_template: '{ticket_numero} de {contacto_nombre}',
    mensaje_template: 'Por {monto}',
  }
  await admin!.json('POST', '/admin/notificaciones/templates', template)
  const templates = (await admin!.json('GET', '/admin/notificaciones/templates')).data
  const template_id = templates.find(({ tipo }: { tipo: string }) => tipo === 'prueba').id
  // These field names and values differ from those in the records. 'revision' in estado_aprobacion
  // has to match an expense whose estado becomes 'en_aprobacion', 'pagada' an invoice that is
  // 'cobrado', 'agendado' an incident that is 'coordinado', and 'lead' a deal at 'prospecto'.
  const rules = [
    ['Modules\\Finanzas\\Models\\Gasto', 'estado_aprobacion', 'revision'],
    ['Modules\\Finanzas\\Models\\Facturacion', 'estado', 'pagada'],
    ['Modules\\QPL\\Models\\QplIncidente', 'estado', 'agendado'],
    ['Modules\\CRM\\Models\\CrmDeal', 'etapa', 'lead'],
  ]
  for (const [modelo, campo_condicion, valor_nuevo] of rules) {
    const rule = { nombre: valor_nuevo, modelo, campo_condicion, valor_nuevo, template_id, evento: 'updated' }
    // The notices go to the role Administrador, which is why the admin's client can read them
    // below.
    const to = { tipo_destinatario: 'rol', destinatario_config: 'Administrador', notificar_app: true }
    const { data } = await admin!.json('POST', '/admin/notificaciones/triggers', {
      ...rule,
      ...to,
      activo: true,
    })
    expect(data).toMatchObject({ success: true })
  }
  // rules[2] is the incident entry. For that model tecnico_id isn't accepted as the field that
  // names the recipient, so the rule is refused with 422 when it's saved.
  const nobody = { nombre: 'x', modelo: rules[2]![0], evento: 'updated', tipo_destinatario: 'campo_usuario' }
  const refused = { ...nobody, destinatario_config: 'tecnico_id' }
  expect((await admin!.json('POST', '/admin/notificaciones/triggers', refused)).status).toBe(422)

  // One transaction moves each record into the state that its rule waits for. The updated records
  // are kept, because their ids and numbers make up the expected links and titles.
  const { expense, invoice, incident, deal } = asTenant(2, () =>
    transaction(() => ({
      expense: expenses.update(expenses.first({ estado: 'pendiente' })!.id, { estado: 'en_aprobacion' }),
      invoice: invoices.update(invoices.first({ estado_cobro: 'pendiente' })!.id, {
        estado_cobro: 'cobrado',
      }),
      incident: incidents.update(incidents.first({ estado: 'abierto' })!.id, { estado: 'coordinado' }),
      deal: deals.update(deals.first({ etapa: 'calificado' })!.id, { etapa: 'prospecto' }),
    })),
  )
  // desde=0 asks from the very beginning, so the result also holds older notices; the filter on
  // the type of the template leaves those of this test.
  const { notificaciones } = (await admin!.json('GET', '/notificaciones/perdidas?desde=0')).data
  const own = (
    notificaciones as { tipo: string; titulo: string; mensaje: string; datos: { url: string } }[]
  ).filter(({ tipo }) => tipo === 'prueba')
  // An incident has no amount.
  expect(own.map(({ mensaje }) => mensaje).join()).not.toContain('[')
  const told = own.map(({ titulo, datos }) => [datos.url, titulo])
  // Keyed by link, the notices may come in any order, but there must be exactly these four links.
  // The titles of invoice and incident must carry the record's own number.
  expect(Object.fromEntries(told)).toEqual({
    [`/finanzas/gastos/${expense.id}`]: expect.any(String),
    [`/finanzas/facturaciones/${invoice.id}`]: expect.stringContaining(invoice.numero_factura),
    [`/qpl/incidentes/${incident.id}`]: expect.stringContaining(incident.incidente),
    [`/crm/deals/${deal.id}`]: expect.not.stringContaining('['),
  })
})

it('a notice leads those alone to a record who may open it', async () => {
  const { incidents } = await import('../servicedesk/incidents/records')
  const { asTenant } = await import('../core/context')
  // There is no valor_nuevo, so any change of prioridad fires the rule. Without a template, the
  // notice takes the rule's name as its title, and the search below relies on that.
  await admin!.json('POST', '/admin/notificaciones/triggers', {
    nombre: 'A todo terreno',
    modelo: 'Modules\\QPL\\Models\\QplIncidente',
    evento: 'updated',
    campo_condicion: 'prioridad',
    tipo_destinatario: 'rol',
    destinatario_config: 'Técnico',
    activo: true,
    notificar_app: true,
  })
  const technicians = await Promise.all(['tecnico', 'tecnico2'].map(name => server.signIn(name)))
  // The incident belongs to the technician with id 5. Both technicians have the role and get the
  // notice, but only the first may open the record.
  const { id, prioridad } = asTenant(2, () => incidents.first({ tecnico_qpl_id: 5 })!)
  // Picks a value that differs from the present one: 'alta' becomes 'baja', and anything else
  // becomes 'alta'. Writing the same value again would be no change.
  asTenant(2, () => incidents.update(id, { prioridad: prioridad === 'alta' ? 'baja' : 'alta' }))
  type Told = { titulo: string; datos: { url?: string } }
  const told = technicians.map(async client => {
    const { notificaciones } = (await client.json('GET', '/notificaciones/perdidas?desde=0')).data
    const notice = notificaciones.find(({ titulo }: Told) => titulo === 'A todo terreno')
    return notice.datos.url ?? 'no link'
  })
  // Being told and being let in are separate: the second technician still has the notice, only
  // without a link.
  expect(await Promise.all(told)).toEqual([`/qpl/mi-panel/ver-ticket/${id}`, 'no link'])
})

it('a company words the notices of the system itself, where it names nothing unknown', async () => {
  const { inOwnWords } = await import('../shell/noticeTemplates')
  const { asTenant } = await import('../core/context')
  const template = {
    tipo: 'asignacion',
    titulo_template: 'Tuyo: {ticket_numero}',
    mensaje_template: 'Suerte',
  }
  await admin!.json('POST', '/admin/notificaciones/templates', template)
  const worded = (company: number, values: Record<string, string>) =>
    asTenant(company, () => inOwnWords('asignacion', values)?.titulo)
  expect(worded(2, { ticket_numero: 'A-1' })).toBe('Tuyo: A-1')
  // Two cases without own wording: in company 2 the template names ticket_numero but only monto is
  // given, and company 3 has no such template.
  expect([worded(2, { monto: '$5' }), worded(3, { ticket_numero: 'A-1' })]).toEqual([undefined, undefined])
})

it('documents are found by their text and open for their company alone', async () => {
  const body = new FormData()
  body.append('archivo', new File(['nada'], 'nota.html', { type: 'text/html' }))
  // An HTML file is turned away with 422 even for somebody who may upload documents.
  expect((await agent!.json('POST', '/digitalizacion', body)).status).toBe(422)
  const { documentos } = (await agent!.visit('/digitalizacion?search=acta')).props
  // Makes sure there is a first document before its id is used for the address of the file.
  expect(documentos.data.length).toBeGreaterThan(0)
  const file = `/digitalizacion/${documentos.data[0].id}/archivo`
  expect((await agent!.request('GET', file)).status).toBe(200)
  // Either 403 or 404 is acceptable, as long as the other company doesn't get the file.
  expect((await sur!.request('GET', file)).status).toBeGreaterThanOrEqual(403)
})

it('whoever reads documents changes their own alone', async () => {
  const body = new FormData()
  body.append('archivo', new File(['%PDF-1.4'], 'acta.pdf', { type: 'application/pdf' }))
  await agent!.send('POST', '/digitalizacion', body)
  const { id } = (await agent!.visit('/digitalizacion?search=acta.pdf')).props.documentos.data[0]
  const colleague = await server.signIn('agente2')
  const at = `/digitalizacion/${id}`
  expect((await colleague.visit(at)).props.puedeEditar).toBe(false)
  // The answers to these two requests aren't looked at. What counts is that the agent afterwards
  // finds the document still there, under its old name.
  await colleague.send('DELETE', at)
  await colleague.send('PUT', at, { nombre: 'Mía' })
  expect((await agent!.visit(at)).props).toMatchObject({
    puedeEditar: true,
    documento: { nombre: 'acta.pdf' },
  })
  // The coordinator, unlike the colleague, may delete a document that somebody else uploaded.
  await (await server.signIn('coordinador')).send('DELETE', at)
  expect((await agent!.json('GET', at)).status).toBe(404)
})

it('readers of the wiki see what is published, under addresses that stay', async () => {
  const { categorias } = (await owner!.visit('/wiki/admin')).props
  const article = {
    titulo: 'Turnos de enero',
    contenido: '<p>Ver calendario</p>',
    categoria_id: categorias[0].id,
  }
  // Saved as inactive, so its address 'turnos-de-enero', made from the title, must answer 404 to
  // readers.
  await owner!.send('POST', '/wiki/admin/articulos', { ...article, activo: false })
  expect((await agent!.json('GET', '/wiki/articulo/turnos-de-enero')).status).toBe(404)
  const { articulos } = (await owner!.visit('/wiki/admin')).props
  const { id } = articulos.data.find(({ slug }: { slug: string }) => slug === 'turnos-de-enero')
  // Publishes the article and renames it in one go. The old address must go on working and show
  // the new title.
  await owner!.send('PUT', `/wiki/admin/articulos/${id}`, { ...article, titulo: 'Turnos', activo: true })
  expect((await agent!.visit('/wiki/articulo/turnos-de-enero')).props.articulo.titulo).toBe('Turnos')
  // The word occurs only in the content, not in the title, so a hit shows that the search covers
  // the text.
  expect((await agent!.visit('/wiki?busqueda=calendario')).props.resultados.data).toHaveLength(1)
})
