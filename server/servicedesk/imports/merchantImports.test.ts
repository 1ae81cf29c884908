/*
 * Drives the import of merchants in batches, the list and export of its duplicates, and the import
 * of contacts from a workbook. Requests go through a signed-in coordinator, and the stored records
 * are read directly to check what came of them. The tests share one server and build on each
 * other: the contacts test needs the merchant A-1 and its contact from the first one, so their
 * order matters.
 */
import * as XLSX from '@e965/xlsx'
import { beforeAll, expect, it } from 'vitest'
import { startTestServer, type TestClient } from '../../core/testing'
import { merchantContacts, merchants } from '../merchants/records'
import { terminalSerials } from '../serials/serials'

const server = await startTestServer()
let coordinator: TestClient
beforeAll(async () => {
  coordinator = await server.signIn('coordinador')
})

const HEADING = 'Código,Nombre,Comuna,Serie,DDLL,Valorizado,Contacto,Teléfono'

async function upload(lines: string[]) {
  const body = new FormData()
  body.append('archivo', new File([[HEADING, ...lines].join('\n')], 'comercios.csv'))
  return coordinator.json('POST', '/qpl/import/store-chunked', body)
}
/**
 * `chunk_start` is the number of rows that come before the batch, so the next batch after 0 starts
 * at 50.
 */
const batch = (id: number, chunk_start: number) =>
  coordinator.json('POST', `/qpl/import/${id}/process-chunk`, { chunk_start, chunk_size: 50 })

it('creates, updates and moves, and records each doubt once', async () => {
  // The first two rows give A-1 two terminals. The third repeats TA2, the fourth takes TA1 to A-2,
  // and the next two name terminals that are already stored, one at the same merchant and one at
  // another. These four are the doubts; the last row has no code and is left out.
  const { data } = await upload([
    'A-1,Quiosco Uno,Ñuñoa,TA1,D1,89.900,Rosa,912345678',
    'A-1,Quiosco Uno,Ñuñoa,TA2,D2,89.900,Rosa,912345678',
    'A-1,Quiosco Uno,Ñuñoa,TA2,D2,89.900,Rosa,912345678',
    'A-2,Quiosco Dos,,TA1,,,,',
    'C-1001,,,px1001,D9,1,,',
    'C-2002,,,PX1002,D8,1,,',
    ',Sin código,,,,,,',
  ])
  const { id, total_registros } = data.importacion
  expect(total_registros).toBe(7)
  // The row without a code counts as processed. C-1001 and C-2002 count as neither new nor
  // updated, since their rows say nothing of the merchant itself.
  expect((await batch(id, 0)).data).toMatchObject({
    completed: true,
    progress: 100,
    processed: 7,
    stats: { comercios_nuevos: 2, comercios_actualizados: 0, duplicados_detectados: 4 },
  })
  const { data: duplicates } = await coordinator.json('GET', `/qpl/import/${id}/duplicados?per_page=10000`)
  // Serials come back in capitals, though the file has "px1001". Rosa stands in three rows and
  // raises no doubt, because this import created the contact itself.
  expect(duplicates.data.map(({ serie, tipo }: { serie: string; tipo: string }) => [serie, tipo])).toEqual([
    ['TA2', 'serie_duplicada_excel'],
    ['TA1', 'serie_cambio_comercio'],
    ['PX1001', 'serie_existente_bd'],
    ['PX1002', 'serie_transferida'],
  ])
  const terminals = terminalSerials.of(2)
  // The row that moved TA1 has no value, so the 89.900 of the first row stays, read with the dot
  // as a thousands separator.
  expect(terminals.first({ serie: 'TA1' })).toMatchObject({ codigo_comercio: 'A-2', valorizado: 89_900 })
  expect(terminals.first({ serie: 'PX1002' })).toMatchObject({ codigo_comercio: 'C-2002', retirada: false })
  expect(merchantContacts.of(2).where({ codigo_comercio: 'A-1' })).toHaveLength(1)
})

it('takes no row twice when an answer got lost, and none out of turn', async () => {
  const { data } = await upload(Array.from({ length: 120 }, (_, row) => `B-${row},Local ${row},,,,,,`))
  const { id } = data.importacion
  // Nothing is done yet, so a batch that starts at 50 would skip rows and is refused.
  expect((await batch(id, 50)).status).toBe(422)
  // The repeated first batch gets the same answer, 50, and its rows aren't taken again. The last
  // batch asks for 50 rows but finds 20.
  const answers = [await batch(id, 0), await batch(id, 0), await batch(id, 50), await batch(id, 100)]
  expect(answers.map(answer => [answer.data.processed, answer.data.completed])).toEqual([
    [50, false],
    [50, false],
    [100, false],
    [120, true],
  ])
  expect(merchants.of(2).where(({ codigo_comercio }) => codigo_comercio.startsWith('B-'))).toHaveLength(120)
})

it('is for those who may import, and a company sees its own alone', async () => {
  const agent = await server.signIn('agente')
  expect((await agent.json('GET', '/qpl/import/3/duplicados')).status).toBe(403)
  const owner = await server.signIn('superadmin')
  // Another company's import answers as if it didn't exist, even to a superadmin.
  expect((await owner.json('GET', '/qpl/import/3/duplicados')).status).toBe(404)
})

it('builds a file of the rows that the page sends back', async () => {
  const { data } = await coordinator.json('GET', '/qpl/import/3/duplicados')
  const body = new FormData()
  for (const [name, value] of Object.entries({
    tipo: 'duplicados',
    importacion_id: '3',
    data: JSON.stringify(data.data),
  }))
    body.append(name, value)
  // `request` and not `json`, because the answer is a file.
  const file = await coordinator.request('POST', '/qpl/import/export', { body })
  expect(file.headers.get('Content-Disposition')).toContain('duplicados_3_')
})

async function sendContacts(file: BlobPart) {
  const body = new FormData()
  body.append('archivo', new File([file], 'contactos.xlsx'))
  await coordinator.visit('/qpl/comercios/importar-contactos')
  // The POST answers with a page, and the outcome stands in its props.
  const { component, props } = await coordinator.send('POST', '/qpl/contactos-import', body)
  expect(component).toBe('servicedesk/imports/contacts/ComerciosContactosImportCreate')
  return props.result
}

it('brings contacts up to date by merchant and name, and says which rows it left out', async () => {
  const code = 'A-1'
  const rows = [
    ['Código de Comercio', 'Nombre Contacto', 'Teléfono', 'Email', 'Cargo', 'WhatsApp'],
    [code, 'ROSA', '', 'rosa@comercio.example', '', ''],
    [code, 'Pedro', 987654321, '', 'Cajero', ''],
    [code, 'Pablo', '+56 9 8765 4321', '', '', ''],
    [code, '', '', '', '', ''],
    ['X-9', 'Nadie', '', '', '', ''],
  ]
  // A real workbook lets the telephone of the second contact be a number cell, which CSV can't
  // express.
  const book = XLSX.utils.book_new(XLSX.utils.aoa_to_sheet(rows), 'Hoja')
  const result = await sendContacts(XLSX.write(book, { type: 'array' }))
  expect(result).toMatchObject({
    contactos_nuevos: 1,
    contactos_actualizados: 1,
    comercios_no_encontrados: ['X-9'],
  })
  expect(result.errores.map(({ fila, error }: { fila: number; error: string }) => [fila, error])).toEqual([
    [4, 'Otro contacto del comercio ya tiene el teléfono +56 9 8765 4321'],
    [5, 'Falta el nombre del contacto'],
  ])
  const [rosa] = merchantContacts.of(2).where({ codigo_comercio: code })
  // "ROSA" matched the stored name despite its case. The empty cell left the telephone alone, and
  // the email was added.
  expect(rosa).toMatchObject({ telefono: '912345678', email: 'rosa@comercio.example' })
})

it('takes nobody for reachable, or for lost, at a telephone that nobody has tried', async () => {
  const people = merchantContacts.of(2)
  const send = (contacto: string, telefono: string) => {
    const rows = [
      ['Código de Comercio', 'Nombre Contacto', 'Teléfono'],
      ['C-1001', contacto, telefono],
    ]
    const book = XLSX.utils.book_new(XLSX.utils.aoa_to_sheet(rows), 'Hoja')
    return sendContacts(XLSX.write(book, { type: 'array' }))
  }
  const base = { codigo_comercio: 'C-1001', validacion: 'no_sirve' }
  const { id } = people.create({ ...base, contacto: 'Inés Vera', telefono: '56944440000' })
  // The same number without its country code is no new telephone, so the verdict on it stays.
  await send('Inés Vera', '9 4444 0000')
  expect(people.find(id)?.validacion).toBe('no_sirve')
  await send('Inés Vera', '9 4444 0001')
  // The last digit differs. The old verdict doesn't hold for this number, and the contact goes
  // back to untried.
  expect(people.find(id)?.validacion).toBe('')
})

it('imports nothing of a template whose examples nobody took out', async () => {
  const template = await coordinator.request('GET', '/qpl/contactos-import/template')
  // The example row carries a code that no merchant has, so it ends among the merchants not found.
  expect(await sendContacts(await template.arrayBuffer())).toMatchObject({
    contactos_nuevos: 0,
    comercios_no_encontrados: ['EJEMPLO-1'],
  })
})
