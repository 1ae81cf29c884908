// @vitest-environment node
import { expect, it } from 'vitest'
import { dayIn } from '../../core/days'
import { startTestServer } from '../../core/testing'

/**
 * One server serves all the tests here, so what one of them creates is still there for the next.
 * Expectations therefore look for particular titles, or search narrowly, where other rows may be
 * present.
 */
const server = await startTestServer()
/**
 * The admin does the writing and the other two are readers. Two of them are needed to look at a
 * view count through somebody else's eyes, and to try to remove another person's link.
 */
const [admin, technician, agent] = await Promise.all(
  ['admin', 'tecnico2', 'agente'].map(name => server.signIn(name)),
)

const titles = (list: { data: { titulo: string }[] }) => list.data.map(({ titulo }) => titulo)

it('drafts, early and archived news are for editors; readers are counted once', async () => {
  const item = { titulo: 'Sala nueva', contenido: '<p>Hola</p>', tipo: 'aviso' }
  await admin!.json('POST', '/rrhh/noticias', item)
  await admin!.json('POST', '/rrhh/noticias', { ...item, titulo: 'Sin terminar', activo: false })
  // Active but dated tomorrow, so only its date can keep it from readers.
  await admin!.json('POST', '/rrhh/noticias', {
    ...item,
    titulo: 'Desde mañana',
    fecha_publicacion: `${dayIn(1)}T09:00`,
  })
  const edited = (await admin!.visit('/rrhh/noticias?buscar=')).props
  expect(titles(edited.noticias)).toEqual(
    expect.arrayContaining(['Sala nueva', 'Sin terminar', 'Desde mañana']),
  )
  const read = (await technician!.visit('/rrhh/noticias')).props
  expect(read.canEdit).toBe(false)
  expect(titles(read.noticias)).toContain('Sala nueva')
  expect(titles(read.noticias)).not.toContain('Sin terminar')
  expect(titles(read.noticias)).not.toContain('Desde mañana')
  expect(read.noticiasArchivadas.data).toEqual([])

  // The ids come from the editor's list, because the reader's list lacks the unfinished item whose
  // address is tried next.
  const idOf = (titulo: string) =>
    edited.noticias.data.find((news: { titulo: string }) => news.titulo === titulo).id as number
  await expect(technician!.visit(`/rrhh/noticias/${idOf('Sin terminar')}`)).rejects.toThrow()
  await technician!.visit(`/rrhh/noticias/${idOf('Sala nueva')}`)
  await technician!.visit(`/rrhh/noticias/${idOf('Sala nueva')}`)
  // The technician opened it twice and counts once. The agent's own opening isn't in the figure
  // the agent gets, or it would be 2.
  expect((await agent!.visit(`/rrhh/noticias/${idOf('Sala nueva')}`)).props.noticia.vistas).toBe(1)

  await admin!.json('POST', `/rrhh/noticias/${idOf('Sala nueva')}/archivar`)
  expect(titles((await technician!.visit('/rrhh/noticias')).props.noticias)).not.toContain('Sala nueva')
  expect((await technician!.json('POST', '/rrhh/noticias', item)).status).toBe(403)
})

it('a course takes as many as it has seats, each once', async () => {
  // Relies on sample course 2 being full, with the agent among those enrolled.
  const full = '/rrhh/cursos/2/inscripcion'
  expect((await technician!.json('POST', full)).data.message).toContain('No quedan cupos')
  await agent!.json('DELETE', full)
  await technician!.json('POST', full)
  // The repeated request is the point: the agent's leaving frees one seat and the technician takes
  // it, so the count ends at 3. Counting the second request as well would give 4.
  await technician!.json('POST', full)
  const { cursos } = (await technician!.visit('/rrhh/cursos')).props
  expect(cursos.data.find(({ id }: { id: number }) => id === 2)).toMatchObject({
    inscrito: true,
    inscripciones_count: 3,
  })
})

it('an agreement that has ended is only for those who may renew it', async () => {
  const agreement = { titulo: 'Cine a mitad de precio', empresa_convenio: 'Cine Sur', categoria: 'viajes' }
  await admin!.json('POST', '/rrhh/convenios', { ...agreement, fecha_termino: dayIn(-1) })
  // An agreement still holds on its last day: the one ending today stays visible to readers, the
  // one that ended yesterday doesn't.
  await admin!.json('POST', '/rrhh/convenios', { ...agreement, titulo: 'Hasta hoy', fecha_termino: dayIn(0) })
  // The search text is the company in lower case, so it finds both agreements through
  // empresa_convenio, including the one whose title doesn't mention it. The results are compared
  // in order, by title.
  const listed = async (person: typeof admin) =>
    titles((await person!.visit('/rrhh/convenios?search=cine sur')).props.convenios)
  expect(await listed(admin)).toEqual(['Cine a mitad de precio', 'Hasta hoy'])
  expect(await listed(technician)).toEqual(['Hasta hoy'])
})

it('a useful link needs no category', async () => {
  // The form sends an empty text for no category, and it has to come back as null.
  const link = { titulo: 'Mapa de sucursales', url: 'https://mapa.ejemplo.cl', categoria: '', orden: 0 }
  expect((await admin!.json('POST', '/rrhh/links', link)).data.errors).toBeUndefined()
  const { links } = (await agent!.visit('/rrhh/links')).props
  expect(links.data).toContainEqual(expect.objectContaining({ titulo: link.titulo, categoria: null }))
})

it('the portal shows what is open to its reader, and keeps their links', async () => {
  const link = { titulo: 'Intranet', url: 'https://intranet.ejemplo.cl' }
  const { data } = await technician!.json('POST', '/portal/favoritos', link)
  expect(data).toMatchObject({ success: true, link })
  // The second address does start with https, so looking at the beginning alone wouldn't be enough
  // to refuse it.
  for (const url of ['javascript:alert(1)', 'https://javascript:alert(1)'])
    expect(
      (await technician!.json('POST', '/portal/favoritos', { ...link, url })).data.errors.url,
    ).toBeDefined()
  // The agent tries to delete the technician's link; that it had no effect shows further down,
  // where favoritos still holds it.
  await agent!.json('DELETE', `/portal/favoritos/${data.link.id}`)
  const course = { titulo: 'Extintores', categoria: 'Seguridad', modalidad: 'presencial' }
  // Starts at midnight today, a moment already past when the test runs, yet it must be listed: the
  // day counts, not the hour.
  await admin!.json('POST', '/rrhh/cursos', { ...course, fecha_inicio: `${dayIn(0)}T00:00` })
  const { portal } = (await technician!.visit('/rrhh/portal')).props
  expect(portal.cursos.map(({ titulo }: { titulo: string }) => titulo)).toContain('Extintores')
  expect(portal.favoritos).toEqual([data.link])
  // This count and the birthday below depend on the sample data, which must hold somebody whose
  // birthday is today.
  expect(portal.eventos).toHaveLength(5)
  expect(portal.cumpleanios.some(({ cumple_hoy }: { cumple_hoy: boolean }) => cumple_hoy)).toBe(true)
})

it('documents are files that people may have, and stay when only their words change', async () => {
  const body = new FormData()
  const fields = { titulo: 'Plano', categoria: 'manual' }
  for (const [name, value] of Object.entries(fields)) body.set(name, value)
  // Every other field is valid, so the 422 can only come from the kind of file.
  body.set('archivo', new File(['<script>'], 'plano.html', { type: 'text/html' }))
  const refused = await admin!.request('POST', '/rrhh/documentos', {
    body,
    headers: { Accept: 'application/json' },
  })
  expect(refused.status).toBe(422)
  expect((await admin!.json('POST', '/rrhh/documentos', fields)).data.errors.archivo).toBeDefined()

  // An update sent as a POST with _method, the way a form with files does it. The empty archivo
  // must leave the stored file alone, which the admin's download proves, while activo false hides
  // the document from the technician.
  await admin!.json('POST', '/rrhh/documentos/1', {
    titulo: 'Reglamento',
    categoria: 'reglamento',
    archivo: '',
    activo: false,
    _method: 'PUT',
  })
  expect((await admin!.request('GET', '/rrhh/documentos/1/download')).status).toBe(200)
  expect((await technician!.request('GET', '/rrhh/documentos/1/download')).status).toBe(404)
})

it('rows of a table that is in use, or kept elsewhere, stay', async () => {
  const at = '/rrhh/configuracion'
  expect((await admin!.json('POST', `${at}/afps`, { nombre: 'Nueva', comision: 1.2 })).status).toBeLessThan(
    400,
  )
  const { datos } = (await admin!.visit(`${at}?seccion=afps`)).props
  expect(datos.items.at(-1)).toMatchObject({ nombre: 'Nueva', comision: 1.2 })
  // Differs from the row just added only in its capital letter, and is still refused as a
  // duplicate.
  expect((await admin!.json('POST', `${at}/afps`, { nombre: 'nueva', comision: 1 })).status).toBe(422)
  // Even the admin gets 404 here, so this is about the table and not about rights; the
  // technician's 403 below is about rights.
  expect((await admin!.json('POST', `${at}/centros_costo`, { nombre: 'X' })).status).toBe(404)
  expect((await technician!.json('POST', `${at}/afps`, { nombre: 'Otra', comision: 1 })).status).toBe(403)
})
