/*
 * Tests signing in from the outside, through requests to one running server: limits on guessing,
 * codes by mail, and what a changed or offered password does to other sessions. The server is
 * shared by the tests, so clock, passwords and outbox carry over from one to the next, and their
 * order matters. Codes and offered passwords are read from the server's outbox, as a user would
 * read them in a message. Two tests also import core modules directly, to count misses or age a
 * session without a request.
 */
import { expect, it } from 'vitest'
import { startTestServer, type TestClient } from '../../core/testing'

const server = await startTestServer()
const PASSWORD = process.env.DEMO_PASSWORD ?? 'velora-demo'

/**
 * Gives back the reply without checking it, so that a test can expect a refusal as well as a
 * success.
 */
const signIn = (client: TestClient, name: string, password = PASSWORD) =>
  client.send('POST', '/login', { email: `${name}@velora.test`, password })

async function visitor(): Promise<TestClient> {
  const client = server.visitor()
  await client.visit('/login')
  return client
}

it('shuts the door for a minute after five wrong passwords, also to the right one', async () => {
  const client = await visitor()
  // The fifth miss still gets the ordinary message, because the door is looked at before the
  // password is compared. Only the sixth attempt finds it shut.
  for (let attempt = 0; attempt < 5; attempt++) {
    const { props } = await signIn(client, 'agente', 'otra')
    expect(props.errors.email).toMatch(/no coinciden/)
  }
  expect((await signIn(client, 'agente')).props.errors.email).toMatch(/^Demasiados intentos/)
  // 61 seconds is just past the minute. The clock goes back at the end because the tests that
  // follow use the same server.
  await server.control('clock', { offset: 61_000 })
  expect((await signIn(client, 'agente')).url).toBe('/dashboard')
  await server.control('clock', { offset: 0 })
})

it('tires of guessed codes', async () => {
  const client = await visitor()
  await signIn(client, 'dospasos')
  // The newest message is the one for this sign-in. Its text also says how many minutes the code
  // lasts, but only the code has six digits in a row.
  const outbox = (await server.control('outbox')) as { text: string }[]
  const code = outbox.at(-1)!.text.match(/\d{6}/)![0]
  // The wrong code has to differ from the right one even when chance has drawn 000000.
  const wrong = code === '000000' ? '111111' : '000000'
  await client.visit('/two-factor/challenge')
  for (let attempt = 0; attempt < 5; attempt++)
    await client.send('POST', '/two-factor/verify', { code: wrong })
  // The right code is refused as well, since the door is checked before the codes are compared.
  const { props } = await client.send('POST', '/two-factor/verify', { code })
  expect(props.errors.code).toMatch(/^Demasiados intentos/)
})

it('signs out everyone who knew the old password', async () => {
  // Two visitors stand for two separate sessions of the same user; changePassword spares only the
  // one that asked for the change.
  const [owner, stranger] = [await visitor(), await visitor()]
  await signIn(owner, 'tecnico')
  await signIn(stranger, 'tecnico')
  const password = 'Cordillera-2027'
  const change = { current_password: PASSWORD, password, password_confirmation: password }
  await owner.send('PUT', '/password', change)
  expect((await owner.visit('/dashboard')).url).toBe('/dashboard')
  expect((await stranger.visit('/dashboard')).url).toBe('/login')
})

it('a phone whose user has a password to change keeps its writes and copies', async () => {
  const user = await server.signIn('vencida')
  // The same write is sent before and after the change, so only the pending password can explain
  // the different status.
  const write = async () => (await user.json('POST', '/digitalizacion/1/leer')).status
  // It drops the copies of what is forbidden.
  expect([await write(), (await user.json('GET', '/digitalizacion')).status]).toEqual([503, 503])
  const password = 'Cordillera-2027'
  const change = { current_password: PASSWORD, password, password_confirmation: password }
  await user.send('PUT', '/password', change)
  expect(await write()).toBe(200)
})

it('keeps the old password until somebody signs in with the one that was asked for', async () => {
  const user = await visitor()
  await signIn(user, 'coordinador')
  const anybody = await visitor()
  // Asking takes no session of the user: it only stores an offer beside the password in force,
  // which is why the open session still reaches the dashboard.
  await anybody.send('POST', '/forgot-password', { email: 'coordinador@velora.test', method: 'whatsapp' })
  expect((await user.visit('/dashboard')).component).toMatch(/Dashboard$/)

  const outbox = (await server.control('outbox')) as { text: string }[]
  const sent = outbox.at(-1)!.text.match(/es (\S+)$/)![1]
  // This sign-in accepts the offer. The password becomes temporary, so the new session lands on
  // the page that demands another one, and the user's earlier session ends.
  await signIn(anybody, 'coordinador', sent)
  expect((await anybody.visit('/dashboard')).component).toMatch(/CambiarPasswordObligatoria$/)
  expect((await user.visit('/dashboard')).url).toBe('/login')
})

it('a stranger’s guesses from elsewhere don’t keep the right person away', async () => {
  const { noteMiss, secondsShut } = await import('../../core/guessing')
  const door = 'password:ana@velora.test'
  for (let tries = 0; tries < 29; tries++) noteMiss(door, `10.0.0.${tries % 6}`)
  expect([secondsShut(door, '10.0.0.1') > 0, secondsShut(door, '200.1.1.1')]).toEqual([true, 0])
  noteMiss(door, '10.0.0.1')
  expect(secondsShut(door, '200.1.1.1')).toBeGreaterThan(0)
})

it('an open session alone changes neither mail nor telephone', async () => {
  const { openSessions, saveSession } = await import('../../core/sessions')
  // An earlier test gave this user another password, and the confirmation below needs the one from
  // the start.
  await server.control('reset', {})
  const client = await server.signIn('tecnico')
  const change = { name: 'Matías Araya', email: 'otra@velora.test' }
  for (const session of openSessions()) {
    // Puts the last proof of the password far in the past, as in a session left open for long.
    session.values.passwordAt = 0
    saveSession(session)
  }
  // The form keeps its key until it is through.
  const save = () => client.send('PATCH', '/profile', change, { 'Idempotency-Key': 'form' })
  expect((await save()).props.flash.error).toMatch(/^Confirma tu contraseña/)
  const address = async () => (await client.visit('/profile/information')).props.auth.user.email
  expect(await address()).toBe('tecnico@velora.test')
  await client.send('POST', '/confirm-password', { password: 'velora-demo' })
  // Goes out with the same key as the refused attempt, so a refusal must not count as the answer
  // for that key.
  await save()
  expect(await address()).toBe('otra@velora.test')

  // Nor do they by the way of the user administration. A colleague hears of a change where mail came until now.
  const admin = await server.signIn('admin')
  const edit = async (id: number) => {
    const { user } = (await admin.visit(`/users/${id}/edit`)).props
    // The page gets roles as objects, but the form sends back their names.
    const roles = user.roles.map(({ name }: { name: string }) => name)
    const fields = { ...user, roles, email_corporativo: `nuevo${id}@velora.test` }
    return (await admin.send('PUT', `/users/${id}`, fields)).props.flash
  }
  expect((await edit(2)).error).toMatch(/^Confirma tu contraseña/)
  expect((await edit(4)).success).toMatch('actualizado')
  expect((await server.control('outbox')).at(-1)).toMatchObject({ to: 'agente@velora.test' })
})
