/*
 * Runs planned work on a test server whose clock is moved by hand, and reads from shared logs what
 * happened. The works are registered once, while the module loads; the tests then plan jobs for
 * them, move the clock and compare the log. Moving the clock does the due work before it returns,
 * so the log can be read on the next line, and only promises need an await. Resetting the server
 * and emptying both logs before each test keeps their entries apart. The last tests turn to
 * listeners for saved records and to Chile's calendar.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ownAddress } from './address'
import { moveClock, now } from './clock'
import { asTenant, currentTenant } from './context'
import { quietly } from './data/changes'
import { dayIn, dayOf, localTime, momentOf, today } from './days'
import { daily, due } from './due'
import { outside } from './outside'
import { collection } from './records'
import { companies } from './staff'
import { startTestServer } from './testing'

const done: string[] = []
/** Apart from the rest: their time may come during any other test. */
const doneDaily: string[] = []
let isBroken = false
const messages = due<{ text: string }>('prueba.mensaje', ({ text }) => {
  if (text === 'broken') throw new Error(text)
  done.push(`${text} ${currentTenant()}`)
})
const links = due('prueba.enlace', () => done.push(ownAddress()))
daily('prueba.resumen', '08:00', () => doneDaily.push(`resumen ${currentTenant()}`))
daily('prueba.averia', '09:00', () => {
  if (isBroken && currentTenant() === 1) throw new Error('broken')
  doneDaily.push(`avería ${currentTenant()}`)
})

/**
 * A RUT of '0' is refused; others get their own length as folio, so '123' gives 3.
 */
const taxOffice = outside<{ rut: string }, { folio: number }>('sii', {
  after: 60_000,
  answer: ({ rut }) => ({ folio: rut.length }),
  refuses: ({ rut }) => (rut === '0' ? 'El RUT no existe.' : undefined),
  answered: ({ rut }, outcome) => done.push(`${rut} ${JSON.stringify(outcome)}`),
})

/**
 * Does nothing until the slow work runs and puts its promise's resolver here. That work stays
 * unfinished until a test calls it.
 */
let finish = () => {}
const slow = due('prueba.lento', () => {
  done.push('slow')
  return new Promise<void>(resolve => {
    finish = resolve
  })
})

const server = await startTestServer()
beforeEach(async () => {
  await server.control('reset', {})
  // Emptied in place, since the works above push to these same arrays.
  done.length = 0
  doneDaily.length = 0
})

const HOUR = 3_600_000
const inHours = (hours: number) => new Date(now() + hours * HOUR).toISOString()

it('does work at its time, in order and for its company, also after a restart', async () => {
  const complaint = vi.spyOn(console, 'error').mockReturnValue()
  const plan = (hours: number, text: string) => messages.at(inHours(hours), { text })
  const taken = asTenant(2, () => {
    plan(0.5, 'second')
    plan(0.1, 'first')
    plan(0.2, 'broken')
    return plan(0.3, 'taken back')
  })
  asTenant(1, () => plan(100, 'late'))
  messages.cancel(taken)
  moveClock(0.05 * HOUR)
  expect(done).toEqual([])
  await server.restart()
  moveClock(HOUR)
  moveClock(2 * HOUR)
  // By time the jobs are 'first' (0.1 h), 'broken' (0.2 h) and 'second' (0.5 h). The broken one is
  // logged and dropped, so the look at two hours finds nothing to repeat.
  expect(done).toEqual(['first 2', 'second 2'])
  expect(complaint).toHaveBeenCalledTimes(1)
  complaint.mockRestore()
})

it('keeps what a deactivated company has planned until it is active again', () => {
  asTenant(2, () => messages.at(inHours(1), { text: 'kept' }))
  companies.update(2, { estado_empresa: 'Inactivo' })
  // The job is an hour overdue here, but `rests` only passes over it and doesn't remove it.
  moveClock(2 * HOUR)
  expect(done).toEqual([])
  companies.update(2, { estado_empresa: 'Activo' })
  moveClock(3 * HOUR)
  expect(done).toEqual(['kept 2'])
})

it('does what takes longer once, however often it looks meanwhile', async () => {
  asTenant(2, () => slow.at(inHours(0.1), {}))
  // The first look starts the work; the next two skip it because its id is in `underWay`.
  for (const hours of [1, 2, 3]) moveClock(hours * HOUR)
  expect(done).toEqual(['slow'])
  finish()
  // Lets the callbacks of the resolved promise run. They take the id out of `underWay`, so the
  // look at four hours shows that the job itself is gone.
  await new Promise(setImmediate)
  moveClock(4 * HOUR)
  expect(done).toEqual(['slow'])
})

it('knows its own address when it does what came due without it', async () => {
  asTenant(2, () => links.at(inHours(-1), {}))
  await server.restart({ port: 0 })
  expect(done).toContain(server.url)
})

it('does daily work once for each company, also when days were missed or it fails for another one', () => {
  const complaint = vi.spyOn(console, 'error').mockReturnValue()
  const toEight = Date.parse(momentOf(dayIn(1), '08:00')) - now()
  isBroken = true
  const count = () => doneDaily.filter(text => text === 'resumen 2').length
  moveClock(toEight - 60_000)
  // Today's summary may have been done on the way, depending on the hour at which the test runs,
  // so only the difference counts.
  const before = count()
  moveClock(toEight + 60_000)
  moveClock(toEight + 120_000)
  expect(count() - before).toBe(1)
  // Three more mornings have passed, but the next job is planned only after the last one is done.
  // One is overdue, and the count grows by 1, not 3.
  moveClock(toEight + 72 * HOUR)
  expect(count() - before).toBe(2)
  expect(doneDaily).toContain('resumen 1')
  expect(doneDaily).toContain('avería 2')
  isBroken = false
  complaint.mockRestore()
})

it('stands in for a service that answers after a while, and refuses by its rules or by order', async () => {
  asTenant(2, () => {
    taxOffice.send({ rut: '0' })
    taxOffice.send({ rut: '123' })
  })
  // Not awaited yet, because the answer comes only when the clock has passed the 60 seconds.
  const asked = taxOffice.ask({ rut: '12' })
  expect(done).toEqual([])
  moveClock(61_000)
  expect(await asked).toEqual({ folio: 2 })
  expect(done).toEqual(['0 {"refusal":"El RUT no existe."}', '123 {"answer":{"folio":3}}'])

  await server.control('refusal', { service: 'sii', text: 'Fuera de servicio.' })
  const refused = taxOffice.ask({ rut: '12' })
  // Asked at 61 s, this is due at 121 s. The rules let '12' through, so the refusal can only come
  // from the order.
  moveClock(200_000)
  await expect(refused).rejects.toThrow('Fuera de servicio.')
})

it('tells of written records, but a listener not of its own writing', () => {
  const tickets = collection<{ id: number; estado: string; aviso?: boolean }>('prueba_avisos')
  const heard: string[] = []
  tickets.whenSaved(({ action, record, before }) => {
    heard.push(`${currentTenant()} ${action} ${before?.estado} → ${record.estado}`)
    // Were this update heard too, `heard` would hold further 'updated' lines.
    if (action !== 'removed') tickets.update(record.id, { aviso: true })
  })
  const { id } = tickets.of(2).create({ estado: 'nuevo' })
  tickets.of(2).update(id, { estado: 'cerrado' })
  tickets.of(2).remove(id)
  quietly(() => tickets.of(2).create({ estado: 'demo' }))
  expect(heard).toEqual([
    '2 created undefined → nuevo',
    '2 updated nuevo → cerrado',
    '2 removed undefined → cerrado',
  ])
})

it('knows the calendar and the clock of Chile, around midnight and the change of the hour too', () => {
  // In Chile it is still 23:30 on 7 March, three hours behind UTC.
  moveClock(Date.parse('2025-03-08T02:30:00Z') - Date.now())
  expect([today(), dayIn(1), dayIn(-7), dayIn(1, '2024-02-28')]).toEqual([
    '2025-03-07',
    '2025-03-08',
    '2025-02-28',
    '2024-02-29',
  ])
  expect([
    dayOf('2025-03-08T02:30:00.000Z'),
    dayOf('2025-03-08'),
    dayOf('2025-03-08 23:59'),
    dayOf(null),
  ]).toEqual(['2025-03-07', '2025-03-08', '2025-03-08', ''])
  // Summer and winter time, then both changes: 22:30 comes shortly before the hour that is
  // repeated in April, 01:30 just after the one that is skipped in September.
  for (const time of [
    '2025-01-15T14:30:00',
    '2025-04-05T22:30:00',
    '2025-09-07T01:30:00',
    '2025-07-01T00:00:00',
  ]) {
    const [day, hour] = time.split('T') as [string, string]
    expect(localTime(momentOf(day, hour))).toBe(time)
  }
})
