// @vitest-environment node
import { expect, it } from 'vitest'
import { today } from '../../core/days'
import { startTestServer } from '../../core/testing'

/**
 * The tests share this server and its records and run from top to bottom. What one leaves behind,
 * such as a dollar rate or an approval level, is there for the next, so the levels added below
 * cover a single amount each.
 */
const server = await startTestServer()
/**
 * The technician asks for purchases, the coordinator is first to approve them, the admin pays and
 * handles orders and stock.
 */
const [technician, coordinator, admin] = await Promise.all(
  ['tecnico', 'coordinador', 'admin'].map(name => server.signIn(name)),
)

/**
 * Has no monto, so the amount comes from its legs: 30_000 + 12_000 = 42_000. The category asks for
 * no nadie_lo_pide, so that answer has to be dropped.
 */
const trip = {
  nombre_gasto_id: 2,
  categoria_id: 1,
  centro_costo_id: 2,
  proveedor_id: 6,
  moneda: 'CLP',
  fecha: today(),
  datos_adicionales: JSON.stringify({
    direccion_inicio: 'Taller',
    direccion_destino: 'Rancagua',
    transportes: [
      { medio: 'taxi', monto: 30_000 },
      { medio: 'bus', monto: 12_000 },
    ],
    nadie_lo_pide: 'x',
  }),
}

/**
 * Posts as the technician, then takes the highest id from their own list, which is the newest. The
 * changes are spread last; datos_adicionales among them replaces the trip's answers as a whole.
 */
async function request(changes: object = {}) {
  await technician!.json('POST', '/finanzas/gastos', { ...trip, ...changes })
  return (await technician!.visit('/finanzas/gastos/mis-compras')).props.gastos.sort(
    (a: { id: number }, b: { id: number }) => b.id - a.id,
  )[0]
}

it('a trip is approved, gets its order and is paid; who asked reads what became of it', async () => {
  const expense = await request({ nombre_item: 'Viaje' })
  expect(expense).toMatchObject({ monto: 42_000, estado: 'pendiente', canApprove: false, canMarkPaid: false })
  expect(expense.datos_adicionales.nadie_lo_pide).toBeUndefined()
  const at = `/finanzas/gastos/${expense.id}`

  // Two steps out of turn: one's own request can't be approved, and nothing is paid before
  // approval.
  expect((await technician!.json('POST', `${at}/aprobar`)).data.message).toContain('otra persona')
  expect((await admin!.json('POST', `${at}/marcar-pagado`)).data.message).toContain('aprobados')
  await coordinator!.json('POST', `${at}/aprobar`, { comentario: 'Vale' })
  const { gasto, historial, canEdit } = (await technician!.visit(at)).props
  expect(gasto).toMatchObject({ estado: 'aprobado', orden_compra: { total: 42_000, estado: 'emitida' } })
  expect(historial[0]).toMatchObject({ accion: 'aprobado', comentario: 'Vale' })
  expect(canEdit).toBe(false)

  // The number alone won't do: payment also needs the invoice as a file, and the error names the
  // field factura.
  const incomplete = await admin!.json('POST', `${at}/marcar-pagado`, { numero_factura_pago: 'F-1' })
  expect(incomplete.data.errors.factura).toBeDefined()

  // Another amount or supplier asks again; the order follows once it is approved, and has to be sent anew.
  const orderAt = `/finanzas/ordenes-compra/${gasto.orden_compra.id}/estado`
  await admin!.json('PATCH', orderAt, { estado: 'enviada' })
  await admin!.json('PUT', at, { ...trip, monto: 50_000, proveedor_id: 5 })
  const changed = (await admin!.visit(at)).props
  // The expense waits again, while its order still shows what was approved before: 42_000 from
  // supplier 6.
  expect(changed.gasto).toMatchObject({
    estado: 'pendiente',
    orden_compra: { total: 42_000, proveedor_id: 6, estado: 'enviada' },
  })
  expect(changed.historial[0].comentario).toBe('Cambió: monto, proveedor')
  await coordinator!.json('POST', `${at}/aprobar`)
  expect((await admin!.visit(at)).props.gasto.orden_compra).toMatchObject({
    total: 50_000,
    proveedor_id: 5,
    estado: 'emitida',
  })
  // This stamp was read before the second approval rewrote the order, so it is out of date when
  // sent back as visto.
  const { updated_at: visto } = changed.gasto.orden_compra
  const sent = await admin!.json('PATCH', orderAt, { estado: 'enviada', visto })
  expect(sent.data.message).toContain('cambió mientras')

  // What was cancelled isn't paid.
  await admin!.json('PATCH', orderAt, { estado: 'cancelada' })
  // A cancelled order blocks the payment twice: the page offers none, and a request sent anyway is
  // refused.
  expect((await admin!.visit(at)).props.canMarkPaid).toBe(false)
  expect((await admin!.json('POST', `${at}/marcar-pagado`)).data.message).toContain('cancelada')
})

it('an order lives and ends with its expense, and two people pay it once', async () => {
  const { id } = await request({ nombre_item: 'Peajes', tipo_cambio: 950 })
  const at = `/finanzas/gastos/${id}`
  const order = async () => (await admin!.visit(at)).props.gasto.orden_compra
  // Read before the technician's edit, so the approval that carries it is refused: the coordinator
  // would be approving something they haven't seen. Without visto the approval goes through.
  const read = (await coordinator!.visit(at)).props.gasto.updated_at
  await technician!.json('PUT', at, { ...trip, nombre_item: 'Peajes y taxi' })
  const stale = await coordinator!.json('POST', `${at}/aprobar`, { visto: read })
  expect(stale.data.message).toContain('cambió mientras')
  await coordinator!.json('POST', `${at}/aprobar`)
  expect(await order()).toMatchObject({ estado: 'emitida', total: 42_000 })
  await admin!.json('PUT', at, { ...trip, moneda: 'USD' })
  expect((await admin!.visit(at)).props.gasto).toMatchObject({ estado: 'pendiente', moneda: 'USD' })
  const orderAt = `/finanzas/ordenes-compra/${(await order()).id}/estado`
  await admin!.json('PATCH', orderAt, { estado: 'enviada' })
  // The order has gone out by now, so the rejection carries a warning that somebody has to be
  // told. It also cancels the order and sends the reason to the technician.
  const rejected = await coordinator!.json('POST', `${at}/rechazar`, { motivo: 'Era en pesos' })
  expect(rejected.data.warning).toContain('avísale a')
  const { notificaciones } = (await technician!.json('GET', '/notificaciones/perdidas?desde=0')).data
  expect(notificaciones).toContainEqual(
    expect.objectContaining({ titulo: 'Gasto rechazado', mensaje: expect.stringContaining('Era en pesos') }),
  )
  expect(await order()).toMatchObject({ estado: 'cancelada' })
  // A cancelled order can't be brought back on its own; it takes an approved expense. Editing the
  // rejected one and approving it again issues the order anew, in pesos and for supplier 5.
  const revived = await admin!.json('PATCH', orderAt, { estado: 'emitida' })
  expect(revived.data.message).toContain('no está aprobado')
  await admin!.json('PUT', at, { ...trip, proveedor_id: 5 })
  await coordinator!.json('POST', `${at}/aprobar`)
  expect(await order()).toMatchObject({ estado: 'emitida', moneda: 'CLP', proveedor_id: 5 })

  const pay = (number: string) => {
    const body = new FormData()
    body.append('numero_factura_pago', number)
    body.append('factura', new File(['%PDF-1.4'], 'factura.pdf', { type: 'application/pdf' }))
    return admin!.json('POST', `${at}/marcar-pagado`, body)
  }
  // Both requests run at once and either may win, so the results are sorted: false comes before
  // true. One success and one stored invoice are what counts.
  const replies = await Promise.all([pay('F-1'), pay('F-2')])
  expect(replies.map(({ status }) => status < 400).sort()).toEqual([false, true])
  expect((await admin!.visit(at)).props.facturasPago).toHaveLength(1)
})

it('a received order comes into stock in parts, and all of it once', async () => {
  const { productos, almacenes } = (await admin!.visit('/inventario/movimientos/create')).props
  // The first line names a known product in capitals and has to be matched all the same; the
  // second matches none. They make 4 × 1_500 = 6_000 and 900.
  const items = [
    { producto: productos[0].nombre.toUpperCase(), cantidad: 4, precio_unitario: 1_500 },
    { producto: 'Algo sin código', cantidad: 1, precio_unitario: 900 },
  ]
  const purchase = { categoria_id: 2, datos_adicionales: JSON.stringify({ items, solicitante: '3' }) }
  const { id } = await request({ nombre_item: 'Insumos', ...purchase })
  await coordinator!.json('POST', `/finanzas/gastos/${id}/aprobar`)
  const orden = (await admin!.visit(`/finanzas/gastos/${id}`)).props.gasto.orden_compra.id
  // Its supplier reads who orders what.
  const pdf = await (await admin!.request('GET', `/finanzas/ordenes-compra/${orden}/pdf`)).text()
  for (const text of ['Servicios Andes', 'Algo sin c', '$6.000', '$900']) expect(pdf).toContain(text)
  const form = async () => (await admin!.visit(`/inventario/movimientos/create?orden=${orden}`)).props.pedido
  expect(await form()).toBeNull()
  await admin!.json('PATCH', `/finanzas/ordenes-compra/${orden}/estado`, { estado: 'recibida' })
  const { lines } = await form()
  expect(lines).toMatchObject([{ producto_id: productos[0].id, cantidad: 4 }, { producto_id: null }])
  const entry = { tipo: 'entrada', fecha: today(), almacen_destino_id: almacenes[0].id, orden_id: orden }
  // ingresos_vistos tells how many entries the form knew of when it was opened.
  const book = (cantidad = 1, ingresos_vistos?: number) =>
    admin!.json('POST', '/inventario/movimientos', {
      ...entry,
      ingresos_vistos,
      items: [{ ...lines[0], cantidad }],
    })
  const change = (estado: string) =>
    admin!.json('PATCH', `/finanzas/ordenes-compra/${orden}/estado`, { estado })
  // Cancelled while the form of the entry was open.
  await change('cancelada')
  expect((await book()).data.message).toContain('ya no está recibida')
  await change('recibida')
  // Three of four come in, leaving one. The same form sent again still says 0 entries where there
  // is 1 and is refused; with 1 seen, the last piece goes in.
  expect((await book(3, 0)).status).toBeLessThan(400)
  expect(await form()).toMatchObject({ lines: [{ cantidad: 1 }, {}], por_ingresar: true })
  // A colleague had the same form open.
  expect((await book(3, 0)).data.message).toContain('revisa lo que falta')
  expect((await book(1, 1)).status).toBeLessThan(400)
  expect((await book()).data.message).toContain('ya ingresó')
  expect((await change('cancelada')).data.message).toContain('ingresó al stock')

  const save = async (cantidad: number) => {
    const rows = [{ ...items[0], cantidad }, items[1]]
    const data = { ...purchase, datos_adicionales: JSON.stringify({ items: rows, solicitante: '3' }) }
    return (await admin!.send('PUT', `/finanzas/gastos/${id}`, { ...trip, ...data })).props.flash
  }
  // Going from 4 to 3 names the two entries booked above, which stay as they are. Saving 3 a
  // second time changes nothing and so gives no warning.
  expect((await save(3)).warning).toMatch(/MOV-\d+, MOV-\d+ queda igual/)
  expect((await save(3)).warning).toBeUndefined()
})

it('an order awaits what was approved, whatever its expense or its product is called and says since', async () => {
  const goods = { codigo: 'GUIA-1', nombre: 'Guía', tipo: 'producto' }
  await admin!.json('POST', '/finanzas/productos', goods)
  const product = (await admin!.visit('/finanzas/productos?search=GUIA-1')).props.productos.data[0]
  // For 10 pieces: 6 × 3 + 4 × 1.75 = 25 dollars, so 2.50 each, and 2375 pesos at 950. Both rows
  // mean one product, the first by its name without accent or capital, the second by its code.
  const purchase = (count: number) => {
    // Some of them are cheaper: 2.50 on average.
    const items = [
      { producto: 'guia', cantidad: count * 0.6, precio_unitario: 3 },
      { producto: 'GUIA-1', cantidad: count * 0.4, precio_unitario: 1.75 },
    ]
    const datos_adicionales = JSON.stringify({ items })
    return { categoria_id: 2, moneda: 'USD', tipo_cambio: 950, datos_adicionales }
  }
  const { id } = await request(purchase(10))
  const at = `/finanzas/gastos/${id}`
  await coordinator!.json('POST', `${at}/aprobar`)
  const orden = (await admin!.visit(at)).props.gasto.orden_compra.id
  await admin!.json('PATCH', `/finanzas/ordenes-compra/${orden}/estado`, { estado: 'recibida' })
  const awaited = async () =>
    (await admin!.visit(`/inventario/movimientos/create?orden=${orden}`)).props.pedido
  const book = (cantidad: number) =>
    admin!.json('POST', '/inventario/movimientos', {
      tipo: 'entrada',
      fecha: today(),
      almacen_destino_id: 1,
      orden_id: orden,
      items: [{ producto_id: product.id, cantidad, costo_unitario: 2375 }],
    })
  await book(4)
  // From here neither the name nor the code written in the order's rows matches the product any
  // more, and the remaining 6 still have to be awaited under its id.
  await admin!.json('PUT', `/finanzas/productos/${product.id}`, {
    ...goods,
    nombre: 'Manual',
    codigo: 'MAN-1',
  })
  const rest = { lines: [{ producto_id: product.id, cantidad: 6, costo_unitario: 2375 }], por_ingresar: true }
  expect(await awaited()).toMatchObject(rest)

  const supplier = async () => (await admin!.visit('/finanzas/proveedores/6')).props.stats.monto_total
  // The expense now speaks of 90, but nobody has approved them, so the order awaits the rest of
  // the first 10.
  await admin!.json('PUT', at, { ...trip, ...purchase(90) })
  expect(await awaited()).toMatchObject(rest)
  const spent = await supplier()
  await coordinator!.json('POST', `${at}/rechazar`, { motivo: 'Son muchas' })
  expect(await awaited()).toMatchObject(rest)
  // A rejected expense leaves the supplier's total with its whole amount, 90 × 2375 = 213_750
  // pesos.
  expect(await supplier()).toBe(spent - 90 * 2375)

  // One that turns out to have been no delivery.
  const [entry] = (await admin!.visit('/inventario/movimientos')).props.movimientos.data
  const exit = {
    tipo: 'salida',
    fecha: today(),
    almacen_origen_id: 1,
    items: [{ producto_id: 101, cantidad: 1 }],
  }
  // Turning the entry into an exit takes its 4 pieces off the order's account, so all 10 are
  // awaited again.
  await admin!.json('PUT', `/inventario/movimientos/${entry.id}`, exit)
  expect(await awaited()).toMatchObject({ lines: [{ cantidad: 10 }], ingresos: [] })
})

it('counts imported dollars at the last rate that somebody gave', async () => {
  // Makes 940 the last dollar rate, which the imported row, having no rate of its own, must take
  // over.
  await request({ moneda: 'USD', monto: 100, tipo_cambio: 940, datos_adicionales: trip.datos_adicionales })
  const body = new FormData()
  body.append('archivo', new File(['nombre_item;monto;moneda\nDominios web;50;USD'], 'gastos.csv'))
  expect((await admin!.json('POST', '/finanzas/gastos/importar', body)).data).toMatchObject({ creados: 1 })
  const { gastos } = (await admin!.visit('/finanzas/gastos?search=Dominios')).props
  expect(gastos.data).toMatchObject([{ monto: 50, tipo_cambio: 940 }])
})

it('an amount that is less than its own list passes nobody who would have to approve the list', async () => {
  const items = [{ producto: 'Servidores', cantidad: 3, precio_unitario: 30_000_000 }]
  const purchase = { categoria_id: 2, datos_adicionales: JSON.stringify({ items, solicitante: '3' }) }
  // The list adds up to 90_000_000, far above the stated 400_000. One approval by the coordinator
  // must not settle it.
  const { id } = await request({ monto: 400_000, ...purchase })
  await coordinator!.json('POST', `/finanzas/gastos/${id}/aprobar`)
  expect((await admin!.visit(`/finanzas/gastos/${id}`)).props.gasto.estado).toBe('en_aprobacion')
})

it('no half peso lies between two levels', async () => {
  const level = { nombre: 'Jefatura', orden: 2, modulo: 'gastos', tipo_etapa: 'aprobacion', activo: true }
  // 100 dollars at 900.005 are 90_000.5 pesos. Unrounded, that would fall between a level that
  // ends at 90_000 and this one that starts at 90_001; rounded up, it reaches this one and a
  // second approval is due.
  const from = { monto_minimo: 90_001, monto_maximo: 90_001 }
  await admin!.json('POST', '/finanzas/flujos', { ...level, ...from, user_id: 2 })
  const items = [{ producto: 'Dominio', cantidad: 1, precio_unitario: 100 }]
  const purchase = { categoria_id: 2, datos_adicionales: JSON.stringify({ items, solicitante: '3' }) }
  const { id } = await request({ moneda: 'USD', monto: 100, tipo_cambio: 900.005, ...purchase })
  await coordinator!.json('POST', `/finanzas/gastos/${id}/aprobar`)
  expect((await admin!.visit(`/finanzas/gastos/${id}`)).props.gasto.estado).toBe('en_aprobacion')
})

it('keeps what was written while its category still asked for it', async () => {
  const field = (nombre: string) => ({ nombre, label: nombre, tipo: 'text', requerido: false })
  const category = { nombre: 'Seguros', codigo: 'SEG', activa: true }
  const fields = (...names: string[]) => ({ ...category, campos_adicionales: names.map(field) })
  await admin!.json('POST', '/finanzas/categorias', fields('poliza', 'corredor'))
  const { categorias } = (await admin!.visit('/finanzas/categorias')).props
  const { id: categoria_id } = categorias.find(({ codigo }: { codigo: string }) => codigo === 'SEG')
  const answers = (values: object) => ({
    categoria_id,
    monto: 9_000,
    datos_adicionales: JSON.stringify(values),
  })
  const { id } = await request(answers({ poliza: 'P-7', corredor: 'Ana' }))
  // The category drops poliza although an expense has filled it in. That is allowed, because the
  // number of fields changes and it isn't taken for a rename.
  await admin!.json('PUT', `/finanzas/categorias/${categoria_id}`, fields('corredor'))
  await admin!.json('PUT', `/finanzas/gastos/${id}`, { ...trip, ...answers({ corredor: 'Eva' }) })
  expect((await admin!.visit(`/finanzas/gastos/${id}`)).props.gasto.datos_adicionales).toEqual({
    poliza: 'P-7',
    corredor: 'Eva',
  })
})

it('says what is missing, and shows nobody else the purchases of others', async () => {
  const refused = await technician!.json('POST', '/finanzas/gastos', { ...trip, datos_adicionales: '{}' })
  expect(refused.data.errors['datos_adicionales.direccion_inicio']).toBeDefined()
  const { gastos } = (await admin!.visit('/finanzas/gastos?estado=pendiente')).props
  const foreign = gastos.data.find(({ creador_id }: { creador_id: number }) => creador_id === 2)
  // A single foreign expense answers 404, as if it didn't exist, while the full list is refused
  // with 403.
  expect((await technician!.json('GET', `/finanzas/gastos/${foreign.id}`)).status).toBe(404)
  expect((await technician!.json('GET', '/finanzas/gastos')).status).toBe(403)
})

it('whoever decides about a colleague’s expense sees it before and after', async () => {
  const { users } = await import('../../core/staff')
  const chief = users.of(2).first({ email: 'tecnico2@velora.test' })!
  const amount = { monto_minimo: 77_000, monto_maximo: 77_000 }
  const level = { nombre: 'Jefatura', orden: 1, modulo: 'gastos', tipo_etapa: 'aprobacion', activo: true }
  await admin!.json('POST', '/finanzas/flujos', { ...level, ...amount, user_id: chief.id })
  const { id } = await request({ monto: 77_000 })
  const visitor = await server.signIn('tecnico2')
  const open = async () => (await visitor.request('GET', `/finanzas/gastos/${id}`)).status
  // The coordinators' level comes first.
  expect(await open()).toBe(404)
  // The approval hands the turn to the chief; only then does the page open for them, and it stays
  // open after their own decision.
  await coordinator!.json('POST', `/finanzas/gastos/${id}/aprobar`)
  expect(await open()).toBe(200)
  expect((await visitor.json('POST', `/finanzas/gastos/${id}/aprobar`)).status).toBeLessThan(400)
  expect(await open()).toBe(200)

  // The level of somebody who left falls to whoever manages expenses.
  const next = await request({ monto: 77_000 })
  await coordinator!.json('POST', `/finanzas/gastos/${next.id}/aprobar`)
  const turn = async () => (await admin!.visit(`/finanzas/gastos/${next.id}`)).props
  expect(await turn()).toMatchObject({ canApprove: false, turno: `${chief.nombre} ${chief.apellido}` })
  // With the chief inactive, their turn passes to the admin, who couldn't approve a moment ago.
  // The last step makes them active again for the tests that follow.
  await admin!.json('PATCH', `/users/${chief.id}/estado`, { estado_usuario: 'Inactivo' })
  expect((await turn()).canApprove).toBe(true)
  await admin!.json('PATCH', `/users/${chief.id}/estado`, { estado_usuario: 'Activo' })
})

it('goes by pesos whatever the currency: levels take the last rate, and a first one has to be written', async () => {
  const { currencies } = await import('../../crm/records')
  currencies.of(2).create({
    codigo: 'NOK',
    nombre: 'Coronas',
    simbolo: 'kr',
    habilitado: true,
    es_default: false,
  })
  await request({ moneda: 'USD', monto: 100, tipo_cambio: 940 })
  // The rate of 1 isn't kept: 940 from the request before takes its place. That makes 4_700_000
  // pesos instead of 5_000, so one approval isn't enough.
  const dollars = await request({ moneda: 'USD', monto: 5_000, tipo_cambio: 1 })
  expect(dollars).toMatchObject({ monto: 5_000, tipo_cambio: 940 })
  const mine = (await coordinator!.visit('/finanzas/gastos?por_aprobar=1&per_page=100')).props
  // Gives the id or false, so a listed expense that the coordinator can't approve would show up as
  // false. A page of 100 has room for them all, which lets the length be compared with the counter
  // por_aprobar.
  const ids = mine.gastos.data.map(
    ({ id, canApprove }: { id: number; canApprove: boolean }) => canApprove && id,
  )
  expect(ids).toContain(dollars.id)
  expect(ids).toHaveLength(mine.por_aprobar)
  expect(ids).not.toContain(false)
  await coordinator!.json('POST', `/finanzas/gastos/${dollars.id}/aprobar`)
  const { gasto } = (await admin!.visit(`/finanzas/gastos/${dollars.id}`)).props
  expect(gasto).toMatchObject({ estado: 'en_aprobacion', canApprove: true })
  // With no earlier rate to fall back on and none sent, the request is refused, and the message
  // names the currency.
  const { errors } = (await technician!.json('POST', '/finanzas/gastos', { ...trip, moneda: 'NOK' })).data
  expect(errors.tipo_cambio).toEqual([expect.stringContaining('NOK')])
})

it('whoever has decided goes on to what waits for them next', async () => {
  const [one, other] = [await request({ nombre_item: 'Uno' }), await request({ nombre_item: 'Otro' })]
  await coordinator!.json('POST', `/finanzas/gastos/${other.id}/aprobar`)
  const { gastoSiguiente } = (await coordinator!.visit(`/finanzas/gastos/${other.id}`)).props
  // Which expense comes next isn't fixed, only that the coordinator may decide it. The technician,
  // who has nothing to decide here, is led to the request made before this one.
  expect((await coordinator!.visit(`/finanzas/gastos/${gastoSiguiente.id}`)).props.canApprove).toBe(true)
  expect((await technician!.visit(`/finanzas/gastos/${other.id}`)).props.gastoSiguiente).toEqual({
    id: one.id,
  })
})
