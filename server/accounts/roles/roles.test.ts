/*
 * Drives the role screens over a test server, as an administrator and as users with fewer rights,
 * and checks what they may change. Server and administrator session are shared, and what one test
 * stores is there for the next, so the order counts: 'Agente' keeps its new name after the first
 * test, and role 2 stays without 'ver tema' after the second.
 */
import { expect, it } from 'vitest'
import { startTestServer } from '../../core/testing'

const server = await startTestServer()
const admin = await server.signIn('admin')

type Row = { id: number; name: string; permissions_count: number; users_count: number }
/**
 * The search can also return longer names that contain the text, so the exact one is picked from
 * the rows. Undefined when there is none.
 */
const find = async (name: string): Promise<Row | undefined> => {
  const { props } = await admin.visit(`/roles?search=${encodeURIComponent(name)}`)
  return props.roles.data.find((role: Row) => role.name === name)
}
/**
 * Reads what the edit form shows, which leaves out permissions of modules that are switched off.
 */
const permissionsOf = async (id: number) => (await admin.visit(`/roles/${id}/edit`)).props.role.permissions

it('keeps the holders of a role that gets another name', async () => {
  const before = (await find('Agente'))!
  const permissions = await permissionsOf(before.id)
  await admin.send('PUT', `/roles/${before.id}`, { name: 'Agente de Mesa', permissions })
  // Id and both counts must be as before. The count of users is the telling one, since users refer
  // to their roles by name.
  expect(await find('Agente de Mesa')).toEqual({ ...before, name: 'Agente de Mesa' })
  const agent = await server.signIn('agente')
  // Seen from a holder's side: the renamed role still gives the agent the same permissions.
  expect((await agent.visit('/dashboard')).props.auth.user.permissions).toEqual(permissions)
})

it('takes single permissions from the role that has them all', async () => {
  const all = await permissionsOf(2)
  const less = all.filter((name: string) => name !== 'ver tema')
  await admin.send('PUT', '/roles/2', { name: 'Admin', permissions: less })
  expect(await permissionsOf(2)).toEqual(less)
  // Whoever lacks a permission can't hand it out, not even to a role of their own.
  const { props } = await admin.send('POST', '/roles', { name: 'Diseño', permissions: ['ver tema'] })
  expect(props.errors.permissions).toMatch(/«ver tema»/)
})

it('stays with somebody who can mend the roles', async () => {
  const all = await permissionsOf(2)
  // Sends the full list less the names given, so a call without names restores everything the role
  // had when the test began.
  const keep = (...gone: string[]) =>
    admin.send('PUT', '/roles/2', {
      name: 'Admin',
      permissions: all.filter((name: string) => !gone.includes(name)),
    })
  // Without 'ver roles' nobody could open the roles to put it back.
  expect((await keep('ver roles')).props.errors.permissions).toMatch(/nadie podría/)
  // What they took from themselves they can put back.
  await keep('ver empresas')
  // The administrator lacks 'ver empresas' by now. Giving it is allowed only because this is their
  // own role with all permissions.
  await keep()
  expect(await permissionsOf(2)).toEqual(all)
})

it('lets nobody take from others what they lack themselves', async () => {
  // 'ver roles' is enough to send an update but not to create or delete, so the refusals below
  // come from the finer checks.
  await admin.send('POST', '/roles', { name: 'Auditor', permissions: ['ver roles'] })
  await admin.send('PUT', '/users/7', {
    nombre: 'Ignacio',
    apellido: 'Tapia',
    email_corporativo: 'nuevo@velora.test',
    roles: ['Auditor'],
  })
  const auditor = await server.signIn('nuevo')
  // Adds nothing, as Admin holds 'ver roles' already, and drops everything else, so the refusal is
  // about taking and not about giving.
  const { props } = await auditor.send('PUT', '/roles/2', { name: 'Admin', permissions: ['ver roles'] })
  expect(props.errors.permissions).toMatch(/No puedes quitar/)
  const { id } = (await find('Bodeguero'))!
  // The right to delete is checked before the holders are counted, so this reason appears whether
  // or not the role is in use.
  expect((await auditor.send('DELETE', `/roles/${id}`)).props.flash.error).toMatch(/No tienes permiso/)
})

it('keeps the name by which the system finds those who are sent to customers', async () => {
  const { id } = (await find('Técnico'))!
  // The permissions go back unchanged, which leaves the name as the only thing to refuse.
  const renamed = { name: 'Técnico de Terreno', permissions: await permissionsOf(id) }
  expect((await admin.send('PUT', `/roles/${id}`, renamed)).props.errors.name).toMatch(/conserva su nombre/)
  expect(await find('Técnico')).toBeTruthy()
})

// Two separate reasons: the first role is protected by its name, the second still has holders.
it.each([
  ['Admin', /no se puede eliminar/],
  ['Coordinador', /está en uso/],
])('refuses to delete the role %s', async (name, reason) => {
  const role = (await find(name))!
  expect((await admin.send('DELETE', `/roles/${role.id}`)).props.flash.error).toMatch(reason)
  expect(await find(name)).toBeTruthy()
})

it('a role that is edited while a module is off has its permissions again afterwards', async () => {
  const owner = await server.signIn('superadmin')
  const { modulos } = (await owner.visit('/empresas/2/modulos')).props
  const { id } = modulos.find(({ modulo_slug }: { modulo_slug: string }) => modulo_slug === 'whatsapp')
  const turn = (activo: boolean) => owner.send('PATCH', `/empresas/2/modulos/${id}`, { activo })
  const save = async (role: number) => {
    const { props } = await admin.visit(`/roles/${role}/edit`)
    // Sends back exactly what the form showed. While the module is off its permissions aren't in
    // there, so saving has to keep them by itself.
    await admin.send('PUT', `/roles/${role}`, props.role)
  }
  // Role 2 stores what it lacks instead of what it holds, so it must not come to count the
  // sleeping permissions as lacking.
  const [agents, all] = [await permissionsOf(4), await permissionsOf(2)]
  expect(agents).toContain('ver chat whatsapp oficial')
  await turn(false)
  expect(await permissionsOf(4)).not.toContain('ver chat whatsapp oficial')
  await save(4)
  await save(2)
  await turn(true)
  expect([await permissionsOf(4), await permissionsOf(2)]).toEqual([agents, all])
})

it('groups every permission that can be granted, each once', async () => {
  const { permisosAgrupados, role } = (await admin.visit('/roles/2/edit')).props
  type Module = { modulo: string; categorias: { nombre: string; permisos: { name: string }[] }[] }
  const names = (permisosAgrupados as Module[]).flatMap(({ categorias }) =>
    categorias.flatMap(({ permisos }) => permisos.map(({ name }) => name)),
  )
  // A set drops repeated names, so equal sizes mean that none stands in two groups.
  expect(new Set(names).size).toBe(names.length)
  // The groups may offer more than the role holds at the moment, hence a check for containing and
  // not for equality.
  expect(names).toEqual(expect.arrayContaining(role.permissions))
  // Sections of the portals open to customers.
  expect(names.filter(name => /^(mis-|tickets$|local$)/.test(name))).toEqual([])
  const users = permisosAgrupados
    .flatMap(({ categorias }: Module) => categorias)
    .find(({ nombre }: { nombre: string }) => nombre === 'Gestión de Usuarios')
  expect(users.permisos).toContainEqual({ name: 'editar usuarios' })
})
