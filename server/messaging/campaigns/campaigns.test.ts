// @vitest-environment node
import { beforeAll, expect, it } from 'vitest'
import { asTenant } from '../../core/context'
import { startTestServer } from '../../core/testing'
import { merge } from '../../crm/merge'
import { contacts as contactRecords } from '../../crm/records'
import { templateDesigns } from '../templates'

/**
 * One server and its data serve all the tests, which run in order. The first three share what
 * earlier ones left behind; the later three begin anew.
 */
const server = await startTestServer()
const agent = await server.signIn('agente')
let coordinator = await server.signIn('coordinador')
/**
 * The reset is followed by a new sign-in. The helpers below read coordinator when they are called,
 * so they use the new session. The agent isn't signed in again, and only the first test uses it.
 */
const beginAnew = async () => {
  await server.control('reset', {})
  coordinator = await server.signIn('coordinador')
}

const URL = '/crm/herramientas/campanas'
const MAIL = { canal: 'email', condicion_tipo: 'siempre', dias_espera: 0, horas_espera: 0 }
/**
 * No value belongs to {{nada}}: the second test checks that no braces are left in the mail that
 * people get.
 */
const first = {
  ...MAIL,
  asunto: 'Hola {{nombre}}',
  cuerpo_html: '<p>{{empresa}} {{nada}} {{link_desuscripcion}}</p>',
}
type Row = Record<string, unknown>

let template: number
let contacts: { id: number; email?: string }[]
// Only contacts with both an email and a phone are kept, so that a step by either channel can
// reach them. The last test still uses these ids and the template's after a reset, which therefore
// has to bring the same ones back.
beforeAll(async () => {
  const { props } = await coordinator.visit(`${URL}/create`)
  template = props.whatsappTemplates[0].id
  const { data } = await coordinator.json('GET', `${URL}/contactos?per_page=60`)
  contacts = data.data.filter(({ email, telefono }: Row) => email && telefono)
})

/**
 * Stores a campaign with one valid email step unless the changes say otherwise. The store route
 * answers with a redirect to the campaign's page, and the returned campana, with the ids that its
 * steps were given, comes from the props there.
 */
const create = async (changes: object) => {
  const body = { nombre: 'Prueba', tipo: 'mixta', pasos: [first], ...changes }
  const { props } = await coordinator.send('POST', URL, body)
  return props.campana
}
/**
 * Reads just the first page of a section, at most 25 rows. Sends and activity come newest first.
 */
const rows = async (id: number, section: string): Promise<Row[]> =>
  (await coordinator.visit(`${URL}/${id}?seccion=${section}`)).props.filas.data
const press = (id: number, action: string) => coordinator.json('POST', `${URL}/${id}/${action}`)

it('says at each step what it lacks, and sends the first one at once', async () => {
  // The body has only tags and a space, which counts as empty, while the subject is filled in and
  // so isn't complained of.
  const waits = {
    ...MAIL,
    condicion_tipo: 'no_abierto',
    dias_espera: 5,
    asunto: 'A',
    cuerpo_html: '<p> </p>',
  }
  const body = { nombre: 'Prueba', tipo: 'mixta', pasos: [waits, { ...MAIL, canal: 'whatsapp' }] }
  const { data } = await coordinator.json('POST', URL, body)
  expect(Object.keys(data.errors)).toEqual(['pasos.0.cuerpo_html', 'pasos.1.whatsapp_template_id'])
  const campaign = await create({ pasos: [{ ...waits, cuerpo_html: '<p>B</p>' }] })
  // Nothing comes before the first step, so its condition and its five days are dropped when it is
  // stored.
  expect(campaign.pasos[0]).toMatchObject({ condicion_tipo: 'siempre', dias_espera: 0 })
  // Nobody has been added yet, so the campaign can't begin.
  expect((await press(campaign.id, 'iniciar')).data.message).toContain('destinatarios')
  expect((await agent.json('POST', `${URL}/${campaign.id}/iniciar`)).status).toBe(403)
})

it('writes to each person once, by mail and in the chat, where the answer counts', async () => {
  const [one] = contacts
  const pasos = [first, { ...MAIL, canal: 'whatsapp', dias_espera: 2, whatsapp_template_id: template }]
  // The same contact is given twice and has to end up as one recipient.
  const { id, pasos: stored } = await create({ pasos, contacto_qpl_ids: [one!.id, one!.id] })
  expect((await rows(id, 'destinatarios')).length).toBe(1)

  await press(id, 'iniciar')
  // The campaign is active by now, so demand() refuses the second press and names the state.
  expect((await press(id, 'iniciar')).data.message).toContain('activa')
  // Whoever was writing at it keeps the form.
  expect((await coordinator.visit(`${URL}/${id}/edit`)).props.campana.estado).toBe('activa')
  await server.control('clock', { offset: 5000 })
  // toMatchObject() also compares the length of a list: the chat message, due two days later,
  // mustn't be here yet.
  expect(await rows(id, 'envios')).toMatchObject([{ canal: 'email', numero_paso: 1 }])
  const mail = (await server.control('outbox')).findLast(({ to }: Row) => to === one!.email)
  expect(mail.subject).not.toContain('{{')
  // The key in the link begins with 2, the tenant. The page for leaving reads it from there, as
  // nobody is signed in.
  expect(mail.text).toMatch(/<p>[^{]+\/campanas\/baja\/2-[^{]+<\/p>/)

  // What some have got stays as it is for the others.
  await press(id, 'pausar')
  // The step goes back with its stored id, so it is recognised as the one that went out, and its
  // new subject is refused.
  const changed = { nombre: 'Prueba', tipo: 'mixta', pasos: [{ ...stored[0], asunto: 'Otro' }, stored[1]] }
  expect((await coordinator.json('PUT', `${URL}/${id}`, changed)).data.message).toContain('ya se envió')
  // The second step is due by now, but a paused campaign sends nothing until it is begun again.
  await server.control('clock', { offset: 3 * 86_400_000 })
  expect((await rows(id, 'envios')).length).toBe(1)
  await press(id, 'iniciar')
  await server.control('clock', { offset: 3 * 86_400_000 + 5000 })
  expect(await rows(id, 'envios')).toMatchObject([{ canal: 'whatsapp' }, { canal: 'email' }])

  const [{ telefono }] = (await rows(id, 'destinatarios')) as [Row]
  await server.webhook('/whatsapp/webhook', { empresa_id: 2, telefono, mensaje: 'Me interesa' })
  expect((await rows(id, 'actividad')).map(({ tipo }) => tipo)).toContain('respondido')
  const figures = async (of: number) => (await coordinator.visit(`${URL}/${of}`)).props.cifras
  const { events } = await import('./records')
  const read = { campana_id: id, destinatario_id: (await rows(id, 'destinatarios'))[0]!.id }
  // One person reads in both channels: two events of different kinds, yet one reader.
  for (const tipo of ['abierto', 'whatsapp_read']) events.of(2).create({ ...read, tipo } as never)
  expect(await figures(id)).toMatchObject({ lectores: 1 })

  const leave = /\/campanas\/baja\/[\w-]+/.exec(mail.text)![0]
  // Opening the link changes nothing; a POST to the same address does.
  await server.visitor().request('GET', leave)
  expect(await rows(id, 'destinatarios')).not.toMatchObject([{ estado: 'desuscrito' }])
  await server.visitor().request('POST', leave)
  expect(await rows(id, 'destinatarios')).toMatchObject([{ estado: 'desuscrito' }])
  // Whoever left is taken into a later campaign as already unsubscribed. The event stays with the
  // campaign whose link was used, so only that one counts it.
  const next = await create({ contacto_qpl_ids: [one!.id] })
  expect(await rows(next.id, 'destinatarios')).toMatchObject([{ estado: 'desuscrito' }])
  expect((await figures(id)).personas_por_evento.desuscrito).toBe(1)
  expect((await figures(next.id)).personas_por_evento.desuscrito).toBeUndefined()
})

it('adds companies and contacts of the CRM that have an address, and says who was left out', async () => {
  const { id } = await create({ tipo: 'email' })
  const add = (path: string, body: object) =>
    coordinator.send('POST', `${URL}/${id}/destinatarios/${path}`, body)
  // The repeated 1 is dropped without a word; only the id that doesn't exist counts as left out.
  const { props } = await add('crm', { contacto_ids: [1, 1, 999_999] })
  expect(props.flash.success).toBe('1 destinatario agregado; 1 quedó fuera.')
  expect((await add('crm', { contacto_ids: [1] })).props.flash.warning).toContain('1 quedó fuera')
  // What was left out adds up over several requests until somebody closes the notice: one from the
  // first, one from the second.
  const { campana } = (await add('empresa', { empresa_ids: [2] })).props
  expect(campana).toMatchObject({
    destinatarios_count: 2,
    omitidos: [
      { motivo: 'No existe.', total: 1, nombres: ['Contacto #999999'] },
      { motivo: 'Ya está en esta campaña.', total: 1 },
    ],
  })
  const [one] = await rows(id, 'destinatarios')
  const change = (word: string) => coordinator.json('POST', `${URL}/${id}/destinatarios/${one!.id}/${word}`)
  await change('quitar')
  expect((await rows(id, 'destinatarios'))[0]).toMatchObject({ estado: 'excluido' })
  expect((await change('quitar')).data.message).toContain('excluido')
  await change('incluir')
  // No step has reached this person, so they come back as pending and not as under way.
  expect((await rows(id, 'destinatarios'))[0]).toMatchObject({ estado: 'pendiente', motivo: null })
  const closed = await coordinator.send('POST', `${URL}/${id}/omitidos/cerrar`)
  expect(closed.props.campana.omitidos).toEqual([])

  // A copy has no recipients yet: merchants' contacts can be added to it too.
  const copy = (await coordinator.send('POST', `${URL}/${id}/duplicar`)).props.campana
  const merchant = contacts[0]!.id
  await coordinator.send('POST', `${URL}/${copy.id}/destinatarios/comercio`, {
    contacto_qpl_ids: [merchant],
  })
  expect(await rows(copy.id, 'destinatarios')).toMatchObject([{ qpl_contacto_id: merchant }])
  const offered = await coordinator.json('GET', `${URL}/contactos?tipo=empresa&search=aromos`)
  expect(offered.data.data).toMatchObject([{ id: expect.any(Number), contacto: expect.any(String) }])

  const { data } = await coordinator.json('GET', `${URL}/contactos?per_page=60`)
  const silent = data.data.find(({ email }: Row) => !email)
  const other = await create({ tipo: 'email', contacto_qpl_ids: [silent.id] })
  expect(await rows(other.id, 'destinatarios')).toMatchObject([
    { estado: 'excluido', motivo: 'No tiene email.' },
  ])
  // An excluded recipient doesn't count: a new campaign needs at least one who is pending.
  expect((await press(other.id, 'iniciar')).data.message).toContain('Agrega destinatarios')
})

it('writes nothing twice to an address, whatever becomes of its people meanwhile', async () => {
  await beginAnew()
  const address = (name: string) => `${name}@campana.test`
  const [ana, eva, leo, sol] = asTenant(2, () =>
    ['ana', 'eva', 'leo', 'sol'].map(
      nombre => contactRecords.create({ nombre, email: address(nombre), valores_custom: [] } as never).id,
    ),
  ) as [number, number, number, number]
  const ids = { contacto_ids: [ana, eva, leo, sol] }
  const pasos = [
    { ...first, asunto: 'Uno' },
    { ...first, asunto: 'Dos', dias_espera: 1 },
  ]
  const campaign = await create({ tipo: 'email', pasos })
  // Gets the same four people now but begins only after their records have changed, which shows
  // that addresses are compared at sending and not just when people are added.
  const beside = await create({ tipo: 'email', pasos: [{ ...first, asunto: 'Otra' }] })
  for (const { id } of [campaign, beside])
    await coordinator.send('POST', `${URL}/${id}/destinatarios/crm`, ids)
  const got = async (subject: string) => {
    const mails: Row[] = await server.control('outbox')
    return mails.filter(mail => mail.subject === subject && String(mail.to).endsWith('@campana.test'))
  }
  // They go out in short rounds.
  const sentTo = (subject: string) => expect.poll(async () => (await got(subject)).map(({ to }) => to))
  const start = 10 * 86_400_000
  await server.control('clock', { offset: start })
  await press(campaign.id, 'iniciar')
  // The restart falls between the press and the first round, so what is due has to be found again
  // afterwards.
  await server.restart()
  await server.control('clock', { offset: start + 5000 })
  await sentTo('Uno').toEqual(['ana', 'eva', 'leo', 'sol'].map(address))

  // One leaves, two turn out to be one person, and another's address was written wrongly.
  const mail = (await got('Uno'))[3]!
  await server.visitor().request('POST', /\/campanas\/baja\/[\w-]+/.exec(String(mail.text))![0])
  asTenant(2, () => {
    merge('contacto', eva, leo)
    contactRecords.update(ana, { email: address('eva') })
  })
  // By now ana, eva and leo share eva's address, and sol has left. Adding all four again mustn't
  // start anybody over: 'Uno' stays at four mails, and 'Dos' goes to eva's address once.
  await coordinator.send('POST', `${URL}/${campaign.id}/destinatarios/crm`, ids)
  await server.control('clock', { offset: start + 2 * 86_400_000 })
  await sentTo('Dos').toEqual([address('eva')])
  expect((await got('Uno')).length).toBe(4)
  await press(beside.id, 'iniciar')
  await server.control('clock', { offset: start + 2 * 86_400_000 + 5000 })
  await sentTo('Otra').toEqual([address('eva')])
})

it('writes to nobody who has left another campaign, whichever way they come back', async () => {
  await beginAnew()
  const [ida, tomas] = asTenant(2, () =>
    ['ida', 'tomas'].map(
      nombre =>
        contactRecords.create({ nombre, email: `${nombre}@baja.test`, valores_custom: [] } as never).id,
    ),
  ) as [number, number]
  const add = (id: number, contacto_ids: number[]) =>
    coordinator.send('POST', `${URL}/${id}/destinatarios/crm`, { contacto_ids })
  const [{ id }, other] = [await create({ tipo: 'email' }), await create({ tipo: 'email' })]
  await add(id, [ida, tomas])
  const [one] = await rows(id, 'destinatarios')
  const change = (word: string) => coordinator.json('POST', `${URL}/${id}/destinatarios/${one!.id}/${word}`)
  // The first person is taken out by hand here, and later leaves by the link of the other
  // campaign. 'incluir' then has to refuse, though they never left this one.
  await change('quitar')

  await add(other.id, [ida])
  await press(other.id, 'iniciar')
  await server.control('clock', { offset: 5000 })
  const mail = (await server.control('outbox')).findLast(({ to }: Row) => to === 'ida@baja.test')
  await server.visitor().request('POST', /\/campanas\/baja\/[\w-]+/.exec(mail.text)![0])
  expect((await change('incluir')).data.message).toContain('pidió no recibir más mensajes')

  // The other one turns out to have the same address.
  asTenant(2, () => contactRecords.update(tomas, { email: 'ida@baja.test' }))
  // The second person is still pending, so the campaign can begin. That their new address belongs
  // to somebody who left has to be noticed before anything goes out.
  await press(id, 'iniciar')
  await server.control('clock', { offset: 10_000 })
  expect(await rows(id, 'envios')).toEqual([])
  expect(await rows(id, 'destinatarios')).toMatchObject([{ estado: 'excluido' }, { estado: 'desuscrito' }])
})

it("waits for a template that can't be sent for now, and passes nobody over", async () => {
  await beginAnew()
  const state = async (id: number) => (await coordinator.visit(`${URL}/${id}`)).props.campana.estado
  const [one] = contacts
  const message = { ...MAIL, canal: 'whatsapp', whatsapp_template_id: template }
  // Chat, mail, chat: both chat steps use one template, so losing it touches a step that is done
  // and one still to come.
  const pasos = [message, { ...first, dias_espera: 1 }, { ...message, dias_espera: 1 }]
  const { id, pasos: stored } = await create({ pasos, contacto_qpl_ids: [one!.id] })
  await press(id, 'iniciar')
  const days = (count: number) => server.control('clock', { offset: count * 86_400_000 + 5000 })
  await days(0)
  const sent = () => expect.poll(async () => (await rows(id, 'envios')).map(({ estado }) => estado))
  await sent().toEqual(['enviado'])

  // Somebody corrects its text: WhatsApp has to look at it again.
  const review = (estado: string) =>
    asTenant(2, () => void templateDesigns.update(template, { estado } as never))
  review('PENDING')
  // The mail in between needs no template and goes out although that one is under review.
  await days(2)
  await sent().toHaveLength(2)
  await days(4)
  // The third step is due and its template isn't approved, so the campaign pauses itself and sends
  // nothing.
  await expect.poll(() => state(id)).toBe('pausada')
  expect(await rows(id, 'envios')).toHaveLength(2)
  expect((await press(id, 'iniciar')).data.message).toContain('plantilla')
  // The first step had the same one, and nobody waits for it any more.
  const { data } = await coordinator.json('PUT', `${URL}/${id}`, {
    nombre: 'Prueba',
    tipo: 'mixta',
    pasos: stored,
  })
  expect(Object.keys(data.errors)).toEqual(['pasos.2.whatsapp_template_id'])
  review('APPROVED')
  await press(id, 'iniciar')
  await days(5)
  // After the approval and a new begin the third step goes out. The empty objects stand for the
  // two earlier sends, which only have to be there.
  expect(await rows(id, 'envios')).toMatchObject([{ numero_paso: 3, estado: 'enviado' }, {}, {}])
})
