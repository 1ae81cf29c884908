/*
 * Runs the proposal routes against a test server, signed in as an agent and, for stored files, as
 * customers and a stranger too. The tests share that server and its records, so what one of them
 * creates is there for the next. They cover numbering and sending, the addressee of a template,
 * the conversion of uploads, and who can open a stored document until its proposal is deleted.
 */
import { CFB } from '@e965/xlsx'
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const agent = await server.signIn('agente')
/**
 * The content is plain text whatever the name says, which lets a test pair a name with bytes that
 * don't fit it.
 */
const upload = (name: string, content: string) => {
  const body = new FormData()
  body.append('documento', new File([content], name))
  return agent.json('POST', '/crm/propuestas/convertir-documento', body)
}

it('numbers a proposal, in its title and text too when the number was taken meanwhile', async () => {
  const { data } = await agent.json('POST', '/crm/propuestas/procesar-plantilla-base', { deal_id: 3 })
  const { numero_propuesta, variables } = data
  expect(variables).toMatchObject({ NOMBRE_EMPRESA: 'Hotel Mirador del Ancla', MONTO_TOTAL: '$5.446.630' })
  expect(variables).not.toHaveProperty('TIEMPO_ESTIMADO')
  // The number stands in the title and the text as well, so that the test sees whether all three
  // change together.
  const offer = {
    crm_deal_id: 3,
    titulo: `Propuesta ${numero_propuesta}`,
    contenido_propuesta: `<p>${numero_propuesta}</p>`,
    numero_propuesta,
  }
  const first = (await agent.json('POST', '/crm/propuestas', offer)).data.propuesta
  // The same offer again, as if two people had started from the same template: its number is taken
  // by now.
  const second = (await agent.json('POST', '/crm/propuestas', offer)).data.propuesta
  // Worked out from the number received, not written down: P-000007 would give 7, then 8, then
  // P-000008.
  const next = `P-${String(Number(numero_propuesta.slice(2)) + 1).padStart(6, '0')}`
  expect([first.numero_propuesta, second.numero_propuesta]).toEqual([numero_propuesta, next])
  expect(second).toMatchObject({ titulo: `Propuesta ${next}`, contenido_propuesta: `<p>${next}</p>` })

  // A number that a customer may have read is gone with its proposal.
  await agent.json('DELETE', `/crm/propuestas/${second.id}`)
  const third = (await agent.json('POST', '/crm/propuestas', offer)).data.propuesta
  // Comparing text works because the digits are padded to one length: P-000010 comes after
  // P-000009.
  expect(third.numero_propuesta > next).toBe(true)

  // What visto carries is the time of change that the sender last saw; without it the request
  // makes no such comparison.
  const send = (visto?: string) =>
    agent.json('PATCH', `/crm/propuestas/${first.id}/change-estado`, { estado: 'enviada', visto })
  // This change makes first.updated_at out of date, so the sending that quotes it has to be turned
  // down.
  await agent.json('PUT', `/crm/propuestas/${first.id}`, { ...offer, contenido_propuesta: '<p>A medias</p>' })
  expect((await send(first.updated_at)).data.message).toContain('cambió mientras')
  await send()
  // Once sent, a proposal can't be edited any more.
  expect((await agent.json('PUT', `/crm/propuestas/${first.id}`, offer)).status).toBe(422)
})

it('addresses nobody who works for another company by now', async () => {
  const person = { nombre: 'Ana', apellido: 'Lira', email: 'ana@correo.test', crm_empresa_id: 2 }
  const { contacto } = (await agent.json('POST', '/crm/contactos', person)).data
  const offered = { titulo: 'Red', crm_empresa_id: 2, crm_contacto_id: contacto.id }
  const { deal } = (await agent.json('POST', '/crm/deals', offered)).data
  // Asks for the template anew each time, because the contact changes in between while the deal
  // stays the same.
  const addressee = async () =>
    (await agent.json('POST', '/crm/propuestas/procesar-plantilla-base', { deal_id: deal.id })).data.variables
  expect(await addressee()).toMatchObject({ NOMBRE_CONTACTO: 'Ana Lira', EMAIL_CONTACTO: person.email })
  // The contact moves to company 3, but the deal still belongs to company 2 and still names the
  // contact.
  await agent.json('PUT', `/crm/contactos/${contacto.id}`, { ...person, crm_empresa_id: 3 })
  expect(await addressee()).toMatchObject({ NOMBRE_CONTACTO: '' })
  // Only this person's address is ruled out; the template may give another one.
  expect((await addressee()).EMAIL_CONTACTO).not.toBe(person.email)
})

it('converts documents by what they are, and keeps one that can only be shown', async () => {
  const text = await upload('notas.txt', 'Hola <b>\n\nChao')
  // The blank line makes two paragraphs, and the tag in the text arrives as visible characters.
  expect(text.data.html).toBe('<p>Hola &lt;b&gt;</p><p>Chao</p>')
  // The name promises a text document, the content is none.
  expect((await upload('virus.docx', 'MZ\u0000\u0001')).data).toMatchObject({ success: false })

  const { visor } = (await upload('oferta.pdf', '%PDF-1.7 …')).data
  // The text may be empty here because a document takes its place. Further down, the same offer
  // without the document is refused.
  const offer = { crm_deal_id: 3, titulo: 'Oferta', contenido_propuesta: '', documento_id: visor.id }
  const { propuesta } = (await agent.json('POST', '/crm/propuestas', offer)).data
  const shown = await agent.visit(`/crm/propuestas/${propuesta.id}`)
  expect(shown.props.documento).toMatchObject({ nombre: 'oferta.pdf', url: visor.url })
  expect((await agent.json('POST', '/crm/propuestas', { ...offer, documento_id: null })).status).toBe(422)

  const opens = async (client: typeof agent) => (await client.request('GET', visor.url)).status === 200
  const customer = async (name: string) => {
    const client = server.visitor()
    await client.visit('/portal-soporte/login')
    await client.send('POST', '/portal-soporte/login', {
      email: `${name}@velora.test`,
      password: 'velora-demo',
    })
    return client
  }
  // It is offered to the hotel.
  await agent.json('PATCH', `/crm/propuestas/${propuesta.id}/change-estado`, { estado: 'enviada' })
  // Two customers of different companies, and a visitor who never signs in.
  const [hotel, clinic, stranger] = [await customer('hotel'), await customer('cliente'), server.visitor()]
  // In the order of the list: staff and the hotel get the file, the other customer and the
  // stranger don't.
  expect(await Promise.all([agent, hotel, clinic, stranger].map(opens))).toEqual([true, true, false, false])
  await agent.json('DELETE', `/crm/propuestas/${propuesta.id}`)
  // The document went with the only proposal that showed it, so even those who could open it
  // before get nothing.
  expect(await Promise.all([agent, hotel].map(opens))).toEqual([false, false])
})

const XML = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>'
const OFFICE = 'http://schemas.openxmlformats.org'
const RELATED = `${OFFICE}/officeDocument/2006/relationships`

/** A text document with one picture of its own, and one that it only points to. */
function textDocument(): File {
  // The attribute makes the difference: r:embed names a picture inside the archive, r:link one at
  // an outside address.
  const picture = (id: string) =>
    `<w:r><w:drawing><wp:inline><wp:docPr id="1" name="p"/><a:graphic><a:graphicData><pic:pic><pic:blipFill><a:blip ${id}/></pic:blipFill></pic:pic></a:graphicData></a:graphic></wp:inline></w:drawing></w:r>`
  // The relationships tie the ids to their targets: r1 to media/a.png in the archive, r2 to an
  // external address that must not turn up in the result.
  const parts = {
    '[Content_Types].xml': `<Types xmlns="${OFFICE}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="png" ContentType="image/png"/><Override PartName="/word/document.xml" ContentType="application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml"/></Types>`,
    '_rels/.rels': `<Relationships xmlns="${OFFICE}/package/2006/relationships"><Relationship Id="r1" Type="${RELATED}/officeDocument" Target="word/document.xml"/></Relationships>`,
    'word/_rels/document.xml.rels': `<Relationships xmlns="${OFFICE}/package/2006/relationships"><Relationship Id="r1" Type="${RELATED}/image" Target="media/a.png"/><Relationship Id="r2" Type="${RELATED}/image" Target="https://rastreo.test/b.png" TargetMode="External"/></Relationships>`,
    'word/document.xml': `<w:document xmlns:w="${OFFICE}/wordprocessingml/2006/main" xmlns:r="${RELATED}" xmlns:a="${OFFICE}/drawingml/2006/main" xmlns:pic="${OFFICE}/drawingml/2006/picture" xmlns:wp="${OFFICE}/drawingml/2006/wordprocessingDrawing"><w:body><w:p><w:r><w:t>Una oferta</w:t></w:r>${picture('r:embed="r1"')}${picture('r:link="r2"')}</w:p></w:body></w:document>`,
  }
  const archive = CFB.utils.cfb_new()
  // Each of these parts is XML and gets the declaration in front; the picture is added separately,
  // since its bytes must stay as they are.
  for (const [name, text] of Object.entries(parts)) CFB.utils.cfb_add(archive, name, Buffer.from(XML + text))
  // The conversion passes no file name for a picture, so the .png in the expected address has to
  // come from these bytes.
  CFB.utils.cfb_add(archive, 'word/media/a.png', Buffer.from('89504e470d0a1a0a', 'hex'))
  return new File(
    [CFB.write(archive, { fileType: 'zip', type: 'buffer' }) as Uint8Array<ArrayBuffer>],
    'o.docx',
  )
}

it('turns a text document into text, with the pictures that are in it and no others', async () => {
  const body = new FormData()
  body.append('documento', textDocument())
  const { data } = await agent.json('POST', '/crm/propuestas/convertir-documento', body)
  // The pattern covers the whole result from start to end: a second picture, or an empty tag left
  // over from the linked one, would fail it.
  expect(data.html).toMatch(/^<p>Una oferta<img [^>]*src="\/storage\/propuestas\/[\w-]+\.png"[^>]*><\/p>$/)
})
