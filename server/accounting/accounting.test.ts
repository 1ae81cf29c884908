// @vitest-environment node
import { expect, it } from 'vitest'
import { dayIn, today } from '../core/days'
import { startTestServer } from '../core/testing'
import { monthEarlier } from './reports'

/**
 * The tests below share this one server, so what one of them saves (a locked period, a changed
 * mapping, an imported account) is still there for those after it.
 */
const server = await startTestServer()
const contador = await server.signIn('contador')

it.each([
  '/contabilidad/plan-cuentas',
  '/contabilidad/plan-cuentas/4',
  '/contabilidad/configuracion/mapeo-cuentas',
  '/contabilidad/diarios',
  '/contabilidad/diarios/1',
  '/contabilidad/asientos?estado=publicado&diario_id=1',
  '/contabilidad/asientos/2',
  '/contabilidad/periodos?estado=abierto',
  '/contabilidad/reportes',
  '/contabilidad/reportes/libro-mayor?cuenta_id=5',
  '/contabilidad/reportes/indicadores',
])('opens %s', async path => {
  // Looks only at which page is chosen, not at the data on it.
  expect((await contador.visit(path)).component).toMatch(/^accounting\//)
})

it('makes, publishes and annuls an entry, which the income statement follows', async () => {
  // Asks the server again at each call. The test compares differences, since the data it starts
  // from already has a result of its own.
  const net = async () =>
    (await contador.visit('/contabilidad/reportes/estado-resultados')).props.totales.utilidad_neta
  const before = await net()
  const { props } = await contador.visit('/contabilidad/asientos/create')
  const id = (code: string) => props.cuentas.find(({ codigo }: { codigo: string }) => codigo === code).id
  // Both sides carry 1500.5, so the entry balances. The credit goes to an income account, and so
  // net profit must rise by just that amount once the entry is published.
  const made = await contador.send('POST', '/contabilidad/asientos', {
    diario_id: 5,
    fecha: today(),
    descripcion: 'Intereses',
    lineas: [
      { cuenta_id: id('1.1.01.002'), debe: 1500.5, haber: 0 },
      { cuenta_id: id('4.2.01.001'), debe: 0, haber: 1500.5 },
    ],
  })
  const entry = made.props.asiento
  expect(entry).toMatchObject({ estado: 'borrador', total_debe: 1500.5 })
  // Somebody has changed it since it was read.
  const late = await contador.json('POST', `/contabilidad/asientos/${entry.id}/publicar`, {
    visto: '2026-01-01T10:00:00.000Z',
  })
  // The refused request must leave the entry a draft: the next one publishes the same entry, this
  // time with the `updated_at` that was really read.
  expect(late.data.message).toContain('cambió')
  await contador.send('POST', `/contabilidad/asientos/${entry.id}/publicar`, { visto: entry.updated_at })
  // Compared to within half a cent, because sums of floating point numbers needn't come out exact.
  expect(await net()).toBeCloseTo(before + 1500.5, 2)
  await contador.send('POST', `/contabilidad/asientos/${entry.id}/anular`, { motivo: 'Prueba' })
  expect(await net()).toBeCloseTo(before, 2)
})

// Each row gives the name of the case, the request, the change that must be refused and the field
// that must carry the error. The ids are those of the test data, so these cases depend on its
// chart: account 3 has to lie below account 2, for instance.
it.each([
  ['an account within itself', 'PUT', '/contabilidad/plan-cuentas/2', { padre_id: 3 }, 'padre_id'],
  [
    'to close an account to postings that has some',
    'PUT',
    '/contabilidad/plan-cuentas/5',
    { permite_movimientos: false },
    'permite_movimientos',
  ],
  [
    'another kind for an account that the system uses',
    'PUT',
    '/contabilidad/plan-cuentas/5',
    { tipo: 'gasto' },
    'tipo',
  ],
  [
    'another kind for an account that closed periods count',
    'PUT',
    '/contabilidad/plan-cuentas/68',
    { tipo: 'activo' },
    'tipo',
  ],
  [
    'another heading for an account that closed periods count',
    'PUT',
    '/contabilidad/plan-cuentas/68',
    { padre_id: 1 },
    'padre_id',
  ],
  [
    'another heading for the account where closed periods show their results',
    'PUT',
    '/contabilidad/plan-cuentas/47',
    { padre_id: 41 },
    'padre_id',
  ],
  [
    'postings on a heading that closed periods add up',
    'PUT',
    '/contabilidad/plan-cuentas/1',
    { permite_movimientos: true },
    'permite_movimientos',
  ],
  [
    'to make a heading of an account that the system books to',
    'PUT',
    '/contabilidad/plan-cuentas/46',
    { permite_movimientos: false },
    'permite_movimientos',
  ],
  [
    'a period over days of another',
    'POST',
    '/contabilidad/periodos',
    { nombre: 'Otro', anio: 2026, fecha_inicio: today(), fecha_fin: today() },
    'fecha_inicio',
  ],
  [
    'a period that a slip in its year makes endless',
    'POST',
    '/contabilidad/periodos',
    { nombre: 'Enero', anio: 2040, fecha_inicio: '2040-01-01', fecha_fin: '2041-01-31' },
    'fecha_fin',
  ],
  [
    'a period of another year than its own',
    'POST',
    '/contabilidad/periodos',
    { nombre: 'Enero', anio: 2040, fecha_inicio: '2004-01-01', fecha_fin: '2004-01-31' },
    'fecha_inicio',
  ],
] as const)('refuses %s', async (_, method, path, change, field) => {
  // A PUT sends the account as it stands with the change laid over it, so that a refusal comes
  // from the change and not from a field left out. A POST needs no such start, as its row already
  // holds the whole period.
  const { props } = method === 'PUT' ? await contador.visit(path) : { props: { cuenta: {} } }
  const reply = await contador.json(method, path, { ...props.cuenta, ...change })
  expect(reply).toMatchObject({ status: 422, data: { errors: { [field]: expect.anything() } } })
})

it('locks periods in their order, and opens none before a locked one', async () => {
  // Counts on the list giving the later period first: `all[1]` is the one that must be closed
  // before `all[0]` can be locked.
  const { data: all } = (await contador.visit('/contabilidad/periodos?estado=cerrado')).props.periodos
  const { id, nombre } = all[0]
  // Gives the message of the reply, or empty text where there is none, so that a step that went
  // through can be checked with `not.toContain`.
  const step = async (period: number, name: string) =>
    (await contador.json('POST', `/contabilidad/periodos/${period}/${name}`)).data.message ?? ''
  // Nothing is locked yet, so this reopens the earlier period. That open period is what stops the
  // lock in the next step; once it is closed again the lock goes through, and then reopening is
  // refused.
  expect(await step(all[1].id, 'reabrir')).not.toContain('bloqueado')
  expect(await step(id, 'bloquear')).toContain(`Cierra antes ${all[1].nombre}`)
  await step(all[1].id, 'cerrar')
  await step(id, 'bloquear')
  expect(await step(all[1].id, 'reabrir')).toContain(`${nombre}, que está bloqueado`)
})

it('ends an account’s ledger with the balance of its page, also over a New Year', async () => {
  const { cuentas } = (await contador.visit('/contabilidad/plan-cuentas')).props
  // Headings are left out, and so are accounts whose codes begin with anything but 1, 4, 5 or 6.
  const books = cuentas.filter(
    (one: { permite_movimientos: boolean; codigo: string }) =>
      one.permite_movimientos && /^[1456]/.test(one.codigo),
  )
  for (const { id, codigo } of books) {
    const { saldo } = (await contador.visit(`/contabilidad/plan-cuentas/${id}`)).props.cuenta
    // 370 days are more than any year has, so a New Year lies within them on whatever day the test
    // runs.
    const days = `fecha_desde=${dayIn(-370)}&fecha_hasta=${today()}`
    const ledger = `/contabilidad/reportes/libro-mayor?cuenta_id=${id}&${days}`
    const { movimientos } = (await contador.visit(ledger)).props
    // The first request only tells how many pages there are; the closing balance is read from the
    // last one.
    const last = await contador.visit(`${ledger}&page=${movimientos.last_page}`)
    // The code stands on both sides so that a failure shows which account it was.
    expect([codigo, last.props.saldo_final]).toEqual([codigo, saldo])
  }
})

it('keeps a journal’s numbers free of those that entries have', async () => {
  const { props } = await contador.visit('/contabilidad/diarios/1/edit')
  const { siguiente_numero } = props.diario
  // Number 1 is already taken by an entry, so the save has to end with the next free number, the
  // one that was there before.
  await contador.send('PUT', '/contabilidad/diarios/1', { ...props.diario, siguiente_numero: 1 })
  expect((await contador.visit('/contabilidad/diarios/1/edit')).props.diario.siguiente_numero).toBe(
    siguiente_numero,
  )

  // Meanwhile others have moved it on: whoever left it alone has typed no number that is taken.
  const old = { ...props.diario, siguiente_numero: 2, descripcion: 'Todo lo vendido' }
  const untouched = { 'X-Untouched-Fields': 'siguiente_numero' }
  // The header names the field as untouched. The outdated 2 sent along must therefore neither make
  // the save fail nor replace the number.
  const saved = await contador.send('PUT', '/contabilidad/diarios/1', old, untouched)
  expect(saved.props.flash.success).toBe('Diario actualizado exitosamente.')
  expect(saved.props.diario.siguiente_numero).toBe(siguiente_numero)
})

it('maps roles to accounts that entries can be made to, and one stale account blocks no other', async () => {
  const { props } = await contador.visit('/contabilidad/configuracion/mapeo-cuentas')
  // Sends the whole mapping as it was read, with the changes laid over it, so roles that nobody
  // touched travel along too.
  const save = (changes: object) =>
    contador.json('PUT', '/contabilidad/configuracion/mapeo-cuentas', { ...props.mapeo, ...changes })
  // "Activos" is a heading: what is booked there would stand in no total.
  expect(await save({ caja_general: 1 })).toMatchObject({
    status: 422,
    data: { errors: { caja_general: expect.anything() } },
  })
  // Closed balance sheets show their results there.
  expect((await save({ resultado_ejercicio: null })).data.errors).toHaveProperty('resultado_ejercicio')
  const gasto = props.cuentas.find(({ codigo }: { codigo: string }) => codigo === '6.1.01.005')
  expect((await save({ depreciacion: gasto.id })).status).toBeLessThan(400)
})

it('imports a whole chart or nothing of it', async () => {
  // The heading is row 1 of the file, so the first account stands in row 2.
  const send = async (lines: string[]) => {
    const body = new FormData()
    body.append('archivo', new File([['Código;Nombre;Tipo;Cuenta padre', ...lines].join('\n')], 'plan.csv'))
    return (await contador.json('POST', '/contabilidad/plan-cuentas/importar', body)).data
  }
  // Row 2 is fine by itself, yet nothing may be created, because row 3 names a kind that doesn't
  // exist.
  const broken = await send(['7;Cuentas de Orden;activo;', '7.1;Garantías;cosa;7'])
  expect(broken).toMatchObject({
    creadas: 0,
    rechazadas: [{ row: 3, reason: expect.stringContaining('cosa') }],
  })
  // The account comes before its parent here, and both must be created. It also shows that the
  // broken file left nothing behind: a 7 already in the chart would be rejected as a duplicate.
  expect(await send(['7.1;Garantías;activo;7', '7;Cuentas de Orden;activo;'])).toMatchObject({ creadas: 2 })
  const { props } = await contador.visit('/contabilidad/plan-cuentas?search=garantías')
  // The file gives no level: 7 gets level 1, and 7.1 one more than its parent.
  expect(props.cuentas).toMatchObject([{ codigo: '7.1', nivel: 2 }])
})

it('lets nobody in without the right', async () => {
  const agent = await server.signIn('agente')
  for (const path of ['plan-cuentas', 'asientos/exportar', 'reportes/balance-general', 'periodos/1'])
    expect((await agent.json('GET', `/contabilidad/${path}`)).status).toBe(403)
})

// The earlier month may be shorter, so 30 March goes back to 28 February. The last day of a month
// goes to the last day of the one before: 28 February gives 31 January, not the 28th.
it.each([
  ['2027-01-02', '2026-12-02'],
  ['2027-03-30', '2027-02-28'],
  ['2027-02-28', '2027-01-31'],
])('sets the month up to %s beside the one before up to %s', (day, earlier) => {
  expect(monthEarlier(day)).toBe(earlier)
})
