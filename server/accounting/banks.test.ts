// @vitest-environment node
import { expect, it } from 'vitest'
import { dayIn, today } from '../core/days'
import { startTestServer } from '../core/testing'

/**
 * One server serves the whole file and the tests run in order, so what one test changes is there
 * for the next.
 */
const server = await startTestServer()
const contador = await server.signIn('contador')
/**
 * Gives only the body of the reply, so a refusal shows up in its status or errors and not as a
 * thrown error.
 */
const post = async (path: string, body: object, headers = {}) =>
  (await contador.json('POST', `/contabilidad/${path}`, body, headers)).data

async function keyAt(provider: string) {
  let reply = await post('bancos/login', { provider, username: 'ana', password: 'banco-demo' })
  // The answers stand in the order in which austral asks. The capital in "Velora" also checks that
  // case is ignored.
  for (const value of ['123456', 'Velora']) {
    // pampa asks nothing, so its login leaves the loop here on the first round.
    if (reply.status !== 'interaction_required') break
    reply = await post('bancos/mfa', { session_key: reply.session_key, field: reply.field, value })
  }
  return reply.session_key as string
}

it('links an account, brings its movements once, and books one that the statements then show', async () => {
  const session_key = await keyAt('pampa')
  const { accounts } = await post('bancos/cuentas', { session_key })
  const linked = await contador.send('POST', '/contabilidad/bancos', {
    proveedor_codigo: 'pampa',
    proveedor_nombre: 'Banco Pampa',
    pais: 'Chile',
    numero_cuenta_enmascarado: `****${accounts[0].number.slice(-4)}`,
    tipo_cuenta: accounts[0].type,
    moneda: 'CLP',
    saldo_actual: accounts[0].balance,
  })
  const { id } = linked.props.conexion
  // The same account with a different number, so it counts as a new connection and isn't refused
  // as linked already. The full number goes in and only its end may come back.
  const bare = await contador.send('POST', '/contabilidad/bancos', {
    ...linked.props.conexion,
    numero_cuenta_enmascarado: '87654321',
  })
  expect(bare.props.conexion.numero_cuenta_enmascarado).toBe('****4321')
  // Eleven days, each with at least one charge, so the first call has something to bring.
  const days = { session_key, date_start: dayIn(-10), date_end: today() }
  expect(await post(`bancos/${id}/sincronizar`, days)).toMatchObject({ status: 'success' })
  // A shorter range inside the first: each of its lines is stored already and has to be
  // recognised.
  expect(await post(`bancos/${id}/sincronizar`, { ...days, date_start: dayIn(-5) })).toMatchObject({
    message: 'Llegaron 0 movimientos nuevos.',
  })

  const { props } = await contador.visit(`/contabilidad/bancos/conciliacion?conexion_id=${id}`)
  // The report below starts twenty days back, so a charge from the last five days is sure to fall
  // within it.
  const movement = props.movimientos.data.find(
    ({ tipo, fecha }: { tipo: string; fecha: string }) => tipo === 'debito' && fecha >= dayIn(-5),
  )
  const expense = props.cuentas.find(({ codigo }: { codigo: string }) => codigo === '6.1.01.003')
  // Read from the report each time. Comparing with the figure from before makes the test
  // independent of the other expenses in the books.
  const spent = async () =>
    (await contador.visit(`/contabilidad/reportes/estado-resultados?fecha_desde=${dayIn(-20)}`)).props.totales
      .gastos
  const before = await spent()
  const body = { diario_id: 3, cuenta_id: expense.id, descripcion: 'Compra menor' }
  const step = (name: string, sent = {}) => post(`bancos/conciliacion/${movement.id}/${name}`, sent)
  await step('generar', body)
  expect(await spent()).toBe(before + movement.monto)
  // The entry must have two equal sides, or the balance sheet would show a difference.
  expect((await contador.visit('/contabilidad/reportes/balance-general')).props.totales.diferencia).toBe(0)

  // Several movements can share a description, so the search alone may give more than one row.
  const [row] = (
    await contador.visit(`/contabilidad/bancos/${id}?search=${movement.descripcion}`)
  ).props.movimientos.data.filter((row: { id: number }) => row.id === movement.id)
  expect(row.asiento.numero).toMatch(/^BCO-/)

  // A second press or a second person finds it settled.
  expect(await step('generar', body)).toMatchObject({
    message: expect.stringContaining('ya está conciliado'),
  })
  // Undoing the reconciliation has to take the expense out of the report as well, not just change
  // the movement's state.
  await step('desconciliar')
  expect(await spent()).toBe(before)
})

it('says at the fields of the form what an account asks for, and names what a bulk action left out', async () => {
  const { props } = await contador.visit('/contabilidad/bancos/conciliacion?estado_conciliacion=pendiente')
  const [first, second] = props.movimientos.data
  // An account that wants a third party on its lines; the request below leaves it out on purpose.
  const customers = props.cuentas.find(({ codigo }: { codigo: string }) => codigo === '1.1.02.001')
  const body = { diario_id: 3, cuenta_id: customers.id, descripcion: 'Abono' }
  expect(await post(`bancos/conciliacion/${first.id}/generar`, body)).toMatchObject({
    errors: { tercero: [expect.stringContaining('tercero')] },
  })
  await post('bancos/conciliacion/ignorar', { ids: [first.id] })
  // The first is ignored already and the second is not. toMatchObject also compares the length of
  // an array, so this shows that the second was not left out.
  expect(await post('bancos/conciliacion/ignorar', { ids: [first.id, second.id] })).toMatchObject({
    sin_cambios: [{ id: first.id, motivo: 'Ya está ignorado.' }],
  })
})

it('books in an open period what the bank tells after its month was closed', async () => {
  const list = '/contabilidad/bancos/conciliacion?estado_conciliacion=pendiente&per_page=200'
  const { movimientos, cuentas } = (await contador.visit(list)).props
  // The last movement of the list has to lie in a month before the current one: its month gets
  // closed, and today must still be open for the last booking.
  const { id, fecha } = movimientos.data.at(-1)
  const cuenta_id = cuentas.find(({ codigo }: { codigo: string }) => codigo === '6.1.01.003').id
  const { periodos } = (await contador.visit(`/contabilidad/periodos?anio=${fecha.slice(0, 4)}`)).props
  // The days are ISO text, so comparing them as strings finds the period around the movement.
  const month = periodos.data.find(
    ({ fecha_inicio, fecha_fin }: Record<string, string>) => fecha_inicio! <= fecha && fecha <= fecha_fin!,
  )
  await post(`periodos/${month.id}/cerrar`, {})
  const book = (more = {}) =>
    post(`bancos/conciliacion/${id}/generar`, { diario_id: 3, cuenta_id, descripcion: 'Tarde', ...more })
  // Without a date of its own the entry takes the movement's, which now lies in the closed month.
  expect(await book()).toMatchObject({ errors: { fecha: [expect.stringContaining('cerrado')] } })
  // The day before the movement is refused too: an entry can be dated later than the bank's line,
  // but not earlier.
  expect(await book({ fecha: dayIn(-1, fecha) })).toMatchObject({ errors: { fecha: [expect.any(String)] } })
  expect(await book({ fecha: today() })).toMatchObject({ success: true })
  // The tests that follow use the same books and may need this month open.
  await post(`periodos/${month.id}/reabrir`, {})
})

it('takes an answer again whose reply got lost, and an account that was unlinked with its history', async () => {
  const login = { provider: 'austral', username: 'ana', password: 'banco-demo' }
  const { session_key, field } = await post('bancos/login', login)
  const answer = { session_key, field, value: '123456' }
  const next = await post('bancos/mfa', answer)
  expect(next).toMatchObject({ status: 'interaction_required', field: 'pregunta' })
  // The same answer a second time, as from a client that never got the first reply. It must get
  // the next question again and not an error.
  expect(await post('bancos/mfa', answer)).toEqual(next)

  const { conexion } = (await contador.visit('/contabilidad/bancos/2')).props
  await contador.send('DELETE', '/contabilidad/bancos/2')
  // Connection 2 has history in the books, so unlinking sets it inactive and leaves its page
  // reachable.
  expect((await contador.visit('/contabilidad/bancos/2')).props.conexion.estado).toBe('inactiva')
  // Linking the same account again must revive the old record, hence the same id. The alias is
  // sent as null to show that the earlier one survives.
  const again = await contador.send('POST', '/contabilidad/bancos', { ...conexion, alias: null })
  expect(again.props.conexion).toMatchObject({ id: 2, estado: 'activa', alias: conexion.alias })
})

it('suggests the free entry of the same amount, and frees a movement whose entry is annulled', async () => {
  const { props } = await contador.visit('/contabilidad/bancos/conciliacion?per_page=200')
  // candidatos maps a movement's id to the entries that could match it. Object keys are text,
  // which is why the id goes through Number further down.
  const [id, [entry]] = Object.entries(props.candidatos).find(([, found]) => (found as []).length > 0) as [
    string,
    [{ id: number; numero: string }],
  ]
  expect(props.sugerencias[id].asiento_numero).toBe(entry.numero)
  const linked = await contador.json('POST', `/contabilidad/bancos/conciliacion/${id}/vincular`, {
    asiento_id: entry.id,
  })
  expect(linked.status).toBeLessThan(400)
  const again = await contador.visit('/contabilidad/bancos/conciliacion?per_page=200')
  const offered = Object.values(again.props.candidatos).flat() as { id: number }[]
  // An entry settles one movement, so once linked it may not be offered for another one either.
  expect(offered.some(candidate => candidate.id === entry.id)).toBe(false)
  const stateOf = async () =>
    (await contador.visit('/contabilidad/bancos/conciliacion?per_page=200')).props.movimientos.data.find(
      (movement: { id: number }) => movement.id === Number(id),
    ).estado_conciliacion
  expect(await stateOf()).toBe('conciliado')
  // Nothing touches the movement directly here: annulling its entry alone has to make it pending
  // again.
  await post(`asientos/${entry.id}/anular`, { motivo: 'Prueba' })
  expect(await stateOf()).toBe('pendiente')
})

it('sends a transfer once, however often its order is repeated, and never with the bank’s secrets in its record', async () => {
  const session_key = await keyAt('austral')
  const { accounts } = await post('transferencias/cuentas-origen', { session_key })
  const order = {
    session_key,
    conexion_bancaria_id: 2,
    cuenta_origen: accounts[0].number,
    cuenta_destino: '88-200-11002-1',
    concepto: 'Repuestos',
    monto: 150_000,
    moneda: 'CLP',
  }
  // The key marks both requests as one order, so the second has to return the first one's reply,
  // with the same transferencia_id.
  const key = { 'Idempotency-Key': 'orden-1' }
  const first = await post('transferencias', order, key)
  expect(first).toMatchObject({ status: 'needs_authorization', transferencia_id: expect.any(Number) })
  expect(await post('transferencias', order, key)).toEqual(first)
  // This one goes without the key and is a new order. Its 9,000,000 is more than the 8,400,000 on
  // the account.
  expect(await post('transferencias', { ...order, monto: 9_000_000 })).toMatchObject({ status: 'error' })

  await server.control('clock', { offset: 180_000 })
  // The confirmation comes some time after the clock moved, so the page is read until it shows.
  // The entry may not exist on the first tries, hence the optional access.
  await expect
    .poll(
      async () => {
        const { props } = await contador.visit(`/contabilidad/transferencias/${first.transferencia_id}`)
        return [props.transferencia.estado, props.transferencia.asiento?.total_debe]
      },
      { timeout: 15_000 },
    )
    .toEqual(['confirmada', 150_000])

  // Searching the effects as one text finds a secret at any depth and under any name.
  const effects = JSON.stringify(await server.control('effects'))
  for (const secret of ['banco-demo', session_key, '123456']) expect(effects).not.toContain(secret)
})
