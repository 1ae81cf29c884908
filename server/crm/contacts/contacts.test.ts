/*
 * Checks contacts from the outside: custom fields, stages, deletion, linked chats, the spreadsheet
 * import and access to clinical records. Requests go to one shared test server, as JSON where a
 * status or data matters and as page visits where the flash or errors of a screen do. The tests
 * change the same demo records, contact 101 above all, so they build on one another's results and
 * are meant to run in order.
 */
import { expect, it } from 'vitest'
import type { ContactImport } from '@/crm/model/contactImport'
import type { CrmContact } from '@/crm/model/contacts'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const agent = await server.signIn('agente')

/**
 * Goes through the same search as the contact list, so a check on a stored contact also depends on
 * that search finding it.
 */
const find = async (search: string): Promise<CrmContact[]> =>
  (await agent.json('GET', `/crm/contactos?search=${encodeURIComponent(search)}`)).data.data

const lead = { nombre: 'Ñusta', apellido: 'Paillalef', es_principal: false }

it('keeps a contact with the fields that the company added, and says at each what is wrong with it', async () => {
  // Four values do not fit their fields: 1 takes one of a set of options, 2 a date, 4 a number,
  // and 6 does not know "nadie". Field 4444 does not exist; it is ignored, which is why no error
  // bears its number.
  const wrong = { 1: 'Paloma', 2: '2027-02-31x', 4: 'doce', 4444: 'x', 6: 'nadie' }
  const refused = await agent.json('POST', '/crm/contactos', { ...lead, nombre: '', campos_custom: wrong })
  expect(refused.status).toBe(422)
  expect(Object.keys(refused.data.errors).sort()).toEqual([
    'campos_custom.1',
    'campos_custom.2',
    'campos_custom.4',
    'campos_custom.6',
    'nombre',
  ])
  // The message names the field as the company called it, since a key such as campos_custom.1
  // tells a person nothing.
  expect(String(refused.data.errors['campos_custom.1'])).toContain('Canal preferido')

  // The text "0" is a real answer and must be stored, while an empty one leaves no value behind:
  // field 7 is missing from what is read back.
  const campos_custom = { 1: 'Correo', 2: '1990-05-01', 3: '0', 7: '' }
  await agent.json('POST', '/crm/contactos', { ...lead, etapa: 'calificado', campos_custom })
  // Typed without the tilde, and still finds Ñusta.
  const [stored] = await find('nusta')
  expect(stored).toMatchObject({
    etapa: 'calificado',
    valores_custom: [
      { crm_campo_custom_id: 1, valor: 'Correo' },
      { crm_campo_custom_id: 2, valor: '1990-05-01' },
      { crm_campo_custom_id: 3, valor: '0' },
    ],
  })
})

it('keeps what a contact holds in a field that has become of another kind', async () => {
  const coordinator = await server.signIn('coordinador')
  const field = { nombre: 'Apodo', opciones: [], es_requerido: false }
  // Field 7 held text until now. From here on a new value has to be a number.
  await coordinator.json('PUT', '/api/v1/crm/contacto-campos-custom/7', { ...field, tipo: 'number' })
  const edit = (nickname: string) =>
    agent.json('PUT', '/crm/contactos/101', { ...lead, nombre: 'Amparo', campos_custom: { 7: nickname } })
  // "Ampi" is what the contact already holds, so it passes although it is no number. Without that
  // exception nobody could save this contact again before clearing the old nickname. "Ampa" is new
  // and has to obey the new kind.
  expect((await edit('Ampi')).status).toBe(200)
  expect((await edit('Ampa')).status).toBe(422)
})

it('takes a contact out of its sub-stage when the stage changes, and knows the column without a stage', async () => {
  const move = (etapa: string) => agent.json('PATCH', '/crm/contactos/101/estado', { etapa })
  expect((await move('inventada')).status).toBe(422)
  await move('calificado')
  expect((await find('Amparo'))[0]).toMatchObject({ etapa: 'calificado', sub_etapa: null })
  // The board has a column for contacts without a stage. Its name is accepted like a stage but
  // stored as null, and the same name works as a filter on the list.
  await move('sin_etapa')
  expect((await find('Amparo'))[0]!.etapa).toBeNull()
  const { data } = await agent.json('GET', '/crm/contactos?etapa=sin_etapa&per_page=100')
  expect(data.data.every((contact: CrmContact) => !contact.etapa)).toBe(true)
})

it('deletes the chosen contacts that are there, and keeps patients', async () => {
  const remove = (contacto_ids: number[]) =>
    agent.json('POST', '/crm/contactos/eliminar-masivo', { contacto_ids })
  // Sent as a page request because the reasons for what was left alone arrive in the flash.
  // Contact 101 has a clinical record, so it is named there instead of deleted.
  const { flash } = (await agent.send('POST', '/crm/contactos/eliminar-masivo', { contacto_ids: [101] }))
    .props
  expect(flash.sin_cambios).toMatchObject([{ id: 101, motivo: expect.stringContaining('historia clínica') }])
  expect((await agent.json('DELETE', '/crm/contactos/101')).status).toBe(422)
  // One request mixes a patient, a contact that can go and a number that does not exist. Neither
  // the first nor the last may keep 140, Ramiro, from being deleted.
  await remove([101, 140, 99_999])
  expect(await find('Ramiro')).toEqual([])
  expect(await find('Amparo')).toHaveLength(1)

  // One note makes a patient.
  const note = { titulo: 'Control', contenido: 'x', tipo: 'alerta', importante: 0, visible_paciente: 0 }
  // Contact 139 had no clinical record until this note, and from then on refuses deletion just as
  // 101 does. A coordinator writes it because the agent has no right to clinical records.
  await (await server.signIn('coordinador')).json('POST', '/crm/historia-clinica/139/notas', note)
  expect((await agent.json('DELETE', '/crm/contactos/139')).status).toBe(422)
})

it('shows the chats with a contact to those who may read them', async () => {
  const [contact] = await find('Benicio')
  // Sends the whole contact back with another number. The chat then has to be found by that
  // number, which is written with spaces here.
  await agent.json('PUT', `/crm/contactos/${contact!.id}`, { ...contact, whatsapp: '+56 9 9887 0021' })
  const messages = async (person: typeof agent) =>
    (await person.json('GET', `/crm/contactos/${contact!.id}/comunicaciones`)).data.data
  const coordinator = await server.signIn('coordinador')
  // The list is compared as a whole, so a second chat or a stray mail would fail the test too.
  expect(await messages(coordinator)).toEqual([
    expect.objectContaining({ tipo: 'chat', conversacion_id: expect.any(Number) }),
  ])
  const mails = (await coordinator.json('GET', '/crm/contactos/101/comunicaciones')).data.data
  expect(mails).toMatchObject([{ tipo: 'email', autor: expect.stringContaining('Felipe') }])
})

/**
 * Posts the text as an uploaded CSV file, the way the import screen does, and returns the page
 * that follows.
 */
const importSheet = async (text: string) => {
  const body = new FormData()
  body.append('file', new File([text], 'leads.csv', { type: 'text/csv' }))
  return agent.send('POST', '/crm/contactos/import/excel', body)
}

it('imports the good rows of a sheet, says what is wrong with the others, and refuses what is no such sheet', async () => {
  const page = await importSheet(
    [
      'Nombre;Apellido;Email;Empresa;Etapa',
      'Rocío;Llanquileo;rocio@lead.test;Apícola Trovolhue;Nuevo',
      'Pedro;Soto;ROCIO@lead.test;;',
      ';Sin Nombre;;;',
      'Marta;Rivas;marta@lead.test;apicola trovolhue;Inventada',
      'Marta;Rivas;marta@lead.test;apicola trovolhue;nuevo',
    ].join('\n'),
  )
  const result = (page.props.flash as { import_result: ContactImport }).import_result
  expect(result).toMatchObject({ creados: 2, empresas_nuevas: 1 })
  expect(result.rechazados.map(({ fila, motivo }) => [fila, motivo])).toEqual([
    [3, 'Ya existe un contacto con el correo ROCIO@lead.test'],
    [4, 'Falta el nombre'],
    [5, 'No hay una etapa "Inventada"'],
  ])
  const [first, second] = await find('trovolhue')
  expect(first!.crm_empresa_id).toBe(second!.crm_empresa_id)

  // Other titles for the same columns, and a row with just a phone next to one with just a mail.
  // Either is enough to recognise the person, so sending the sheet again creates nobody and
  // refuses both rows.
  const again = async () =>
    (await importSheet('Nombres;Correo electrónico;Fono\nIrma;;+56 9 1\nInés;ines@lead.test;')).props.flash
  expect(await again()).toMatchObject({ import_result: { creados: 2 } })
  expect((await find('Inés'))[0]).toMatchObject({ email: 'ines@lead.test' })
  expect(await again()).toMatchObject({ import_result: { creados: 0, rechazados: { length: 2 } } })

  // Without a name column the sheet is refused as a whole, and the error says which column is
  // missing.
  const other = await importSheet('Correo;Fono\na@b.cl;1')
  expect(JSON.stringify(other.props.errors)).toContain('Faltan columnas: Nombre')
})

// Guards against work that grows with the square of the rows, such as searching all contacts again
// for each one. The test may run for 20 seconds, twice the limit it checks, so that a slow import
// fails on the measured time and not on the timeout.
it('imports 5,000 rows within seconds', async () => {
  const rows = Array.from({ length: 5000 }, (_, index) => `Lead ${index};l${index}@masivo.test;Nuevo`)
  const start = performance.now()
  await importSheet(['Nombre;Email;Etapa', ...rows].join('\n'))
  expect(performance.now() - start).toBeLessThan(10_000)
}, 20_000)

it('gives clinical records only to those who have the right to them', async () => {
  const clinician = await server.signIn('coordinador')
  const note = { titulo: 'Control', contenido: 'x', tipo: 'alerta', importante: 1, visible_paciente: 0 }
  const file = '/crm/historia-clinica/archivos/1/download'
  // Reading a file, opening the record and adding a note are tried one by one, since each route
  // has to refuse for itself.
  expect((await agent.json('GET', file)).status).toBe(403)
  expect((await agent.json('GET', '/crm/historia-clinica/101')).status).toBe(403)
  expect((await agent.json('POST', '/crm/historia-clinica/101/notas', note)).status).toBe(403)

  const vitals = { presion_arterial: '120/80', temperatura: '366' }
  const visit = { fecha_consulta: '2027-01-05', estado: 'completada', motivo_consulta: 'Control' }
  const consult = (signos_vitales: object) =>
    clinician.send('POST', '/crm/historia-clinica/101/consultas', { ...visit, signos_vitales })
  // A temperature of 366 is 36,6 with the comma forgotten; it is refused and the message names the
  // field.
  expect(JSON.stringify((await consult(vitals)).props.errors)).toContain('Temperatura')
  // The same reading with a decimal comma, as people write it in Spanish, is accepted.
  const { props } = await consult({ ...vitals, temperatura: '36,6' })
  const { historiaClinica } = props as { historiaClinica: { imc: number; consultas: object[] } }
  expect(historiaClinica.imc).toBe(27.4)
  // Of the two visits sent, the one with the wrong temperature must not appear among these four.
  expect(historiaClinica.consultas).toHaveLength(4)
})
