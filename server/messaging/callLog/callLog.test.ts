// @vitest-environment node
import { expect, it } from 'vitest'
import type { CatalogProduct } from '@/messaging/model/catalogue'
import { asTenant } from '../../core/context'
import { today } from '../../core/days'
import { startTestServer } from '../../core/testing'
import { inboxMessages } from '../officialInbox/records'

const server = await startTestServer()
/**
 * The two differ in permissions: the administrator may change rates and settings, while the
 * coordinator's attempt at a rate is refused further down.
 */
const [admin, coordinator] = await Promise.all(['admin', 'coordinador'].map(name => server.signIn(name)))

const URL = '/whatsapp/llamadas'

it('keeps what a call cost until somebody asks for new figures', async () => {
  // The search decodes to "+54 911", and the log looks for its digits, 54911.
  const costs = async () => (await coordinator!.visit(`${URL}?search=%2B54 911`)).props.estadisticas
  const before = await costs()
  expect(before.total).toBeGreaterThan(0)
  const rate = { pais_codigo: 'AR', pais_nombre: 'Argentina', tarifa_por_minuto: 1 }
  const { props } = await admin!.send('POST', `${URL}/tarifas`, rate)
  // The wording proves that a rate for AR was there already, so this request updated it; the next
  // line checks that no second one appeared.
  expect(props.flash.success).toContain('reemplaza')
  expect(props.tarifas.filter((one: typeof rate) => one.pais_codigo === 'AR')).toHaveLength(1)
  // Costs are stored in each call, so a new rate alone must leave the figures as they were.
  expect(await costs()).toEqual(before)
  await admin!.send('POST', `${URL}/recalcular-costos`)
  const after = await costs()
  expect(after.costo_total_formateado).not.toBe(before.costo_total_formateado)

  expect((await coordinator!.json('POST', `${URL}/tarifas`, rate)).status).toBe(403)
  // The export has to obey the same filters as the page: with status=ended, no missed call may
  // appear.
  const file = await (await coordinator!.request('GET', `${URL}/exportar?search=54911&status=ended`)).text()
  expect(file).toContain('Finalizada')
  expect(file).not.toContain('Perdida')
})

it('answers for the asked period, and refuses half hours of a month', async () => {
  const ask = (query: string) => coordinator!.json('GET', `/whatsapp/analiticas/datos?${query}`)
  const { data } = await ask(`desde=2026-01-01&hasta=${today()}&granularidad=MONTH`)
  expect(data.periodo).toMatchObject({ desde: '2026-01-01', granularidad: 'MONTH' })
  // The same period that months accept is too long for half hours, and the message names the
  // limit.
  expect((await ask(`desde=2026-01-01&hasta=${today()}&granularidad=HALF_HOUR`)).data.message).toContain(
    '7 días',
  )
  // A period that ends before it starts is refused.
  expect((await ask(`desde=${today()}&hasta=2026-01-01&granularidad=DAY`)).status).toBe(422)
})

it('neither hears from a blocked number nor reaches it until it is free again', async () => {
  const write = () =>
    server.webhook('/whatsapp/webhook', { empresa_id: 2, telefono: '56977001122', mensaje: 'Oferta' })
  // The conversation must be opened before blocking, because the call and the answer below need
  // its id.
  const { conversacion_id } = (await write()).data
  const blocked = '/whatsapp/contactos-bloqueados'
  const { props } = await admin!.send('POST', blocked, { telefono: '+56 9 7700 1122' })
  const [{ id }] = props.bloqueados.data
  // While blocked, the webhook still reports success but returns no message; the last line of this
  // test sees contenido come back.
  expect((await write()).data).toEqual({ success: true })
  // Without the country code it is still the same number, so blocking it twice is refused.
  expect((await admin!.json('POST', blocked, { telefono: '977001122' })).status).toBe(422)
  const call = { to: '+56977001122', conversacion_id }
  expect((await coordinator!.json('POST', '/whatsapp/llamadas/iniciar', call)).status).toBe(422)
  const answer = { conversacion_id, mensaje: 'No, gracias' }
  const { mensaje } = (await coordinator!.json('POST', '/whatsapp/chat-oficial/enviar-mensaje', answer)).data
  // Reading a collection outside a request needs the company named; 2 is the one the webhook wrote
  // to.
  const stateOf = () => asTenant(2, () => inboxMessages.find(mensaje.id)?.estado)
  // Unlike the call, the message is accepted at first and fails only later, hence the polling for
  // up to five seconds.
  await expect.poll(stateOf, { timeout: 5000 }).toBe('failed')
  await admin!.send('DELETE', `${blocked}/${id}`)
  expect((await write()).data.contenido).toBe('Oferta')
})

it('takes a catalogue only for a number that there is, and photos that the platform shows', async () => {
  const url = '/whatsapp/catalogo/configuracion'
  const sent = { catalog_id: '123456789012345', phone_number_id: '999' }
  expect((await admin!.json('POST', url, sent)).data.errors.phone_number_id[0]).toContain('no existe')
  // The spread comes first so that the known number replaces the unknown 999.
  const { props } = await admin!.send('POST', url, { ...sent, phone_number_id: '562200410001' })
  expect(props.configuracion.catalog_id).toBe(sent.catalog_id)
  const synchronise = async () => (await admin!.send('POST', '/whatsapp/catalogo/sincronizar')).props
  // The new settings synchronise by themselves as well, and may be first.
  const { productos } = await synchronise()
  const availabilityOf = (id: string) =>
    productos.data.find((product: CatalogProduct) => product.retailer_id === id)?.availability
  expect(['VEL-1006', 'VEL-1007'].map(availabilityOf)).toEqual(['in stock', 'out of stock'])
  // Nothing changed since the previous run, so a second one has nothing to bring.
  expect((await synchronise()).flash.success).toContain('ya estaba al día')
  // These settings are saved although the catalogue does not exist; the error appears on
  // synchronising.
  await admin!.send('POST', url, { ...sent, catalog_id: '99999', phone_number_id: '562200410001' })
  expect((await synchronise()).flash.error).toContain('no encontró el catálogo 99999')

  const body = new FormData()
  // Both the name and the content are those of a PDF.
  body.append('photo', new File(['%PDF-1.7'], 'foto.pdf'))
  const refused = await admin!.json('POST', '/whatsapp/business-profile/upload-photo', body)
  expect(refused.data.error).toContain('JPG o PNG')
})
