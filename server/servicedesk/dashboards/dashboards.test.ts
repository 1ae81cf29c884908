/*
 * Exercises the dashboards through a test server, the way a browser would: sign in, change
 * something, ask for the figures again. Most tests read the figures first and compare differences,
 * so they don't depend on how much demo data there is. They cover visits, prices, calls and
 * WhatsApp messages, and the refusal of wrong periods and of changes that collide with a
 * colleague's. All tests share one server, whose state is reset before each of them.
 */
import { beforeEach, expect, it } from 'vitest'
import { calls } from '../../callcentre/records'
import { nowIso } from '../../core/clock'
import { dayIn, momentOf } from '../../core/days'
import { startTestServer, type TestClient } from '../../core/testing'
import { readWorkbook } from '../../core/workbooks'
import { inboxConversations, inboxMessages } from '../../messaging/officialInbox/records'
import { incidents } from '../incidents/records'
import { merchantContacts } from '../merchants/records'

const server = await startTestServer()
beforeEach(() => server.control('reset', {}))

/**
 * Gives the body of the reply, which has `success` beside its own `data`. That is why the tests
 * below read `.data` once more to reach the figures, and why a refused period can be compared as a
 * whole.
 */
const ask = async (client: TestClient, family: string, query: string) =>
  (await client.json('GET', `/qpl/${family}/metricas?${query}`)).data

it('a visit that a provider ends moves the money and the field figures of its month', async () => {
  const desk = await server.signIn('coordinador')
  const figures = async () => {
    // Both dashboards are asked for the same month, so one visit must show up in each of them.
    const money = (await ask(desk, 'dashboard-financiero', 'tab=resumen&filtro=mes')).data
    const field = (await ask(desk, 'dashboard-terreno', 'tab=resumen&filtro=mes')).data
    return { money, field }
  }
  // Read before the provider acts: the assertions are about the change, not about totals.
  const before = await figures()
  const provider = await server.signIn('proveedor')
  const end = { exitoso: '1', numero_serie: 'QX20004', observaciones: '' }
  await provider.send('POST', '/qpl/proveedor/tickets/20004/confirmar-retiro', end)
  const after = await figures()
  expect(after.money.exitosos).toBe(before.money.exitosos + 1)
  expect(after.field.exitosos).toBe(before.field.exitosos + 1)
  // The amount isn't fixed here, since it depends on the zone and its price; that it grows is
  // enough.
  expect(after.money.facturacion_total).toBeGreaterThan(before.money.facturacion_total)
})

it('follows the desk when it corrects how an incident ended, or opens it again', async () => {
  const desk = await server.signIn('coordinador')
  const administrator = await server.signIn('admin')
  const figures = async () => {
    // Incident 10000 is the newest of the demo's visits. These are placed from yesterday backwards
    // and skip Sundays, so it ended yesterday or the day before, and the range has to reach two
    // days back.
    const period = `filtro=rango&fecha_inicio=${dayIn(-2)}&fecha_fin=${dayIn(0)}`
    const { exitosos, sin_exito } = (await ask(desk, 'dashboard-terreno', `tab=resumen&${period}`)).data
    const { facturacion_total } = (await ask(desk, 'dashboard-financiero', `tab=resumen&${period}`)).data
    return { exitosos, sin_exito, facturacion_total }
  }
  const before = await figures()
  const at = '/qpl/incidentes/10000'
  await administrator.visit(at)
  await administrator.send('POST', `${at}/cambiar-estado`, { estado: 'sin_exito' })
  const corrected = await figures()
  // The demo gives this incident a success, so the correction takes one from the successes and
  // adds one to the failures.
  expect(corrected).toMatchObject({ exitosos: before.exitosos - 1, sin_exito: before.sin_exito + 1 })
  expect(corrected.facturacion_total).toBeLessThan(before.facturacion_total)
  await administrator.send('POST', `${at}/reabrir`, { motivo_reapertura: 'x', nuevo_estado: 'en_proceso' })
  // Opened again, the incident is neither. The failures return to their first number, while the
  // successes and the billing stay as the correction left them.
  expect(await figures()).toEqual({ ...corrected, sin_exito: before.sin_exito })
})

it('reports closed months by the prices of their days, whatever changes afterwards', async () => {
  const desk = await server.signIn('coordinador')
  // Ends yesterday, because prices set during the test apply from today on.
  const earlier = `filtro=rango&fecha_inicio=${dayIn(-60)}&fecha_fin=${dayIn(-1)}`
  const figures = async () => [
    (await ask(desk, 'dashboard-financiero', `tab=gastos&${earlier}`)).data,
    (await ask(desk, 'dashboard-financiero', `tab=facturacion&${earlier}`)).data,
  ]
  const before = await figures()
  // Without any billing, the comparison further down would hold for two zeros and prove nothing.
  expect(before[1].facturacion_total).toBeGreaterThan(0)
  // Far above the demo's prices, the highest of which stay below 3 UF, so a past visit priced anew
  // would change the totals clearly.
  const dear = { precio_cliente_uf: 9, pago_tecnico: 90_000 }
  const precios = { cercana: dear, lejana: dear, extrema: dear }
  // Two regions get the new prices, and the parameters change too, so every input to past figures
  // that the desk can set here has moved.
  for (const id_region of [13, 5])
    await desk.json('POST', '/qpl/precios-zona/precios', { id_region, precios })
  await desk.json('POST', '/qpl/dashboard-financiero/update-config', {
    valor_uf_clp: 41_200,
    impuesto_boleta_pct: 20,
    valor_km_rendicion: 200,
    valor_visita_fallback: 9000,
  })
  // The whole replies are compared, not just their totals, so a shift between days or rows would
  // fail too.
  expect(await figures()).toEqual(before)
  const now = (await desk.json('GET', '/qpl/precios-zona')).data
  // The new prices are in force at once, although the past keeps its own.
  expect(now).toMatchObject({ valor_uf_clp: 41_200, precios: { 13: { zonas: { lejana: dear } } } })
  const provider = await server.signIn('proveedor')
  const today = async () =>
    (await ask(desk, 'dashboard-financiero', `tab=resumen&filtro=mes`)).data.facturacion_total
  // The other half of the rule: a visit that ends today still adds to the billing of the month.
  const sold = await today()
  await provider.send('POST', '/qpl/proveedor/tickets/20004/confirmar-retiro', {
    exitoso: '1',
    numero_serie: 'QX20004',
  })
  expect(await today()).toBeGreaterThan(sold)
})

it('keeps its parameters and prices, and makes the figures of them', async () => {
  const desk = await server.signIn('coordinador')
  const config = {
    valor_uf_clp: 40_000,
    impuesto_boleta_pct: 10,
    valor_km_rendicion: 200,
    valor_visita_fallback: 0,
  }
  const at = '/qpl/dashboard-financiero/update-config'
  // A value of 6 is refused, and the next line shows that the same parameters pass with 40 000.
  expect((await desk.json('POST', at, { ...config, valor_uf_clp: 6 })).status).toBe(422)
  expect((await desk.json('POST', at, config)).data).toEqual({ success: true, config })
  // The company has one UF, for its salaries too.
  const pay = await (await server.signIn('admin')).json('POST', '/rrhh/colaboradores/3/liquidacion', {})
  expect(pay.data.indicadores.uf).toBe(40_000)
  const zone = { precio_cliente_uf: 1.5, pago_tecnico: 9000 }
  const { precios } = (
    await desk.json('POST', '/qpl/precios-zona/precios', {
      id_region: 13,
      precios: { cercana: zone, lejana: zone, extrema: zone },
    })
  ).data
  // The reply adds the price in pesos, worked out from the parameter saved above: 1.5 × 40 000 =
  // 60 000.
  expect(precios[13].zonas.lejana).toEqual({ ...zone, precio_cliente: 60_000 })

  // An older window changes one figure, and takes back none of the others.
  const older = { ...config, valor_uf_clp: 30_000, valor_km_rendicion: 250 }
  // Names the fields that the sender didn't touch. Their values are sent all the same, but must
  // not be stored: the UF stays at 40 000 although 30 000 arrives, and just the kilometre's value
  // becomes 250.
  const left = { 'X-Untouched-Fields': 'valor_uf_clp,impuesto_boleta_pct,valor_visita_fallback' }
  expect((await desk.json('POST', at, older, left)).data.config).toEqual({
    ...config,
    valor_km_rendicion: 250,
  })
  // Puts the kilometre's value back to 200, which the last line of this test expects.
  await desk.json('POST', at, config)
  const cheap = { precio_cliente_uf: 0, pago_tecnico: 8000 }
  // The header can name one field or a whole zone. In `cercana` the price stays at 1.5 while the
  // pay becomes 8000; `lejana` keeps both of its values.
  const later = await desk.json(
    'POST',
    '/qpl/precios-zona/precios',
    { id_region: 13, precios: { cercana: cheap, lejana: cheap, extrema: cheap } },
    { 'X-Untouched-Fields': 'precios.cercana.precio_cliente_uf,precios.lejana,precios.extrema' },
  )
  expect(later.data.precios[13].zonas).toMatchObject({
    cercana: { precio_cliente_uf: 1.5, pago_tecnico: 8000 },
    lejana: zone,
  })
  // A technician may not read the prices, but does get the value of a kilometre on the dashboard.
  const agent = await server.signIn('tecnico')
  expect((await agent.json('GET', '/qpl/precios-zona')).status).toBe(403)
  expect((await agent.visit('/dashboard')).props.valorKilometro).toBe(200)
})

// Each query fails in its own way: a month where a week is due, a week that 2025 doesn't have (it
// ends with week 52), a range without its ends, dates of the right shape that don't exist, and a
// thirteenth month.
it.each([
  ['filtro=semana&fecha=2025-03', 'Elige una semana'],
  ['filtro=semana&fecha=2025-W53', 'Elige una semana'],
  ['filtro=rango&fecha=2025-03', 'Elige el comienzo y el fin del rango'],
  ['filtro=rango&fecha_inicio=2025-99-99&fecha_fin=2025-99-99', 'Elige el comienzo y el fin del rango'],
  ['filtro=mes&fecha=2025-13', 'Elige un mes'],
])('says what is wrong with %s', async (query, error) => {
  const desk = await server.signIn('coordinador')
  // The whole body is compared, so no figures may come along with the error.
  expect(await ask(desk, 'dashboard-terreno', `tab=resumen&${query}`)).toEqual({ success: false, error })
})

it('counts the calls that the call centre keeps, and those that the desk notes on an incident', async () => {
  const desk = await server.signIn('coordinador')
  const counted = async () => {
    const { data } = await ask(desk, 'dashboard-llamadas', 'tab=incidentes&filtro=mes')
    const noted = data.tipos_match.find(({ tipo_match }: { tipo_match: string }) => tipo_match === 'manual')
    // In this order: all calls of the month, those linked to an incident, and those linked through
    // a note.
    return [data.total_llamadas_periodo, data.llamadas_vinculadas, noted.total]
  }
  const [total, linked, noted] = await counted()
  // The call can be linked only if its number belongs to a merchant that has an incident, so such
  // a contact is looked for.
  const isReached = ({ telefono, codigo_comercio }: { telefono?: string | null; codigo_comercio: string }) =>
    Boolean(telefono) && incidents.of(2).count({ codigo_comercio }) > 0
  const { telefono, codigo_comercio } = merchantContacts.of(2).first(isReached)!
  // An existing call serves as the pattern, without its id, so that the new one has all the other
  // fields.
  const { id: _, ...call } = calls.of(2).all()[0]!
  // The short source makes it an outgoing call, and the present moment puts it within the hour in
  // which a note can claim it.
  calls.of(2).create({ ...call, src: '205', dst: telefono ?? null, calldate: nowIso(), uniqueid: 'new' })
  expect(await counted()).toEqual([total + 1, linked + 1, noted])

  // An incident of the same merchant, so that the number dialled is among the telephones the note
  // is matched against.
  const { id } = incidents.of(2).first({ codigo_comercio })!
  const note = () => desk.send('POST', `/qpl/incidentes/${id}/llamadas`, { resultado_llamada: 'contestada' })
  await note()
  // It is the call that the call centre knows. The next one was made elsewhere.
  expect(await counted()).toEqual([total + 1, linked + 1, noted + 1])
  // The recorded call is taken by now, so this second note adds a call of its own and all three
  // counts go up.
  await note()
  expect(await counted()).toEqual([total + 2, linked + 2, noted + 2])
})

it('tells the same calls and messages twice, and its sums agree', async () => {
  const desk = await server.signIn('coordinador')
  // Weeks follow ISO 8601 and start on Monday: week 50 of 2026 runs from 7 to 13 December.
  const week = await ask(desk, 'dashboard-llamadas', 'tab=resumen&filtro=semana&fecha=2026-W50')
  expect(week.periodo).toMatchObject({ first: '2026-12-07', last: '2026-12-13' })
  const period = `filtro=rango&fecha_inicio=${dayIn(-9)}&fecha_fin=${dayIn(-3)}`
  const calls = await ask(desk, 'dashboard-llamadas', `tab=resumen&${period}`)
  // Asking twice must give equal replies, which would fail if making the figures altered the
  // records they come from.
  expect(await ask(desk, 'dashboard-llamadas', `tab=resumen&${period}`)).toEqual(calls)
  const sum = (rows: { total: number }[]) => rows.reduce((all, { total }) => all + total, 0)
  // Each call has one day and one hour, so both breakdowns must add up to the total.
  expect(sum(calls.data.diario)).toBe(calls.data.total_llamadas)
  expect(sum(calls.data.por_hora)).toBe(calls.data.total_llamadas)
  const files = new Map<string, ArrayBuffer>()
  // Every dashboard has to produce its workbook; the content is checked for the calls alone.
  for (const family of ['financiero', 'terreno', 'llamadas', 'whatsapp']) {
    const reply = await desk.request('GET', `/qpl/dashboard-${family}/exportar?${period}`)
    expect(reply.status).toBe(200)
    files.set(family, await reply.arrayBuffer())
  }
  const { rows } = await readWorkbook(new File([files.get('llamadas')!], 'llamadas.xlsx'), { fromLine: 1 })
  const told = rows.map(({ cells }) => [cells.A, cells.B])
  // The sheet has a label in column A and its figure in column B, and must agree with what the tab
  // shows.
  expect(told).toContainEqual(['Total llamadas', calls.data.total_llamadas])
  // The daily table is in the same sheet, with the day in column A.
  expect(told).toContainEqual([calls.data.diario[0].fecha, calls.data.diario[0].total])
})

it('counts whom the desk wrote to on WhatsApp, and who answered', async () => {
  const [desk, agent] = [await server.signIn('coordinador'), await server.signIn('agente')]
  const reach = async () => {
    // Today alone, since everything this test writes is dated now.
    const period = `filtro=rango&fecha_inicio=${dayIn(0)}&fecha_fin=${dayIn(0)}`
    const { embudo } = (await ask(desk, 'dashboard-whatsapp', `tab=contactabilidad&${period}`)).data
    const { kpis } = (await ask(desk, 'dashboard-whatsapp', `tab=resumen&${period}`)).data
    return [kpis.mensajes_enviados, embudo.contactados, embudo.respondieron]
  }
  const write = () =>
    server.webhook('/whatsapp/webhook', { empresa_id: 2, telefono: '56977000001', mensaje: 'Hola' })
  const before = await reach()
  // Differences from the first reading, in the order sent, contacted, answered.
  const changes = async () => (await reach()).map((figure, place) => figure - before[place])
  const { data } = await write()
  // Somebody who writes first hasn't answered anything, so none of the figures moves.
  expect(await changes()).toEqual([0, 0, 0])
  await agent.json('POST', '/whatsapp/chat-oficial/enviar-mensaje', {
    conversacion_id: data.conversacion_id,
    mensaje: '¿En qué le ayudo?',
  })
  // The desk's message counts as sent and its receiver as contacted. The earlier message isn't
  // taken for a reply, because it came before.
  expect(await changes()).toEqual([1, 1, 0])
  await write()
  // The same words count as an answer now that the desk has written.
  expect(await changes()).toEqual([1, 1, 1])
})

it('counts a reply for each day on which the desk had asked for it', async () => {
  const desk = await server.signIn('coordinador')
  // Both lie in the past and next to each other, so the reply on the second day can count for the
  // first as well.
  const days = [dayIn(-2), dayIn(-1)] as const
  const answered = async () => {
    const period = `filtro=rango&fecha_inicio=${days[0]}&fecha_fin=${days[1]}`
    const { por_dia } = (await ask(desk, 'dashboard-whatsapp', `tab=contactabilidad&${period}`)).data
    return por_dia.map(({ respondieron }: { respondieron: number }) => respondieron)
  }
  const before = await answered()
  // Written straight into the records, since the messages need dates in the past. The casts allow
  // records with just the fields that matter here.
  const talk = inboxConversations.of(2).create({ telefono: '56977000002' } as never)
  const say = (direccion: 'entrante' | 'saliente', day: string, time: string) =>
    inboxMessages.of(2).create({
      ...{ conversacion_id: talk.id, tipo: 'text', mensaje: 'Hola', direccion },
      created_at: momentOf(day, time),
    } as never)
  // Two questions, one on each day, and a single reply an hour after the second.
  say('saliente', days[0], '10:00')
  say('saliente', days[1], '10:00')
  say('entrante', days[1], '11:00')
  // That one reply raises both days by one.
  expect(await answered()).toEqual(before.map((count: number) => count + 1))
})

it('tells whoever changes a price or a parameter what a colleague has made of it since', async () => {
  const [desk, administrator] = [await server.signIn('coordinador'), await server.signIn('admin')]
  const at = '/qpl/precios-zona/precios'
  const zone = { precio_cliente_uf: 1.5, pago_tecnico: 9000 }
  const precios = { cercana: zone, lejana: zone, extrema: zone }
  const table = async () => (await desk.json('GET', '/qpl/precios-zona')).data.precios
  // The first prices of a region, those of another day, and those that were set today already.
  for (const [id_region, offset] of [
    [16, 0],
    [16, 86_400_000],
    [16, 86_500_000],
  ] as const) {
    // Moves the server's clock: first not at all, then by a day, then by 100 seconds more.
    await server.control('clock', { offset })
    // The time at which the desk's copy of the prices was made, read before the administrator
    // saves. A region without prices gets the earliest date instead.
    const read = { 'X-Page-Made-At': (await table())[id_region]?.updated_at ?? '1970-01-01T00:00:00.000Z' }
    // Depends on the offset, so the administrator sets another value in each round: 10 000, 96 400
    // and 96 500.
    const pago_tecnico = 10_000 + offset / 1000
    const theirs = { id_region, precios: { ...precios, cercana: { ...zone, pago_tecnico } } }
    expect((await administrator.json('POST', at, theirs)).status).toBe(200)
    const mine = { id_region, precios: { ...precios, cercana: { ...zone, pago_tecnico: 7000 } } }
    // The desk's copy is older than the administrator's change, and both changed the same field,
    // so it's refused.
    const { status, data } = await desk.json('POST', at, mine, read)
    expect(status).toBe(422)
    expect(Object.keys(data.errors)).toEqual(['precios.cercana.pago_tecnico', 'cambios_ajenos'])
    // With the time of the newest prices, the very same change is accepted: what counts is having
    // seen the colleague's value.
    const seen = { 'X-Page-Made-At': (await table())[id_region].updated_at }
    expect((await desk.json('POST', at, mine, seen)).status).toBe(200)
  }

  // The page itself tells when it was made, and its parameters serve as the base for both changes.
  const { config, madeAt } = (await desk.visit('/qpl/dashboard-financiero')).props
  const change = (client: TestClient, changes: object, headers = {}) =>
    client.json('POST', '/qpl/dashboard-financiero/update-config', { ...config, ...changes }, headers)
  // 100 seconds on from the last round, so the administrator's change is later than the desk's
  // page.
  await server.control('clock', { offset: 86_600_000 })
  await change(administrator, { valor_uf_clp: 40_100, valor_km_rendicion: 210 })
  const late = await change(
    desk,
    { valor_uf_clp: 40_200, valor_km_rendicion: 220 },
    { 'X-Page-Made-At': madeAt },
  )
  // Both fields collide, and each is named in the errors. The comparison of arrays fixes the order
  // of the keys too.
  expect(Object.keys(late.data.errors)).toEqual(['valor_uf_clp', 'cambios_ajenos', 'valor_km_rendicion'])
})
