/*
 * Runs staff accounts through a test server, from creation and registration to lost passwords,
 * closed sessions and deletion. All tests share one server, one signed-in administrator and one
 * outbox, and what a test changes stays changed for the next. Order therefore counts: the role
 * given to user 3 is needed again by the test after it, the address given to user 7 is the one
 * that later signs in, and user 6 is deleted only after the device test has used that account.
 */
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const admin = await server.signIn('admin')

/**
 * The address has capitals on purpose: the first test signs in with it in lower case.
 */
const PERSON = {
  nombre: 'Rosa',
  apellido: 'Henríquez',
  email_corporativo: 'Rosa.Henriquez@serviciosandes.test',
  telefono_corporativo: '+56981234410',
  roles: ['Agente'],
}
/**
 * The outbox is shared and keeps growing, so tests read its last entry right after the request
 * that should have sent it.
 */
const messages = async () => (await server.control('outbox')) as { via: string; to: string; text: string }[]

it('lets a new person in with the temporary password, which has to be replaced', async () => {
  await admin.send('POST', '/users', { ...PERSON, enviar_via: 'whatsapp' })
  const sent = (await messages()).at(-1)!
  expect(sent).toMatchObject({ via: 'whatsapp', to: PERSON.telefono_corporativo })
  // The text ends the password with a full stop, which the pattern leaves out: 'temporal
  // MaRiLoTe-4821. Entra' gives 'MaRiLoTe-4821'.
  const password = sent.text.match(/temporal (\S+)\./)![1]

  const rosa = server.visitor()
  await rosa.visit('/login')
  await rosa.send('POST', '/login', { email: 'rosa.henriquez@serviciosandes.test', password })
  // The temporary password does sign her in, but the dashboard address shows the page that demands
  // a new one.
  expect((await rosa.visit('/dashboard')).component).toMatch(/CambiarPasswordObligatoria$/)
})

it.each([
  ['without names or address', {}, ['nombre', 'apellido', 'email_corporativo']],
  ['with a taken address', { ...PERSON, email_corporativo: 'SUR@velora.test' }, ['email_corporativo']],
  ['with an unknown role', { ...PERSON, email_corporativo: 'a@b.cl', roles: ['Nadie'] }, ['roles']],
  [
    'with credentials that have nowhere to go',
    { ...PERSON, email_corporativo: 'a@b.cl', telefono_corporativo: '', enviar_via: 'whatsapp' },
    ['telefono_corporativo'],
  ],
])('refuses a user %s', async (_, sent, fields) => {
  const { props } = await admin.send('POST', '/users', sent)
  // Compares the whole list of fields, in order, so an additional error would fail the test as
  // well.
  expect(Object.keys(props.errors)).toEqual(fields)
})

it('leaves alone what a form shows by another name and nobody touched there', async () => {
  const { user } = (await admin.visit('/users/7/edit')).props
  // The edit page gives roles as objects with a name, while the form sends back bare names.
  const roles = user.roles.map(({ name }: { name: string }) => name)
  const form = { ...user, roles, telefono_corporativo: '+56922222222' }
  await admin.send('PUT', '/users/7', { ...form, email_corporativo: 'otra@velora.test' })
  // The form still carries the address it was loaded with. The header says that nobody touched it,
  // so the newer address has to survive while the phone number from the same form is saved.
  await admin.send('PUT', '/users/7', form, { 'X-Untouched-Fields': 'email_corporativo' })
  expect((await admin.visit('/users/7/edit')).props.user).toMatchObject({
    email_corporativo: 'otra@velora.test',
    telefono_corporativo: '+56922222222',
  })
  // Without the header the old address in the form counts again, so this puts back both the
  // address and the phone number of user 7.
  await admin.send('PUT', '/users/7', { ...form, telefono_corporativo: user.telefono_corporativo })

  const { usuario } = (await admin.visit('/profile')).props
  const named = { nombre: 'María José', apellido: 'Pérez' }
  await admin.send('PATCH', '/profile/personal', { ...usuario, ...named })
  // The full name arrives as one text, which could also be split after 'María'. Since it says
  // nothing new, the two separate names saved just before must stay as they were.
  await admin.send('PATCH', '/profile', { name: 'María José Pérez', email: usuario.email_corporativo })
  expect((await admin.visit('/profile')).props.usuario).toMatchObject(named)
})

it('never gives a role that may do more than who gives it', async () => {
  // User 3 is the coordinator who signs in below; this role lets that account manage people
  // without holding everything an administrator may do.
  await admin.send('PUT', '/users/3', {
    ...PERSON,
    email_corporativo: 'coordinador@velora.test',
    roles: ['Recursos Humanos'],
  })
  const people = await server.signIn('coordinador')
  const { roles, rolesAjenos } = (await people.visit('/users/create')).props
  expect(roles).toContain('Recursos Humanos')
  expect(roles).not.toContain('Admin')
  // Roles that the coordinator can't give are not listed by name: the page only tells how many
  // there are and who gives them.
  expect(rolesAjenos).toEqual({ cantidad: expect.any(Number), los_da: [expect.any(String)] })
  const change = { ...PERSON, email_corporativo: 'nuevo@velora.test' }
  const refused = await people.send('PUT', '/users/7', { ...change, roles: ['Admin'] })
  expect(refused.props.errors.roles).toMatch(/permite más que los tuyos/)
  const accepted = await people.send('PUT', '/users/7', { ...change, roles: ['Recursos Humanos'] })
  expect(accepted.props.errors).toEqual({})
  await admin.send('PUT', '/users/7', { ...change, roles: [] })
})

it('keeps the account of whoever may do more out of the hands of others', async () => {
  const people = await server.signIn('coordinador')
  const { user } = (await people.visit('/users/2/edit')).props
  // Sends the form as it was loaded with one field changed, so an error can only come from that
  // change.
  const save = async (changes: object) => {
    const roles = user.roles.map(({ name }: { name: string }) => name)
    return (await people.send('PUT', '/users/2', { ...user, roles, ...changes })).props.errors
  }
  expect(Object.keys(await save({ email_corporativo: 'mio@velora.test' }))).toEqual(['email_corporativo'])
  expect(Object.keys(await save({ telefono_corporativo: '+56911111111' }))).toEqual(['telefono_corporativo'])
  expect(Object.keys(await save({ roles: [] }))).toEqual(['roles'])
  // A postal address opens no way into the account, so this change goes through although the
  // account may do more than the coordinator.
  expect(await save({ direccion: 'Irarrázaval 2401' })).toEqual({})
  expect((await people.json('POST', '/users/2/reset-password', { enviar_via: 'email' })).status).toBe(422)
  const { props } = await people.send('PATCH', '/users/2/estado', { estado_usuario: 'Inactivo' })
  expect(props.flash.error).toMatch(/puede más que tú/)
})

it('opens nothing to whoever registers, until a company takes the account in', async () => {
  const password = 'Cordillera-2027'
  const visitor = server.visitor()
  await visitor.visit('/register')
  const account = {
    name: 'Iván Rojas',
    email: 'ivan@empresa.test',
    password,
    password_confirmation: password,
  }
  await visitor.send('POST', '/register', account)
  // The confirmation link is taken out of the newest mail, and only its path is visited, as the
  // visitor already talks to the test server.
  const link = (await messages()).at(-1)!.text.match(/http\S+/)![0]
  await visitor.visit(new URL(link).pathname)
  // Confirming the address isn't enough: pages show that there is no company yet, and the data
  // routes answer 403.
  expect((await visitor.visit('/dashboard')).component).toMatch(/WithoutCompany$/)
  expect((await visitor.json('GET', '/api/offline-sync/qpl/initial')).status).toBe(403)

  const { props } = await admin.send('POST', '/users', { ...PERSON, email_corporativo: account.email })
  expect(props.errors).toEqual({})
  // The same session now reaches the dashboard: adding a person with a confirmed address takes in
  // the existing account instead of refusing the address as taken.
  expect((await visitor.visit('/dashboard')).component).toMatch(/Dashboard$/)
})

it('gives no company to whoever registered an address without reading its mail', async () => {
  const password = 'Cordillera-2027'
  const squatter = server.visitor()
  await squatter.visit('/register')
  const account = { name: 'X', email: 'gerente@empresa.test', password, password_confirmation: password }
  await squatter.send('POST', '/register', account)
  await admin.send('POST', '/users', { ...PERSON, email_corporativo: account.email })
  // Here the link was never opened, so nothing shows that the mailbox belongs to whoever
  // registered. Once the company adds the address, the earlier session has ended and the password
  // chosen at registration no longer works.
  expect((await squatter.visit('/dashboard')).url).toBe('/login')
  expect((await squatter.send('POST', '/login', account)).props.errors.email).toBeTruthy()
})

it('ends what a phone keeps with the password, and trusts a device only after one', async () => {
  const phone = server.visitor()
  const email = 'tecnico2@velora.test'
  const device = { device_name: 'android', platform: 'capacitor', biometry_type: 'fingerprint' }
  await phone.visit('/login')
  // Signs in through the form because registering a device needs a password given in that session;
  // the session from the helper at the end of this test is refused for lack of one.
  await phone.send('POST', '/login', { email, password: process.env.DEMO_PASSWORD ?? 'velora-demo' })
  const trust = async () => (await phone.json('POST', '/biometric/register', device)).data.session_token
  let session_token = await trust()
  // A new visitor each time, without cookies from before, so the token alone decides the answer.
  const enter = () =>
    server.visitor().json('POST', '/biometric/login', { session_token, platform: 'capacitor' })
  expect((await enter()).status).toBe(200)
  // A role that asks for a second step asks it of them too.
  const { role } = (await admin.visit('/roles/5/edit')).props
  // Role 5 is restored two lines further down, since later tests sign in with accounts that may
  // hold it.
  await admin.send('PUT', '/roles/5', { ...role, require_2fa: true })
  expect((await enter()).status).toBe(422)
  await admin.send('PUT', '/roles/5', role)

  session_token = await trust()
  expect((await enter()).status).toBe(200)
  // User 6 is the owner of the phone. A new password has to make the token useless, although the
  // phone itself did nothing.
  await admin.json('POST', '/users/6/reset-password', { enviar_via: 'email' })
  expect((await enter()).status).toBe(422)
  // A session that somebody left open.
  const open = await server.signIn('tecnico')
  expect((await open.json('POST', '/biometric/register', device)).status).toBe(423)
})

it('writes links to its own address, whatever a request calls it', async () => {
  const visitor = server.visitor()
  await visitor.visit('/login')
  const form = { email: 'agente@velora.test', method: 'email' }
  await visitor.send('POST', '/forgot-password', form, {
    'X-Forwarded-Host': 'trampa.test',
    Host: 'trampa.test',
  })
  // Both headers name another host, yet the link has to begin with the server's own address;
  // otherwise a reset link could lead its reader elsewhere.
  expect((await messages()).at(-1)!.text).toContain(`${server.url}/reset-password/`)
})

it('stops guesses at a password wherever it is asked for', async () => {
  const open = await server.signIn('dospasos')
  const guess = () => open.send('POST', '/confirm-password', { password: 'otra' })
  // Five wrong answers use up the attempts, so the sixth gets the waiting message. Another form
  // that asks for the same password is then shut as well, which shows that the misses are counted
  // together.
  for (let time = 0; time < 5; time++) await guess()
  const error = /Demasiados intentos/
  expect((await guess()).props.errors.password).toMatch(error)
  expect((await open.send('PUT', '/two-factor', { password: 'otra' })).props.errors.password).toMatch(error)
})

it('keeps administrators from locking themselves out', async () => {
  const own = { ...PERSON, email_corporativo: 'admin@velora.test' }
  // User 2 is the administrator who sends the request, so this would take away their own rights.
  const { props } = await admin.send('PUT', '/users/2', { ...own, roles: ['Agente'] })
  expect(props.errors.roles).toMatch(/Perderías el acceso/)
  for (const [method, path] of [
    ['PATCH', '/users/2/estado'],
    ['DELETE', '/users/2'],
  ] as const) {
    const answer = await admin.send(method, path, { estado_usuario: 'Inactivo' })
    expect(answer.props.flash.error).toMatch(/tu propia cuenta/)
  }
})

it('ends the sessions of whoever gets a new password or loses the account', async () => {
  const technician = await server.signIn('tecnico')
  const reset = (enviar_via: string) => admin.json('POST', '/users/5/reset-password', { enviar_via })
  // An unknown channel is refused; the reset that follows is the one that ends the technician's
  // session.
  expect((await reset('paloma')).status).toBe(422)
  expect((await reset('email')).data.message).toMatch(/tecnico@velora.test$/)
  expect((await technician.visit('/dashboard')).url).toBe('/login')

  const other = await server.signIn('tecnico2')
  await admin.send('DELETE', '/users/6')
  expect((await other.visit('/dashboard')).url).toBe('/login')
  const listed = async (query: string) =>
    (await admin.visit(`/users?search=pizarro+lagos${query}`)).props.users.data.length
  // Deleting hides the account instead of erasing it: the plain list finds nobody, and the list
  // filtered by the state 'Borrar' still finds one.
  expect([await listed(''), await listed('&estado=Borrar')]).toEqual([0, 1])
})

it('closes another session of the user only with the password', async () => {
  const here = await server.signIn('agente')
  const there = await server.signIn('agente')
  const { sessions } = (await here.visit('/users/sessions')).props
  expect(sessions).toHaveLength(2)
  // Neither id may open a session.
  const keys = [here, there].map(client => client.cookies.get('velora_session'))
  // The page must not show the cookie of the other session, because whoever had it could use that
  // session.
  expect(sessions.map((session: { id: string }) => session.id)).not.toContain(keys[1])

  // The list puts the asking session first, so index 1 is the other one.
  const close = (password: string) => here.send('DELETE', `/users/sessions/${sessions[1].id}`, { password })
  expect((await close('otra')).props.errors.password).toBeTruthy()
  // Checked between the two attempts: after a wrong password the other session must still be open.
  expect((await there.visit('/dashboard')).url).toBe('/dashboard')
  await close(process.env.DEMO_PASSWORD ?? 'velora-demo')
  expect((await there.visit('/dashboard')).url).toBe('/login')
  expect((await here.visit('/dashboard')).url).toBe('/dashboard')
})

it('writes down who came in, who failed, and from a role that demands it asks for a second step', async () => {
  const events = async () => {
    const { data } = (await admin.visit('/users/access-logs?search=nuevo@velora')).props.accessLogs
    return data.map(({ event }: { event: string }) => event)
  }
  const visitor = server.visitor()
  await visitor.visit('/login')
  const signIn = (password: string) =>
    visitor.send('POST', '/login', { email: 'nuevo@velora.test', password })
  await signIn('otra')
  const password = process.env.DEMO_PASSWORD ?? 'velora-demo'
  await signIn(password)
  await visitor.send('POST', '/logout')
  // The newest event comes first, so the list reads backwards: the failed attempt was made before
  // the sign-in and the logout.
  expect(await events()).toEqual(['logout', 'login', 'login_failed'])

  const change = { ...PERSON, email_corporativo: 'nuevo@velora.test' }
  await admin.send('PUT', '/users/7', { ...change, roles: ['Gerencia'] })
  // The password is right, but the new role demands a second step, so the answer asks for it and
  // reports no other error.
  expect((await signIn(password)).props.errors).toEqual({ requires_2fa: 'true' })
})

it('whoever may do everything at Velora is no super-administrator, and becomes none', async () => {
  const owner = await server.signIn('superadmin')
  const { role } = (await owner.visit('/roles/1/edit')).props
  // The new role gets the same permissions as role 1, so only the super-administrator role itself
  // sets its holder apart from the owner.
  await owner.send('POST', '/roles', { name: 'Soporte', permissions: role.permissions })
  const colleague = { ...PERSON, email_corporativo: 'soporte@velora.test', roles: ['Soporte'] }
  await owner.send('POST', '/users', colleague)
  const support = await server.signIn('soporte')
  // The id was given out on creation, so it is looked up by searching for the address.
  const { id } = (await support.visit('/users?search=soporte')).props.users.data[0]
  const raised = await support.send('PUT', `/users/${id}`, { ...colleague, roles: ['Velora SuperAdmin'] })
  expect(raised.props.errors.roles).toMatch(/^No puedes dar el rol/)
  const taken = await support.json('POST', '/users/1/reset-password', { enviar_via: 'email' })
  // Equal permissions don't help here: a colleague can't reset the super-administrator's password
  // and so take over that account.
  expect(taken.status).toBe(422)
  // Nor does the last one go.
  const leave = { password: process.env.DEMO_PASSWORD ?? 'velora-demo' }
  expect((await owner.send('DELETE', '/profile', leave)).props.errors.password).toMatch(/^Eres la única/)
})
