import { beforeEach, expect, it } from 'vitest'
import { dayIn } from '../../core/days'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const JPEG = new Uint8Array([0xff, 0xd8, 0xff, 1, 2, 3])
const AT = '/qpl/proveedor/tickets'

beforeEach(() => server.control('reset', {}))

function pickup(fields: Record<string, string>, photo?: File): FormData {
  const body = new FormData()
  for (const [name, value] of Object.entries(fields)) body.append(name, value)
  if (photo) body.append('evidencias[0]', photo)
  return body
}

it('a provider brings a terminal back: from its appointment to the dispatch guide', async () => {
  const provider = await server.signIn('proveedor')
  await provider.visit(`${AT}/20000`)
  const agreed = await provider.send('POST', `${AT}/20000/confirmar`, { horario_seleccionado: 2 })
  expect(agreed.props.ticket).toMatchObject({
    estado: 'confirmado',
    horario_seleccionado: 2,
    incidente_velora: { horario_confirmado: 2, hora_inicio_2: '15:00' },
  })

  const end = `${AT}/20000/confirmar-retiro`
  const missing = await provider.send('POST', end, pickup({ exitoso: '1', numero_serie: '' }))
  expect(missing.props.errors.numero_serie).toMatch('número de serie')
  const page = new File(['<html>'], 'a.jpg', { type: 'text/html' })
  const unread = await provider.send('POST', end, pickup({ exitoso: '1', numero_serie: 'n/a' }))
  expect(unread.props.errors.numero_serie).toMatch('no es una serie')
  const strange = await provider.send('POST', end, pickup({ exitoso: '1', numero_serie: 'qx20000' }, page))
  expect(Object.keys(strange.props.errors)).toEqual(['evidencias.0'])

  const photo = new File([JPEG], 'a.jpg', { type: 'image/jpeg' })
  const done = await provider.send('POST', end, pickup({ exitoso: '1', numero_serie: 'qx20000' }, photo))
  expect(done.props.ticket).toMatchObject({
    estado: 'completado',
    incidente_velora: { estado: 'cerrado', resultado_cierre: 'exitoso' },
  })
  const twice = await provider.send('POST', end, pickup({ exitoso: '1', numero_serie: 'qx20000' }))
  expect(twice.props.flash.error).toMatch('no tiene un retiro')

  const warehouse = await server.signIn('bodega')
  const entries = async () => (await warehouse.visit('/qpl/inventario?search=QX20000')).props.series.data
  const [taken] = await entries()
  expect(taken).toMatchObject({ estado: 'atendida', fotos: [expect.any(String)] })
  const scan = async (serie: string) =>
    (await warehouse.json('POST', '/qpl/inventario/scan-retirar', { serie })).data
  expect(await scan(' qx20000 ')).toMatchObject({ success: true, tipo: 'retirada' })
  expect(await scan('QX20000')).toMatchObject({
    success: false,
    message: 'La serie QX20000 ya está en bodega.',
  })
  expect(await scan('NADA')).toMatchObject({ success: false, tipo: 'no_encontrada' })

  const change = (state: object) =>
    warehouse.send('POST', '/qpl/inventario/cambio-estado-masivo', { serie_ids: [taken.id], ...state })
  const unguided = await change({ nuevo_estado: 'devuelta' })
  expect(unguided.props.errors.nuevo_estado).toMatch('guía')
  await change({ nuevo_estado: 'devuelta', numero_guia_despacho: 'GD-77', observaciones: '' })
  expect((await change({ nuevo_estado: 'atendida' })).props.errors.nuevo_estado).toMatch('Ya fue')

  const { serie } = (await warehouse.visit(`/qpl/inventario/${taken.id}`)).props
  expect(serie.historial.map(({ estado }: { estado: string }) => estado).slice(-3)).toEqual([
    'atendida',
    'retirada',
    'devuelta',
  ])
  expect(serie.historial.at(-1)).toMatchObject({ numero_guia_despacho: 'GD-77', usuario: expect.any(String) })
})

it('shows nobody the tickets of other providers, and answers only what is open', async () => {
  const provider = await server.signIn('proveedor')
  const { tickets } = (await provider.visit(`${AT}?per_page=100`)).props
  expect(tickets.data.every(({ id_proveedor }: { id_proveedor: number }) => id_proveedor === 1)).toBe(true)
  for (const address of [`${AT}/20009`, `${AT}/20009/resumen`]) {
    expect((await provider.json('GET', address)).status).toBe(404)
  }
  expect((await provider.json('POST', `${AT}/20009/confirmar`, { horario_seleccionado: 1 })).status).toBe(404)
  expect((await provider.json('GET', '/qpl/inventario')).status).toBe(403)

  await provider.visit(`${AT}/20001`)
  const slot = { fecha: dayIn(5), hora_inicio: '10:00', hora_fin: '12:00' }
  const refusal = { motivo_rechazo: 'Sin camioneta', horarios_alternativos: [slot] }
  for (const wrong of [{ hora_fin: '09:00' }, { fecha: dayIn(-1) }]) {
    const impossible = { ...refusal, horarios_alternativos: [{ ...slot, ...wrong }] }
    const { errors } = (await provider.send('POST', `${AT}/20001/rechazar`, impossible)).props
    expect(errors['horarios_alternativos.0']).toBeDefined()
  }
  const { ticket } = (await provider.send('POST', `${AT}/20001/rechazar`, refusal)).props
  expect(ticket).toMatchObject({ estado: 'rechazado', horario_propuesto_1: slot })
  const late = await provider.send('POST', `${AT}/20001/confirmar`, { horario_seleccionado: 1 })
  expect(late.props.flash.error).toMatch('ya no espera')

  // The merchant accepts, and the desk's calendar knows the day.
  await server.control('clock', { offset: 60_000 })
  const desk = await server.signIn('coordinador')
  const { incidentes } = (await desk.visit('/qpl/calendario/prioridades')).props
  expect(incidentes).toContainEqual(expect.objectContaining({ id: 21001, fecha: slot.fecha }))
})

it('the desk plans for the time that a provider has confirmed, not for the last one that was offered', async () => {
  const agent = await server.signIn('agente')
  const provider = await server.signIn('proveedor')
  const { ticket } = (await provider.visit(`${AT}/20000`)).props
  await agent.visit('/qpl/incidentes/21000')
  for (const numero_fecha of [1, 2])
    await agent.send('POST', '/qpl/incidentes/21000/fechas-agendamiento', {
      numero_fecha: String(numero_fecha),
      ...ticket[`fecha_hora_${numero_fecha}`],
    })
  await provider.send('POST', `${AT}/20000/confirmar`, { horario_seleccionado: 1 })
  const desk = await server.signIn('coordinador')
  const { incidentes } = (await desk.visit('/qpl/calendario/prioridades')).props
  expect(incidentes).toContainEqual(expect.objectContaining({ id: 21000, ...ticket.fecha_hora_1 }))
})

it('a pick-up that waited on a phone takes no terminal out of the warehouse again', async () => {
  const picked = new Date(Date.now() - 3_600_000).toISOString()
  const warehouse = await server.signIn('bodega')
  const entry = async () => (await warehouse.visit('/qpl/inventario?search=QX20004')).props.series.data[0]
  const desk = await server.signIn('coordinador')
  await desk.visit('/qpl/inventario')
  await desk.send('POST', '/qpl/inventario', { serie: 'QX20004', id_incidente: 21004 })
  await warehouse.json('POST', '/qpl/inventario/scan-retirar', { serie: 'QX20004' })

  const provider = await server.signIn('proveedor')
  await provider.visit(`${AT}/20004`)
  const sent = pickup({ exitoso: '1', numero_serie: 'QX20004' })
  await provider.send('POST', `${AT}/20004/confirmar-retiro`, sent, { 'X-Queued-At': picked })
  const taken = await entry()
  expect(taken).toMatchObject({ estado: 'retirada', tecnico_id: 82 })
  const { serie } = (await warehouse.visit(`/qpl/inventario/${taken.id}`)).props
  expect(serie.historial.map(({ estado }: { estado: string }) => estado).slice(-2)).toContain('retirada')
  expect(serie.historial).toContainEqual(expect.objectContaining({ estado: 'atendida', fecha: picked }))
})

it('takes no terminal from the warehouse, and none from another merchant unless it was looked at again', async () => {
  const provider = await server.signIn('proveedor')
  const warehouse = await server.signIn('bodega')
  const find = async (serie: string) =>
    (await warehouse.visit(`/qpl/inventario?search=${serie}`)).props.series.data[0]
  const { data: kept } = (await warehouse.visit('/qpl/inventario?estado=retirada')).props.series
  const { serie } = kept[0]
  await provider.visit(`${AT}/20002`)
  const end = async (fields: object) =>
    (await provider.send('POST', `${AT}/20002/confirmar-retiro`, pickup({ exitoso: '1', ...fields }))).props

  const stored = await end({ numero_serie: serie, serie_segura: '1' })
  expect(stored.errors).toEqual({ numero_serie: `La serie ${serie} ya está en bodega.` })
  expect(await find(serie)).toEqual(kept[0])

  const strange = await end({ numero_serie: 'PX5001' })
  expect(strange.errors.serie_segura).toMatch('Esta serie es de otro comercio.')
  expect((await end({ numero_serie: 'PX5001', serie_segura: '1' })).ticket.estado).toBe('completado')
  expect(await find('PX5001')).toMatchObject({ estado: 'atendida' })
})

it('lets a provider end a visit whose terminal the warehouse has already received', async () => {
  const [provider, warehouse, agent] = await Promise.all(
    ['proveedor', 'bodega', 'agente'].map(name => server.signIn(name)),
  )
  await agent!.visit('/qpl/incidentes/21002')
  await agent!.send('POST', '/qpl/incidentes/21002/series', { serie: 'QX20002' })
  await warehouse!.json('POST', '/qpl/inventario/scan-retirar', { serie: 'QX20002' })
  await provider!.visit(`${AT}/20002`)
  const sent = pickup({ exitoso: '1', numero_serie: 'QX20002' })
  const { errors, ticket } = (await provider!.send('POST', `${AT}/20002/confirmar-retiro`, sent)).props
  expect([errors, ticket.estado]).toEqual([{}, 'completado'])
  const { series } = (await warehouse!.visit('/qpl/inventario?search=QX20002')).props
  expect(series.data).toMatchObject([{ estado: 'retirada' }])

  // It lies there now: no other incident waits for it.
  await agent!.visit('/qpl/incidentes/21000')
  const again = await agent!.send('POST', '/qpl/incidentes/21000/series', { serie: 'qx20002' })
  expect(again.props.errors.serie).toMatch(/ya está en el inventario: Retirada, QPL-/)
})

it('sends nobody out for an incident that the desk has closed, and still takes what was fetched', async () => {
  const agent = await server.signIn('agente')
  const close = (incident: number) =>
    agent.send('POST', `/qpl/incidentes/${incident}/cambiar-estado`, {
      estado: 'irrecuperable',
      motivo_baja: 'Se perdió',
    })
  const technician = await server.signIn('tecnico')
  const own = async () =>
    (await technician.visit('/qpl/mi-panel/mis-incidentes')).props.registros
      .filter(({ _tipo }: { _tipo: string }) => _tipo === 'ticket')
      .map(({ id }: { id: number }) => id)
  const before = await own()
  for (const incident of [21000, 21002, 5801]) await close(incident)
  expect(await own()).toEqual(before.filter((id: number) => id !== 5001))

  const provider = await server.signIn('proveedor')
  const { data } = (await provider.visit(`${AT}?estado=cancelado&sort_by=created_at`)).props.tickets
  expect(data.map(({ id }: { id: number }) => id)).toEqual([20008, 20002, 20000])
  const late = await provider.send('POST', `${AT}/20000/confirmar`, { horario_seleccionado: 2 })
  expect(late.props.flash.error).toMatch('ya está cerrado')
  await provider.visit(`${AT}/20002`)
  const fetched = pickup({ exitoso: '1', numero_serie: 'QX20002' })
  const { ticket } = (await provider.send('POST', `${AT}/20002/confirmar-retiro`, fetched)).props
  expect(ticket).toMatchObject({
    estado: 'completado',
    incidente_velora: { resultado_cierre: 'irrecuperable' },
  })
})
