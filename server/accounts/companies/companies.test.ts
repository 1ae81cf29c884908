/*
 * Sends requests to one running test server and checks how companies are created, seen, stripped
 * of modules, branded and deactivated. The tests share that server and its two signed-in visitors,
 * so what one test changes is still there for the next; those that deactivate a company reactivate
 * it before they end. `owner` acts for the platform's company and `sur` for company 3.
 */
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const owner = await server.signIn('superadmin')
const sur = await server.signIn('sur')

/**
 * Password and confirmation agree here, so a test can blank one of them to provoke a refusal.
 */
const COMPANY = {
  nombre_empresa: 'Andamios Biobío',
  ruc_empresa: '76.123.456-0',
  id_pais: '1',
  admin_nombre: 'Luz',
  admin_apellido: 'Vera',
  admin_email: 'luz@andamios.test',
  admin_enviar_credenciales_via: 'email',
  admin_password: 'Cordillera-2027',
  admin_password_confirmation: 'Cordillera-2027',
}

it('creates a company whose administrator finds everything ready', async () => {
  // The blank confirmation has to give an error on admin_password alone, which shows that the
  // other fields pass. Nothing of this attempt may be saved, because the next one sends the same
  // name, RUT and address, and these have to be unique.
  const { props } = await owner.send('POST', '/empresas', { ...COMPANY, admin_password_confirmation: '' })
  expect(Object.keys(props.errors)).toEqual(['admin_password'])
  await owner.send('POST', '/empresas', COMPANY)

  const luz = server.visitor()
  await luz.visit('/login')
  await luz.send('POST', '/login', { email: COMPANY.admin_email, password: COMPANY.admin_password })
  expect((await luz.visit('/users')).props.users.data).toHaveLength(1)
  const { roles } = (await luz.visit('/roles')).props
  // The store handler itself creates only Admin, so the other two roles show that the steps it
  // calls have filled the company as well.
  expect(roles.data.map(({ name }: { name: string }) => name)).toEqual(['Admin', 'Agente', 'Técnico'])
  const { configuracionesFiscales } = (await luz.visit('/finanzas/facturaciones/create')).props
  expect(configuracionesFiscales).toContainEqual(
    expect.objectContaining({ pais_nombre: 'Chile', visible_en_facturacion: true }),
  )
  // No route asks for these: they widen what others show.
  expect((await luz.visit('/dashboard')).props.auth.user.permissions).toEqual(
    expect.arrayContaining(['aprobar presupuestos', 'ver todos los chats whatsapp']),
  )

  // As the first deal of a new company it has to make up the whole open value. Anything above
  // 500,000 would mean that deals of other companies are counted.
  await luz.json('POST', '/crm/deals', { titulo: 'Andamios', valor_estimado: 500_000 })
  expect((await luz.visit('/crm/dashboard')).props.cifras).toMatchObject({
    valor_abierto: 500_000,
    moneda: 'CLP',
  })
  const { data } = await luz.json('POST', '/crm/contactos', { nombre: 'Ana', etapa: 'prospecto' })
  expect(data.errors).toBeUndefined()
})

it('shows other companies only to the owner of the platform', async () => {
  expect((await sur.visit('/empresas')).props.empresas.data).toHaveLength(1)
  // The answer is 404 and not 403, so it doesn't confirm that company 2 exists. Deleting is a 403
  // even for one's own company, since that is kept for the platform's owner.
  for (const path of ['/empresas/2/modulos', '/empresas/2/branding', '/empresas/2/edit']) {
    expect((await sur.json('GET', path)).status).toBe(404)
  }
  expect((await sur.json('DELETE', '/empresas/3')).status).toBe(403)
})

it('takes the permissions of a switched-off module from everyone, and gives them back', async () => {
  // Each call visits the page again, so the checks see the state after a change and not a copy
  // from before it.
  const modules = async () => (await owner.visit('/empresas/3/modulos')).props.modulos
  type Module = { id: number; modulo_slug: string; activo: boolean }
  const find = async (slug: string): Promise<Module> =>
    (await modules()).find((module: Module) => module.modulo_slug === slug)
  const may = async () => (await sur.visit('/dashboard')).props.auth.user.permissions
  const turn = ({ id }: Module, activo: boolean) =>
    owner.send('PATCH', `/empresas/3/modulos/${id}`, { activo })

  expect(await may()).toContain('ver chat whatsapp oficial')
  // Switching off the parent takes its child `whatsapp.chats` along, and switching the child on
  // again brings back the parent. The permission follows both times without a new sign-in.
  await turn(await find('whatsapp'), false)
  expect((await find('whatsapp.chats')).activo).toBe(false)
  expect(await may()).not.toContain('ver chat whatsapp oficial')
  await turn(await find('whatsapp.chats'), true)
  expect((await find('whatsapp')).activo).toBe(true)
  expect(await may()).toContain('ver chat whatsapp oficial')

  const { props } = await turn(await find('core'), false)
  expect(props.flash.error).toMatch(/no se puede desactivar/)
  expect((await sur.json('POST', '/empresas/3/modulos/sync-permisos')).status).toBe(403)
})

it('dresses the pages of a company, and only that', async () => {
  await sur.send('PUT', '/admin/theme', { accent_color: '#aa00ff', logo_path: '/storage/x.png' })
  expect((await sur.visit('/dashboard')).props.branding).toMatchObject({ accent_color: '#aa00ff' })
  expect((await owner.visit('/dashboard')).props.branding).toBeNull()
  const { props } = await sur.send('PUT', '/admin/theme', { accent_color: 'red;}body{display:none' })
  expect(props.errors.accent_color).toBeTruthy()
})

it('keeps the people of a deactivated company out until it is active again', async () => {
  await owner.send('DELETE', '/empresas/3', { delete_type: 'soft' })
  // The session of `sur` outlives the deactivation: only the page it gets is replaced, until the
  // company is active again.
  expect((await sur.visit('/users')).component).toMatch(/CompanyInactive$/)
  await owner.send('POST', '/empresas/3/reactivar')
  expect((await sur.visit('/users')).component).toMatch(/UserIndex$/)
})

it('shuts the portals of a deactivated company too: nobody there would read what customers write', async () => {
  const customer = server.visitor()
  const enter = { email: 'cliente@velora.test', password: process.env.DEMO_PASSWORD ?? 'velora-demo' }
  await customer.visit('/portal-soporte/login')
  await customer.send('POST', '/portal-soporte/login', enter)
  // Gives the address where the visit ended, so being sent to the login shows up as a different
  // url.
  const address = async () => (await customer.visit('/portal-soporte/tickets')).url
  expect(await address()).toBe('/portal-soporte/tickets')
  await owner.send('DELETE', '/empresas/2', { delete_type: 'soft' })
  expect(await address()).toBe('/portal-soporte/login')
  expect((await customer.send('POST', '/portal-soporte/login', enter)).props.errors.email).toBeTruthy()
  await owner.send('POST', '/empresas/2/reactivar')
  // No login succeeded in between, so it's the customer's first session that counts again.
  expect(await address()).toBe('/portal-soporte/tickets')
})
