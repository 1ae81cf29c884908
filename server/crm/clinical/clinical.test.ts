/*
 * Checks through the server that two people who opened the same patient's data before either saved
 * can't overwrite each other's list.
 */
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const [doctor, nurse] = [await server.signIn('coordinador'), await server.signIn('admin')]

it('loses no allergy when two people fill in a new patient’s data at once', async () => {
  const { contacto } = (await doctor.json('POST', '/crm/contactos', { nombre: 'Luz' })).data
  // Both requests claim a page made one second ago, before the first save, so the second one is
  // out of date by the time it arrives.
  const madeAt = new Date(Date.now() - 1000).toISOString()
  const fill = (person: typeof doctor, allergy: string) =>
    person.request('PUT', `/crm/historia-clinica/${contacto.id}/datos`, {
      body: { alergias: [allergy] },
      headers: { Accept: 'application/json', 'X-Page-Made-At': madeAt },
    })
  expect((await fill(doctor, 'Látex')).status).toBeLessThan(400)
  const second = await fill(nurse, 'Penicilina')
  // The second person is told that the list changed, and the first allergy stays as saved.
  expect([second.status, await second.text()]).toEqual([422, expect.stringContaining('cambió esta lista')])
  const { historiaClinica } = (await nurse.visit(`/crm/historia-clinica/${contacto.id}`)).props
  expect(historiaClinica.alergias).toEqual(['Látex'])
})
