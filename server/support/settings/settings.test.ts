/*
 * Exercises the support settings through real requests: portal roles, customer accounts,
 * numbering, ratings and categories. One server and one coordinator session serve the whole run,
 * so what a test writes is still there for the tests after it. Several tests also sign in as a
 * portal customer, to check what a setting does on the other side.
 */
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

/**
 * Started once for all tests, which therefore compare with earlier figures or make their own
 * records where they can.
 */
const server = await startTestServer()
/**
 * The staff session behind nearly every test; only the one about a company without roles signs in
 * someone else.
 */
const coordinator = await server.signIn('coordinador')

it('keeps one default among the portal’s roles, and those that people hold', async () => {
  // Supplies the id of the role and the number of roles to compare with at the end.
  const { props } = await coordinator.visit('/soporte/admin/roles-portal')
  const finance = props.roles.find(({ nombre }: { nombre: string }) => nombre === 'Finanzas')
  // "dinero" is no section, so it has to be gone from the stored role.
  const body = { nombre: 'Finanzas', es_default: true, items_permitidos: ['mis-facturas', 'dinero'] }
  const after = await coordinator.send('PUT', `/soporte/admin/roles-portal/${finance.id}`, body)
  const defaults = after.props.roles.filter(({ es_default }: { es_default: boolean }) => es_default)
  // `toMatchObject` also compares the length of an array, so this proves that the former default
  // lost its mark.
  expect(defaults).toMatchObject([{ id: finance.id, items_permitidos: ['mis-facturas'] }])
  // The role has just become the default, so the deletion is refused and the list keeps its
  // length.
  const kept = await coordinator.send('DELETE', `/soporte/admin/roles-portal/${finance.id}`)
  expect(kept.props.roles).toHaveLength(props.roles.length)
})

it('makes accounts for a customer’s people, with a password that is said once', async () => {
  const path = '/soporte/api/empresa/4/usuarios'
  const person = { nombre: 'Renato', apellido: 'Iturriaga', email: 'renato@libreria.test' }
  const { props } = await coordinator.send('POST', path, person)
  // No password was sent, so the reply has to carry a generated one.
  const password = props.flash.password_generada
  expect(password).toEqual(expect.any(String))
  // The first account already belongs to company 4, so it isn't taken over: the address collides
  // despite its capitals.
  const again = await coordinator.send('POST', path, { ...person, email: 'RENATO@libreria.test' })
  expect(again.props.errors).toHaveProperty('email')

  const renato = server.visitor()
  await renato.visit('/portal-soporte/login')
  // Signing in shows that the password in the reply is the one whose hash was stored.
  const home = await renato.send('POST', '/portal-soporte/login', { email: person.email, password })
  expect(home.props.usuario).toMatchObject({ email: person.email, empresa: 'Librería Punto Aparte' })
})

it('takes a company’s documents from whoever leaves it, until staff make an account at the next one', async () => {
  const person = { nombre: 'Rita', apellido: 'Pons', email: 'rita@pons.test' }
  const { contacto } = (await coordinator.json('POST', '/crm/contactos', { ...person, crm_empresa_id: 2 }))
    .data
  // Uses the same name and address each time, so from the second call on it takes over the account
  // that was left without a company.
  const joins = (company: number, password: string, id_contacto_crm = contacto.id) =>
    coordinator.json('POST', `/soporte/api/empresa/${company}/usuarios`, {
      ...person,
      id_contacto_crm,
      password,
    })
  // Signs in afresh on each call and returns the company's name and whether there are invoices. If
  // the page has no `usuario` or `facturas`, the result is undefined and false, since `undefined >
  // 0` is false.
  const reads = async (password: string) => {
    const rita = server.visitor()
    await rita.visit('/portal-soporte/login')
    await rita.send('POST', '/portal-soporte/login', { email: person.email, password })
    const { facturas, usuario } = (await rita.visit('/portal-soporte/facturas')).props
    return [usuario?.empresa, facturas?.data.length > 0]
  }
  await joins(2, 'primera-clave')
  expect(await reads('primera-clave')).toEqual(['Clínica Veterinaria Patagua', true])
  // Moves the contact from company 2 to 3, which sets off the hook on contacts.
  await coordinator.json('PUT', `/crm/contactos/${contacto.id}`, { ...contacto, crm_empresa_id: 3 })
  // Null, not undefined: she can still sign in, but belongs to no company.
  expect(await reads('primera-clave')).toEqual([null, false])
  const [notice] = (await coordinator.visit('/notificaciones')).props.notificaciones.data
  expect(notice.titulo).toBe('Rita Pons cambió de empresa')
  // Staff make the account at the next company, and the second password replaces the first.
  expect((await joins(3, 'segunda-clave')).status).toBe(200)
  expect(await reads('segunda-clave')).toEqual(['Hotel Mirador del Ancla', true])

  // Somebody entered Rita anew at her next company, and finds that she stands there twice.
  const again = (await coordinator.json('POST', '/crm/contactos', { ...person, crm_empresa_id: 4 })).data
  // The older contact is merged into the new one at company 4, while the account still belongs to
  // 3. This time it is the hook on accounts that has to notice.
  const twice = { destino_id: again.contacto.id, fuente_id: contacto.id }
  await coordinator.json('POST', '/crm/herramientas/duplicados/fusionar-contactos', twice)
  expect(await reads('segunda-clave')).toEqual([null, false])
  await joins(4, 'tercera-clave', again.contacto.id)

  // No contact is left whose company could be changed.
  await coordinator.json('DELETE', `/crm/contactos/${again.contacto.id}`)
  // Deleting a contact isn't a change of company, so access remains. `expect.anything()` accepts
  // true and false alike: whether this company has invoices doesn't matter here.
  expect(await reads('tercera-clave')).toEqual(['Librería Punto Aparte', expect.anything()])
  const { usuariosPortal } = (await coordinator.visit('/crm/empresas/4')).props
  // The account's id is needed for the update and is looked up on the company's page by address.
  const { id } = usuariosPortal.find(({ email }: { email: string }) => email === person.email)
  await coordinator.json('PUT', `/soporte/api/empresa/4/usuarios/${id}`, { ...person, activo: false })
  // Undefined instead of null: a switched-off account doesn't get in at all, unlike one without a
  // company.
  expect(await reads('tercera-clave')).toEqual([undefined, false])
})

it('lets go of a company once nobody enters the portal for it', async () => {
  const { empresa } = (await coordinator.json('POST', '/crm/empresas', { nombre_empresa: 'Por error' })).data
  const person = { nombre: 'Iván', email: 'ivan@error.test' }
  const accounts = `/soporte/api/empresa/${empresa.id}/usuarios`
  // Accounts are created active, which is what blocks the removal below.
  await coordinator.json('POST', accounts, person)
  const remove = () => coordinator.json('DELETE', `/crm/empresas/${empresa.id}`)
  // The refusal has to say how many active accounts are in the way.
  expect((await remove()).data.message).toContain('1 usuario activo del portal')
  const [{ id }] = (await coordinator.visit(`/crm/empresas/${empresa.id}`)).props.usuariosPortal
  // Switching the account off is enough; it doesn't have to be deleted before the company can go.
  await coordinator.json('PUT', `${accounts}/${id}`, { ...person, activo: false })
  expect((await remove()).status).toBe(200)
})

it('opens the portal to the first customer of a company that has made no roles', async () => {
  // Signs in under another account, whose company has made no portal roles.
  const owner = await server.signIn('sur')
  const { empresa } = (await owner.json('POST', '/crm/empresas', { nombre_empresa: 'Lechería Osorno' })).data
  // Sent twice: as the new account, and then as the form for signing in.
  const person = { nombre: 'Inés', email: 'ines@lecheria.test', password: 'primera-clave' }
  await owner.json('POST', `/soporte/api/empresa/${empresa.id}/usuarios`, person)
  const ines = server.visitor()
  await ines.visit('/portal-soporte/login')
  await ines.send('POST', '/portal-soporte/login', person)
  const asked = { tipo: 'falla', asunto: 'Caja', descripcion: 'No abre' }
  const { component } = await ines.send('POST', '/portal-soporte/tickets', asked)
  // Reaching the ticket's page means that it was created and that the redirect to it was allowed.
  expect(component).toBe('support/portal/tickets/TicketView')
  // Being let in without a role of one's own must not open the administration of users.
  expect((await ines.request('GET', '/portal-soporte/admin/usuarios')).status).toBe(403)
})

it('refuses a numbering that it can’t keep, and signs mails with the stored sender', async () => {
  const path = '/soporte/admin/configuracion'
  const { config } = (await coordinator.visit(path)).props
  // Starts from the stored settings, so that only the sender changes.
  const news = { ...config, email_remitente: 'ayuda@andes.test', nombre_remitente: 'Ayuda Andes' }
  // 50 is above the limit of 10. The message has to name the field by its label and state the
  // limit.
  const wrong = await coordinator.send('PUT', path, { ...news, ticket_padding: 50 })
  expect(wrong.props.errors.ticket_padding).toMatch(/dígitos del número.*10/)
  // The same values without the wrong padding, to be saved this time.
  await coordinator.send('PUT', path, news)

  const asked = { usuario_cliente_id: 1, asunto: 'Caja', descripcion: 'No abre', prioridad: 'media' }
  const { url } = await coordinator.send('POST', '/soporte/admin/tickets', asked)
  await coordinator.send('POST', `${url}/cerrar`, { resolucion: 'Cambiamos la caja' })
  // Closing the ticket sends the mail, so the last one in the outbox is looked at.
  const [mail] = (await server.control('outbox')).slice(-1)
  expect(mail).toMatchObject({ to: 'cliente@velora.test', from: 'Ayuda Andes <ayuda@andes.test>' })
  // `[\s\S]*` also spans line breaks. The resolution comes first, and the link to the ticket in
  // the portal has to end the text.
  expect(mail.text).toMatch(/Cambiamos la caja[\s\S]*http.*portal-soporte\/tickets\/\d+$/)
})

it('leaves a rating with the agent who earned it', async () => {
  const asked = { usuario_cliente_id: 1, asunto: 'Visor', descripcion: 'No prende', prioridad: 'media' }
  const { url } = await coordinator.send('POST', '/soporte/admin/tickets', {
    ...asked,
    agente_asignado_id: 4,
  })
  // A rating is refused while the ticket is open, so it is resolved first.
  await coordinator.json('PATCH', `${url}/estado`, { estado: 'resuelto' })
  // Returns the number of ratings for agents 4 and 95, in that order. Both have to be in the
  // report, or reading the total fails.
  const ratings = async () => {
    const { agentes } = (await coordinator.visit('/soporte/admin/calificaciones')).props
    return [4, 95].map(
      id => agentes.find((agent: { id: number }) => agent.id === id).total_calificados as number,
    )
  }
  // The figures from before, so that ratings already in the data don't matter.
  const [hers, his] = await ratings()
  const customer = server.visitor()
  await customer.visit('/portal-soporte/login')
  await customer.send('POST', '/portal-soporte/login', {
    email: 'cliente@velora.test',
    password: 'velora-demo',
  })
  // The ticket's id is the number at the end of the address that creating it led to.
  const ticket = url.match(/\d+$/)![0]
  const rate = (calificacion: number) =>
    customer.send('POST', `/portal-soporte/tickets/${ticket}/calificar`, { calificacion })
  const rated = async () =>
    (await customer.visit(`/portal-soporte/tickets/${ticket}`)).props.ticket.calificacion
  await rate(2)
  // The ticket changes hands after the rating, and the stars have to stay with agent 4.
  await coordinator.json('POST', `${url}/asignar`, { agente_id: 95 })
  expect(await ratings()).toEqual([hers! + 1, his])
  await rate(3)
  // The 3 was refused because the ticket hadn't been reopened, so the 2 still stands.
  expect(await rated()).toBe(2)

  // The customer takes it up again, and says how it ended.
  const answer = { mensaje: 'Se apagó otra vez' }
  // Answering a resolved ticket reopens it and allows another rating once it is closed.
  await customer.send('POST', `/portal-soporte/tickets/${ticket}/responder`, answer)
  await coordinator.json('POST', `${url}/cerrar`, { resolucion: 'Visor nuevo' })
  // The customer sees no stars while a new rating is due, yet the report still counts the old one
  // for agent 4.
  expect(await rated()).toBeNull()
  expect(await ratings()).toEqual([hers! + 1, his])
  await rate(5)
  expect(await rated()).toBe(5)
  // The 5 replaces the 2 and goes to agent 95, who holds the ticket by now. Agent 4 is back at the
  // earlier figure.
  expect(await ratings()).toEqual([hers, his! + 1])
})

it('gives no new ticket to a category that was switched off', async () => {
  await coordinator.visit('/soporte/admin/categorias')
  // Sent without a body, so the category changes to the opposite of its stored state. It isn't
  // switched back, which a test added after this one would notice.
  await coordinator.send('PATCH', '/soporte/admin/categorias/1/toggle')
  const asked = { usuario_cliente_id: 1, asunto: 'Caja', descripcion: 'No abre', prioridad: 'media' }
  await coordinator.visit('/soporte/admin/tickets')
  const { errors } = (await coordinator.send('POST', '/soporte/admin/tickets', { ...asked, categoria_id: 1 }))
    .props
  // The category still exists, so the refusal comes from its being switched off.
  expect(errors).toHaveProperty('categoria_id')
})
