/*
 * Drives the inventory through its routes, as signed-in users would, and checks what the pages and
 * answers say afterwards. One server and one warehouse session serve the whole file, and no test
 * starts afresh, so changes made by one are there for the next. That is why most tests ask for the
 * first terminal that is in a given state at that moment instead of relying on a fixed id.
 */
import { expect, it } from 'vitest'
import { startTestServer, type TestClient } from '../../core/testing'

const server = await startTestServer()
const warehouse = await server.signIn('bodega')

it('moves the terminals that can be moved and names the others', async () => {
  const first = async (estado: string) =>
    (await warehouse.visit(`/qpl/inventario?estado=${estado}`)).props.series.data[0]
  // One terminal that is in the warehouse and can be returned, and one that hasn't arrived and
  // can't.
  const [here, expected] = [await first('retirada'), await first('pendiente')]
  const giveBack = (serie_ids: number[]) =>
    warehouse.send('POST', '/qpl/inventario/cambio-estado-masivo', {
      serie_ids,
      nuevo_estado: 'devuelta',
      numero_guia_despacho: 'GD-1',
      observaciones: '',
    })
  // Three ids with three fates: one moves, one is in the wrong state and one doesn't exist. The
  // request succeeds for the first and lists the other two with what is known of them.
  const { flash } = (await giveBack([here.id, expected.id, 999_999])).props
  expect(flash.success).toMatch('1 serie pasó')
  expect(flash.sin_cambios).toMatchObject([
    { nombre: expected.serie, motivo: 'No está en bodega' },
    { id: 999_999, eliminado: true },
  ])
  // With nothing left to move, the same obstacle comes back as an error on the field instead of as
  // a partial success.
  expect((await giveBack([expected.id])).props.errors.nuevo_estado).toMatch('No está en bodega')
})

it('takes back no return that a colleague has registered since the list was read', async () => {
  const find = async (id: number) => (await warehouse.visit(`/qpl/inventario/${id}`)).props.serie
  // `madeAt` is the moment the list was read. Sent back in the header, it lets the server tell a
  // change made in ignorance from a deliberate one.
  const { series, madeAt } = (await warehouse.visit('/qpl/inventario?estado=retirada')).props
  const { id } = series.data[0]
  const colleague = await server.signIn('coordinador')
  await colleague.visit('/qpl/inventario')
  const change = (client: TestClient, changes: object, readAt: string) =>
    client.send(
      'POST',
      '/qpl/inventario/cambio-estado-masivo',
      { serie_ids: [id], observaciones: '', ...changes },
      { 'X-Page-Made-At': readAt },
    )
  const giveBack = (numero_guia_despacho: string) => ({ nuevo_estado: 'devuelta', numero_guia_despacho })
  // The colleague comes first, so the warehouse's `madeAt` is out of date for this terminal from
  // here on.
  await change(colleague, giveBack('GD-10'), madeAt)
  // Neither another guide nor a step back to the warehouse may go through on the old reading.
  for (const stale of [giveBack('GD-20'), { nuevo_estado: 'retirada' }]) {
    const { errors } = (await change(warehouse, stale, madeAt)).props
    expect(errors.nuevo_estado).toMatch('Mientras tanto fue devuelta con la guía GD-10')
  }
  // Checks the stored entry too, since a message alone wouldn't prove that nothing was written.
  expect(await find(id)).toMatchObject({ estado: 'devuelta', numero_guia_despacho: 'GD-10' })
  // Whoever has read it corrects the guide.
  await change(warehouse, giveBack('GD-11'), (await warehouse.visit('/qpl/inventario')).props.madeAt)
  // The same kind of change is accepted once the page was read after the colleague's return.
  expect(await find(id)).toMatchObject({ estado: 'devuelta', numero_guia_despacho: 'GD-11' })
})

it('imports a list of terminals without taking any out of its former return', async () => {
  const first = async (estado: string) =>
    (await warehouse.visit(`/qpl/inventario?estado=${estado}`)).props.series.data[0]
  // `returned` must stay untouched through both imports, while `here` has to move in each of them.
  const [returned, here] = [await first('devuelta'), await first('atendida')]
  const send = async (estado_destino: string, numero_guia_despacho = '') => {
    const body = new FormData()
    // The heading is the first row of the file, which is why `fila_inicio` is '2'.
    body.append('archivo', new File([`Serie\n${returned.serie}\n${here.serie}\n`], 'series.csv'))
    const fields = { columna_serie: 'A', fila_inicio: '2', estado_destino, numero_guia_despacho }
    // An empty guide is left out of the form altogether, as when nobody has filled it in.
    for (const [name, value] of Object.entries(fields)) if (value) body.append(name, value)
    const { data } = await warehouse.json('POST', '/qpl/inventario/importar-excel', body)
    // Flattens the answer to the count followed by the reasons, so one comparison covers both.
    return [data.actualizadas, ...data.errores.map(({ motivo }: { motivo: string }) => motivo)]
  }
  expect(await send('retirada')).toEqual([1, 'La serie ya fue devuelta'])
  const guide = returned.numero_guia_despacho
  // Builds on the import before: `here` is in the warehouse by now and goes back under GD-99. The
  // other terminal is already returned under its own guide and is refused for that.
  expect(await send('devuelta', 'GD-99')).toEqual([1, `Ya fue devuelta con la guía ${guide}`])
  const { serie } = (await warehouse.visit(`/qpl/inventario/${returned.id}`)).props
  expect(serie).toMatchObject({ estado: 'devuelta', numero_guia_despacho: guide })
})

it('a terminal that was booked in by mistake is at its merchant again', async () => {
  const coordinator = await server.signIn('coordinador')
  await coordinator.visit('/qpl/inventario')
  // Registers the terminal at an incident, which gives it an inventory entry that is still to be
  // received.
  await coordinator.send('POST', '/qpl/inventario', { serie: 'QX20001', id_incidente: 21001 })
  const [entry] = (await warehouse.visit('/qpl/inventario?search=QX20001')).props.series.data
  const change = (nuevo_estado: string) =>
    warehouse.send('POST', '/qpl/inventario/cambio-estado-masivo', { serie_ids: [entry.id], nuevo_estado })
  // Reads the flag from the list of serials, not from the inventory, to show that a move in one is
  // followed in the other.
  const isRetired = async () => {
    const { series } = (await coordinator.visit(`/qpl/series?search=${entry.serie}`)).props
    return series.data[0].retirada
  }
  const before = await isRetired()
  await change('retirada')
  expect([before, await isRetired()]).toEqual([false, true])
  // Going back to 'pendiente' has to undo the receipt on both sides: the flag at the merchant's
  // terminal, and the flag and date of the inventory entry.
  await change('pendiente')
  expect(await isRetired()).toBe(false)
  expect((await warehouse.visit(`/qpl/inventario/${entry.id}`)).props.serie).toMatchObject({
    retirada: false,
    retirada_at: null,
  })
})

it('a terminal whose serial was misread keeps its place at its incident', async () => {
  const desk = await server.signIn('coordinador')
  await desk.visit('/qpl/incidentes/21004')
  await desk.send('POST', '/qpl/incidentes/21004/series', { serie: 'QX20004' })
  const [terminal] = (await desk.visit('/qpl/series?search=QX20004')).props.series.data
  const rename = (serie: string) => desk.send('PUT', `/qpl/series/${terminal.id}`, { ...terminal, serie })
  // A serial that another inventory entry holds already; renaming to it must fail before the real
  // correction is tried.
  const { serie: taken } = (await warehouse.visit('/qpl/inventario?estado=atendida')).props.series.data[0]
  expect((await rename(taken)).props.errors.serie).toMatch('ya está')
  // Sent in small letters on purpose: 'qx20094' is expected back as 'QX20094'.
  await rename('qx20094')
  const { incidente } = (await desk.visit('/qpl/incidentes/21004')).props
  // The incident's own list of serials and its inventory entry must both carry the new name, with
  // the old one gone from each.
  expect(incidente).toMatchObject({ series_validadas: 'QX20094', inventario_series: [{ serie: 'QX20094' }] })
})

it('says of each line why its terminal was not marked as retired', async () => {
  // Five lines follow the heading, each with a different flaw: an unknown merchant, no serial, no
  // merchant code, a placeholder for a serial, and mere punctuation. They are rows 2 to 6, counted
  // as in the file.
  const file = new FormData()
  file.append(
    'archivo',
    new File(['Serie,Codigo_comercio\nNUEVA-1,NADIE\n,C-1\nNUEVA-2,\nN/A,C-1001\n???,\n'], 'series.csv'),
  )
  const { data } = await (await server.signIn('coordinador')).json(
    'POST',
    '/qpl/series/importar-retiradas',
    file,
  )
  // The two counts share out the five lines, 3 and 2, and none of them creates a terminal.
  expect(data).toMatchObject({ omitidos: 3, creadas: 0, comercios_no_encontrados: 2 })
  // Of the last row only the number is checked, so its wording may change freely.
  expect(data.rechazadas).toMatchObject([
    { fila: 2, motivo: expect.stringContaining('"NADIE" no existe') },
    { fila: 3, motivo: 'Falta la serie' },
    { fila: 4, motivo: expect.stringContaining('falta el código') },
    { fila: 5, motivo: '"N/A" no es una serie' },
    { fila: 6 },
  ])
})
