/*
 * Tests the catalogue and the address services through HTTP, against one server that all cases
 * share. Most requests go out as the admin of a company, who may add but not change; one case
 * signs in as the platform's owner for contrast. Expected ids, names and positions come from the
 * demo data, so editing that data can break cases here.
 */
import { beforeAll, describe, expect, it } from 'vitest'
import { startTestServer, type TestClient } from '../../core/testing'

const server = await startTestServer()
let admin: TestClient
beforeAll(async () => {
  admin = await server.signIn('admin')
})

/**
 * Both helpers return the body alone; cases that check the status call the client directly.
 */
const ask = async (path: string) => (await admin.json('GET', path)).data
const post = async (path: string, body: object) => (await admin.json('POST', path, body)).data

describe('the geography catalogue', () => {
  it('knows the 16 regions of Chile from north to south, and their 346 communes', async () => {
    const regions = await ask('/regiones/by-pais/1')
    const numbers = regions.map((region: { numero_romano: string }) => region.numero_romano)
    expect(numbers.join(' ')).toBe('XV I II III IV V RM VI VII XVI VIII IX XIV X XI XII')

    const lists = await Promise.all(
      regions.map((region: { id: number }) => ask(`/api/v1/geografia/regiones/${region.id}/comunas`)),
    )
    const communes = lists.flat()
    // Counts every commune in the Chilean data, so a lost or doubled entry shows up here.
    expect(communes).toHaveLength(346)
    // Catches two communes with one code, as when a written number repeats a position in the same
    // province.
    expect(new Set(communes.map(({ codigo }) => codigo)).size).toBe(346)
    // Province 11 and the written 7 give 1107, and padding to five digits gives the code its
    // leading zero.
    expect(communes.find(({ nombre }) => nombre === 'Alto Hospicio')).toMatchObject({
      id: 1107,
      codigo: '01107',
    })
  })

  it('allows a name once inside its parent, and offers only what is active', async () => {
    const country = { nombre_pais: 'Uruguay', abreviatura: 'UY' }
    expect((await post('/paises', country)).pais).toMatchObject({ ...country, estado: true })
    // The lower-case spelling must clash too, so the comparison has to ignore case.
    expect((await post('/paises', { nombre_pais: 'uruguay' })).errors).toHaveProperty('nombre_pais')

    // Of Argentina and Bolivia, which both have one.
    expect((await post('/regiones', { id_pais: 2, nombre: 'Santa Cruz' })).errors).toHaveProperty('nombre')
    // The name is free in country 3, so the region is stored, but being inactive it must stay out
    // of the list for forms.
    const region = { id_pais: 3, nombre: 'Santa Cruz', estado: false }
    expect((await post('/regiones', region)).region).toMatchObject(region)
    expect(JSON.stringify(await ask('/regiones/by-pais/3'))).not.toContain('Santa Cruz')
  })

  it('is changed by the owner of the platform alone', async () => {
    const change = { nombre_pais: 'Perú', abreviatura: 'PE', estado: false }
    // The values themselves are valid, so that the refusal comes from ownership and not from a
    // rule.
    expect((await admin.json('PUT', '/paises/3', change)).status).toBe(422)
    expect((await admin.json('PUT', '/regiones/13', { id_pais: 1, nombre: 'Otra' })).status).toBe(422)
    const owner = await server.signIn('superadmin')
    // Sends estado true, which leaves the country active after the change.
    expect((await owner.json('PUT', '/paises/3', { ...change, estado: true })).status).toBe(200)
  })

  it('keeps a city in the country of its region', async () => {
    // Region 6 lies in Chile, so the valid but different country 2 must give way to 1 on saving.
    const { ciudad } = await post('/ciudades', { nombre_ciudad: 'Olivar', id_pais: 2, id_region: 6 })
    expect(ciudad.id_pais).toBe(1)
  })
})

describe('the address search', () => {
  // Queries lack accents, capitals or whole words, and one names Santiago for an address found in
  // Providencia. The expected text may stand anywhere among the results.
  it.each([
    ['irarrazaval 2401', 'Av. Irarrázaval 2401, Ñuñoa, Chile'],
    ['Manuel Montt 318, local 5, Santiago', 'Manuel Montt 318, Providencia, Chile'],
    ['av. ohiggins conc', "Av. O'Higgins, Concepción, Chile"],
    ['prat 55 castro', 'Arturo Prat 55, Castro, Chile'],
    ['Valdivia', 'Valdivia, Los Ríos, Chile'],
  ])('finds "%s"', async (query, found) => {
    const { resultados } = await post('/api/geocoding/search', { query })
    expect(resultados.map(({ display_name }: { display_name: string }) => display_name)).toContain(found)
  })

  it('gives some places without a position, and the position when asked', async () => {
    const { resultados } = await post('/api/geocoding/search', { query: 'prat 55 castro' })
    expect(resultados[0]).toMatchObject({ lat: null, lng: null })
    const place = await post('/api/geocoding/resolve-place', { place_id: resultados[0].place_id })
    expect(place).toMatchObject({ success: true, display_name: 'Arturo Prat 55, Castro, Chile' })
    // One decimal of precision allows a difference below 0.05 degrees from the latitude of Castro
    // in the Chilean data.
    expect(place.lat).toBeCloseTo(-42.48, 1)
    expect(await post('/api/geocoding/reverse', place)).toMatchObject({
      direccion: expect.stringContaining('Castro'),
    })
  })

  it('measures the way between two points', async () => {
    // From Santiago to Valparaíso, about 99 km in a straight line, so the lower bound of 100
    // demands a way longer than that.
    const trip = { origin_lat: -33.449, origin_lng: -70.669, dest_lat: -33.047, dest_lng: -71.613 }
    const fast = await post('/api/routes/compute', { ...trip, mode: 'driving' })
    const slow = await post('/api/routes/compute', { ...trip, mode: 'driving', avoid_highways: true })
    expect(fast.distancia_km).toBeGreaterThan(100)
    expect(fast.distancia_km).toBeLessThan(130)
    expect(slow.duracion_minutos).toBeGreaterThan(fast.duracion_minutos)
  })
})
