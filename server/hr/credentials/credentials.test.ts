// @vitest-environment node
import { expect, it } from 'vitest'
import { dayIn } from '../../core/days'
import { startTestServer } from '../../core/testing'

/**
 * One server serves all the tests below, so what a test stores stays for the next; that is why the
 * first two delete their cards at the end.
 */
const server = await startTestServer()
/**
 * tecnico2 is the account of person 6, the one whom the demo data leaves without a card.
 */
const [admin, javiera] = await Promise.all(['admin', 'tecnico2'].map(name => server.signIn(name)))

const api = '/rrhh/api/credenciales'
const card = { nombre_colaborador: 'Javiera Pizarro Lagos', pais: 'chile', cargo: 'Técnica' }
/**
 * Reads the flag that tellHolder() keeps on the person, not the cards themselves, so it also
 * proves that the flag follows each change.
 */
const hasCard = async () => (await javiera!.visit('/dashboard')).props.auth.user.tieneCredencial
/**
 * The address in the QR code is absolute; the client is given its path alone.
 */
const check = async (address: string) => (await javiera!.visit(new URL(address).pathname)).props

it('whoever gets a card has it in the menu, and strangers see whether it counts', async () => {
  expect(await hasCard()).toBe(false)
  const person = (await admin!.visit('/rrhh/generador-credenciales')).props.colaboradores.find(
    ({ id }: { id: number }) => id === 6,
  )
  // A row of a file names nobody: the document does, with or without dots.
  const documento_numero = person.documento_numero.replaceAll('.', '')
  const { data } = await admin!.json('POST', `${api}/guardar`, { ...card, documento_numero })
  const { id, qr_data, tipo_documento, usuario_colaborador_id } = data.credencial
  // No holder was sent: the 6 comes from holderOf(), which matched the document although its dots
  // had been removed.
  expect({ tipo_documento, usuario_colaborador_id }).toEqual({
    tipo_documento: 'RUT',
    usuario_colaborador_id: 6,
  })
  expect(await hasCard()).toBe(true)
  expect((await javiera!.visit('/mi-panel/mi-credencial')).props.credencial.id).toBe(id)
  expect(await check(qr_data)).toMatchObject({ valida: true, titular: { empresa: 'Servicios Andes SpA' } })

  // A card ends with the work of its holder.
  const { people } = await import('../../accounts/users/records')
  const isValid = async () => (await admin!.visit(new URL(qr_data).pathname)).props.valida
  // Changes the account directly, while the card itself stays 'activa': validity is worked out at
  // each check.
  people.of(2).update(6, { estado_usuario: 'Inactivo' })
  expect(await isValid()).toBe(false)
  people.of(2).update(6, { estado_usuario: 'Activo' })
  const endOn = (fecha_termino: string) => admin!.json('PUT', '/rrhh/colaboradores/6', { fecha_termino })
  await endOn(dayIn(-1))
  expect(await isValid()).toBe(false)
  // The last day of a contract still counts: the check asks whether the end lies before today, so
  // yesterday fails and today passes.
  await endOn(dayIn(0))
  expect(await isValid()).toBe(true)

  // An edit that names nobody takes the card from nobody.
  await admin!.json('PUT', `${api}/actualizar/${id}`, { ...card, usuario_colaborador_id: null })
  expect(await hasCard()).toBe(true)

  await admin!.json('PUT', `${api}/estado/${id}`, { estado: 'revocada' })
  expect(await hasCard()).toBe(false)
  expect(await check(qr_data)).toMatchObject({ valida: false, titular: { nombre: card.nombre_colaborador } })
  // A card that doesn't count shows the name of its holder and no contact details.
  expect((await check(qr_data)).titular.correo).toBeUndefined()
  await admin!.json('DELETE', `${api}/eliminar/${id}`)
  // With the card deleted the code matches nothing, so there isn't even a name to show.
  expect((await check(qr_data)).titular).toBeFalsy()
})

it('the photo of a card is seen by its holder, by those who make cards, and on the public check', async () => {
  const body = new FormData()
  body.append('foto', new File([new Uint8Array([0xff, 0xd8, 0xff])], 'cara.jpg', { type: 'image/jpeg' }))
  const foto_url = (await admin!.json('POST', `${api}/foto`, body)).data.url
  const { data } = await admin!.json('POST', `${api}/guardar`, {
    ...card,
    foto_url,
    usuario_colaborador_id: 6,
  })
  const people = [admin!, javiera!, await server.signIn('tecnico'), server.visitor()]
  const status = (address: string) =>
    Promise.all(people.map(async client => (await client.request('GET', address)).status))
  // In the order of people: the maker of cards, the holder, another technician, and a visitor
  // without a session. The refused ones get 404, not 403.
  expect(await status(foto_url)).toEqual([200, 200, 404, 404])
  const { foto } = (await check(data.credencial.qr_data)).titular
  // The public check gives out a signed address for the same photo, and that one opens for all
  // four.
  expect(await status(foto.replace(server.url, ''))).toEqual([200, 200, 200, 200])
  await admin!.json('DELETE', `${api}/eliminar/${data.credencial.id}`)
})

it('a number that somebody took meanwhile costs nobody their card', async () => {
  const { numero } = (await admin!.json('GET', `${api}/proximo-numero`)).data
  const store = async () =>
    (await admin!.json('POST', `${api}/guardar`, { ...card, numero_credencial: numero })).data.credencial
  // Stored one after the other with the same wanted number: the first keeps it, the second is
  // saved all the same under the next free one.
  const [first, second] = [await store(), await store()]
  expect(first.numero_credencial).toBe(numero)
  expect(second.numero_credencial).not.toBe(numero)
})

it('only human resources make cards, with a design that can be read', async () => {
  expect((await javiera!.json('POST', `${api}/guardar`, card)).status).toBe(403)
  expect((await javiera!.json('GET', `${api}/ver/1`)).status).toBe(403)
  // A lone brace can't be parsed, so isJson() answers with its complaint under the field's own
  // name.
  const broken = await admin!.json('POST', `${api}/guardar`, { ...card, datos_json: '{' })
  expect(broken.data.errors.datos_json).toBeDefined()
})
