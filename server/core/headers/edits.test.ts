/*
 * Checks what becomes of a write when somebody else has saved the same record since the sender's
 * page was made. Most tests sign in two clients, let one read a page and the other save, and then
 * send the first one's now outdated values. `X-Untouched-Fields` names what the sender left alone,
 * and `X-Page-Made-At` sets the moment after which the other's changes count as news. One test
 * calls `refreshed` directly, with a visit of its own.
 */
import { beforeEach, expect, it } from 'vitest'
import { runVisit, type Visit } from '../context'
import { startTestServer } from '../testing'
import { refreshed } from './edits'

const server = await startTestServer()
// The tests share one server and write to the same records, company 1 among them, so each begins
// with a reset.
beforeEach(() => server.control('reset', {}))

const EDIT = '/crm/empresas/1/edit'
const COMPANY = '/crm/empresas/1'

/** Two people with the same company open; the first has saved a new phone and website when the second sends. */
async function meanwhile() {
  // Both are the same user, which does no harm: `newsOf` tells changes apart by session, not by
  // person.
  const [colleague, me] = [await server.signIn('admin'), await server.signIn('admin')]
  const { props } = await me.visit(EDIT)
  const { id: _, logo: __, ...read } = props.empresa
  await colleague.visit(EDIT)
  await colleague.send('PUT', COMPANY, { ...read, telefono: '+56 2 2999 0000', sitio_web: 'nuevo.cl' })
  // A function, so that each call reads the company anew; it goes through the colleague's client
  // and leaves the sender's alone.
  const stored = async () => (await colleague.visit(COMPANY)).props.empresa
  return { me, read, madeAt: props.madeAt as string, stored }
}

it('keeps what a colleague changed in the fields that the sender left alone', async () => {
  const { me, read, madeAt, stored } = await meanwhile()
  // The old phone and website are in what is sent, but the header names them, so the stored values
  // take their place. Then they equal the record and raise no complaint, although `madeAt` is
  // older than the colleague's save.
  const { errors } = (
    await me.send(
      'PUT',
      COMPANY,
      { ...read, giro: 'Abarrotes' },
      { 'X-Untouched-Fields': 'telefono,sitio_web,rut', 'X-Page-Made-At': madeAt },
    )
  ).props
  expect(errors).toEqual({})
  expect(await stored()).toMatchObject({
    giro: 'Abarrotes',
    telefono: '+56 2 2999 0000',
    sitio_web: 'nuevo.cl',
  })
})

it('reaches as deep as forms are', async () => {
  const headers = new Headers({
    'X-Untouched-Fields': 'ajustes.correo.firma,ajustes.logo,ajustes.correo.pie',
  })
  const record = { ajustes: { correo: { firma: 'Nueva', asunto: 'Hola' }, logo: 'logos/1.png' } }
  const sent = { ajustes: { correo: { firma: 'Vieja', asunto: 'Buenas', pie: '' }, logo: null } }
  // `firma` is named and stored, so 'Nueva' replaces 'Vieja'. `pie` is named too, but the record
  // has none, so the '' that was sent stays. `logo` is an upload and is dropped from the input,
  // which leaves the stored file as it is. `asunto` isn't named, so 'Buenas' stands.
  const input = await runVisit({ headers } as Visit<unknown>, 2, async () =>
    refreshed(sent, record, name => ({ upload: name === 'ajustes.logo' })),
  )
  expect(input).toEqual({ ajustes: { correo: { firma: 'Nueva', asunto: 'Buenas', pie: '' } } })
})

it('keeps all rights of a role whose form was sent for its name alone', async () => {
  const admin = await server.signIn('admin')
  const { props } = await admin.visit('/roles')
  const { id } = props.roles.data.find(({ name }: { name: string }) => name === 'Administrador')
  const { role } = (await admin.visit(`/roles/${id}/edit`)).props
  // Without `X-Page-Made-At` nothing counts as news, so this is about the filling in of untouched
  // fields alone.
  await admin.send('PUT', `/roles/${id}`, role, { 'X-Untouched-Fields': 'permissions,require_2fa' })
  expect((await admin.visit(`/roles/${id}/edit`)).props.role).toEqual(role)
})

it('asks before one text takes the place of another that the sender has not seen', async () => {
  const { me, read, madeAt, stored } = await meanwhile()
  const mine = { ...read, telefono: '+56 9 1111 1111' }
  const untouched = { 'X-Untouched-Fields': 'sitio_web' }
  const refusal = await me.send('PUT', COMPANY, mine, { ...untouched, 'X-Page-Made-At': madeAt })
  expect(refusal.props.errors).toMatchObject({ telefono: expect.stringContaining('a «+56 2 2999 0000»') })
  expect((await stored()).telefono).toBe('+56 2 2999 0000')

  // The refusal brought a newer `madeAt`, and the colleague's save no longer lies after it. The
  // same values now pass, while the header still protects the website, which is outdated in
  // `mine`.
  await me.send('PUT', COMPANY, mine, { ...untouched, 'X-Page-Made-At': refusal.props.madeAt })
  expect(await stored()).toMatchObject({ telefono: '+56 9 1111 1111', sitio_web: 'nuevo.cl' })
})

it('lets two people change different parts of one record, and asks about the same one', async () => {
  const [colleague, me] = [await server.signIn('admin'), await server.signIn('admin')]
  const { props } = await me.visit('/finanzas/productos/1/edit')
  // Whoever sends, and however late, the values and `madeAt` are those of the first page read;
  // only the given custom fields differ.
  const fill = (client: typeof me, campos_custom: object, untouched: string) =>
    client.send(
      'PUT',
      '/finanzas/productos/1',
      {
        ...props.producto,
        imagen: null,
        campos_custom: { ...props.producto.campos_custom, ...campos_custom },
      },
      { 'X-Untouched-Fields': untouched, 'X-Page-Made-At': props.madeAt as string },
    )
  const [one, other] = props.camposCustom.map(({ id }: { id: number }) => id)
  await colleague.visit('/finanzas/productos/1/edit')
  expect((await fill(colleague, { [one]: '1 año' }, `campos_custom.${other}`)).props.errors).toEqual({})
  // Changes are noted by path, here `campos_custom.` and an id, so the colleague's field doesn't
  // stand in the way of its neighbour.
  expect((await fill(me, { [other]: '2' }, `campos_custom.${one}`)).props.errors).toEqual({})
  const { producto } = (await me.visit('/finanzas/productos/1/edit')).props
  expect(producto.campos_custom).toMatchObject({ [one]: '1 año', [other]: '2' })

  // Now the sender means the very field that holds '1 año'. Their own earlier save of the other
  // one is no news to them, so a single field is complained about, followed by the general text.
  const { errors } = (await fill(me, { [one]: '3 meses' }, `campos_custom.${other}`)).props
  expect(Object.keys(errors)).toEqual([`campos_custom.${one}`, 'cambios_ajenos'])
})

it('never tells the key that a colleague has stored', async () => {
  const [colleague, me] = [await server.signIn('admin'), await server.signIn('admin')]
  const { props } = await me.visit('/admin/central/agentes')
  const [{ usuario: _, ...agent }] = props.agentes.data
  const write = (person: typeof me, sip_password: string) =>
    person.send(
      'PUT',
      `/admin/central/agentes/${agent.id}`,
      { ...agent, sip_password },
      { 'X-Page-Made-At': props.madeAt },
    )
  await write(colleague, 'clave-del-colega')
  const { errors } = (await write(me, 'otra')).props
  // The full stop right after the verb shows that no value was put in: for an ordinary short text,
  // ` a «…»` would stand there.
  expect(errors.sip_password).toContain('lo cambió.')
  expect(JSON.stringify(errors)).not.toContain('clave-del-colega')
})

it('tells what a colleague changed in a form that names its fields otherwise', async () => {
  const [colleague, me] = [await server.signIn('admin'), await server.signIn('admin')]
  const { campos, madeAt } = (await me.visit('/proyectos/configuracion')).props
  const [{ id, ...field }] = campos
  const address = `/proyectos/configuracion/campos/${id}`
  await colleague.send('PUT', address, { ...field, nombre_campo: 'Número de orden' })
  const mine = { ...field, nombre_campo: 'Contrato marco' }
  // The complaint has to appear under the form's own name for the field, which is why
  // `changedMeanwhile` compares records only after `shown` has translated them.
  const { errors } = (await me.send('PUT', address, mine, { 'X-Page-Made-At': madeAt })).props
  expect(errors.nombre_campo).toContain('lo cambió a «Número de orden»')
})

it('applies nothing that a colleague has changed since it was read', async () => {
  const [colleague, me] = [await server.signIn('admin'), await server.signIn('admin')]
  const { ajustes } = (await me.visit('/inventario/ajustes')).props
  const { id } = ajustes.find(({ estado }: { estado: string }) => estado === 'en_revision')
  const place = `/inventario/ajustes/${id}`
  const read = await me.visit(place)
  const { ajuste } = (await colleague.visit(`${place}/edit`)).props
  const items = ajuste.items.map((line: object) => ({ ...line, cantidad_contada: 3 }))
  await colleague.send('PUT', place, { ...ajuste, items })

  const apply = (madeAt: unknown) =>
    me.send('POST', `${place}/aplicar`, {}, { 'X-Page-Made-At': madeAt as string })
  // The body is empty and has no `visto`, so `requireRead` goes by the header. The first page is
  // older than the colleague's count; the one that comes with the refusal isn't, and with its time
  // the second try succeeds.
  const refusal = (await apply(read.props.madeAt)).props
  expect(refusal.flash.error).toContain('cambió mientras lo revisabas')
  expect((await apply(refusal.madeAt)).props.flash.success).toContain('aplicado')
})
