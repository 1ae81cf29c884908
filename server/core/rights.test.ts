import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { account, guest, open, staff } from './guards'
import type { Assets } from './pages/assets'
import { coreRoutes } from './request/coreRoutes'
import { loadParts } from './request/parts'
import { urlOf } from './routes'
import { companies, roles } from './staff'
import { startTestServer } from './testing'

const server = await startTestServer()
const routes = await loadParts(coreRoutes({} as Assets))
const ofStaff = routes.filter(({ guard }) => guard === staff)
/** With those that only some of the staff enter, whatever permissions they hold. */
const behindSignIn = routes.filter(
  ({ guard }) => guard.entrance === staff.entrance && ![account, guest, open].some(other => other === guard),
)
/** Files find out by themselves who asks: customers of the portals read some. */
const ofFiles = routes.filter(
  ({ guard, path }) => guard === open && /\/(storage|archivos|fotos)\//.test(path),
)

/** What belongs to each person's own account and device, the lists behind many fields, and what decides by itself. */
const FOR_ALL_STAFF = [
  /^(dashboard|app-version|csrf\.refresh|bug-reports\.store|roles\.debug|offline\.conflicts|broadcasting\.auth)$/,
  /^(profile|password|two-factor|verification|biometric|users\.(sessions|update-photo|update-signature))/,
  /^(notificaciones|push|offline-sync)\.|^mi-panel\.mi-credencial$/,
  /^(api\.(geocoding|routes|v1\.geografia)|regiones\.by-pais|ciudades\.by-region|comunas\.por-region)/,
  /^(fieldservice\.gps\.track|qpl\..+\.api\.(scan-barcode|ocr-feedback)|qpl\.central\.webbar\.sip-password)$/,
  // A project's members and guests need no permission for it: `server/projects/access.ts` asks who they are. Lists hold
  // what each may open.
  /^proyectos\.(?!create|dashboard|config\.|calculadora\.)/,
  /^(whatsapp\.chat|chat\.api\.(textmebot-|todos-no-leidos).*|qpl\.terreno\.tickets\.(index|show))$/,
]

it('no route of the staff forgets to ask for a permission', () => {
  const forgetful = ofStaff
    .filter(({ permissions, name }) => !permissions.length && !FOR_ALL_STAFF.some(known => known.test(name)))
    .map(({ name }) => name)
  expect(forgetful).toEqual([])
})

/** Asks that need a body, one's own part in something, and what finds out within who may. */
const FOR_READERS = [
  /^qpl\.incidentes\.(calcular-distancias|bulk\.exportar|whatsapp-oficial)/,
  /^rrhh\.(cursos|eventos)\.|^portal\.favoritos\./,
  /^finanzas\.(presupuestos|proformas)\.(aprobar|rechazar)$/,
  // The levels of the approval flows name those who act on an invoice.
  /^finanzas\.facturaciones\.(aprobar|rechazar|marcar|registrar|revertir)/,
  // Whoever reads documents brings their own.
  /^digitalizacion\.store$/,
  // Whoever keeps the roles has no need to make new ones.
  /^roles\.(update|destroy)$/,
]

it('whoever may see a kind of record changes none where there is a permission to write it', () => {
  const known = new Set(ofStaff.flatMap(({ permissions }) => permissions))
  const hasWriters = (permission: string) =>
    ['gestionar', 'editar', 'crear'].some(verb => known.has(permission.replace(/^ver/, verb)))
  const slips = ofStaff
    .filter(({ methods, permissions }) => !methods.includes('GET') && permissions.length > 0)
    .filter(({ permissions }) => permissions.every(name => name.startsWith('ver ') && hasWriters(name)))
    .filter(({ name }) => !FOR_READERS.some(decided => decided.test(name)))
  expect(slips.map(({ name }) => name)).toEqual([])
})

it.each(['superadmin', 'admin', 'coordinador', 'agente', 'tecnico'])(
  'every entry of the menu opens a screen for %s',
  async name => {
    const person = await server.signIn(name)
    const { auth, permissionRouteMap } = (await person.visit('/dashboard')).props
    const entries = Object.values(permissionRouteMap as Record<string, { route?: string }>)
    const broken: string[] = []
    for (const route of new Set(entries.flatMap(entry => entry.route ?? []))) {
      const address = urlOf(route, { empresa: auth.user.id_empresa_pertenece })
      const component = await person.visit(address).then(
        page => page.component,
        (error: Error) => error.message,
      )
      if (!/^[a-z]+\/(?!errors\/)/.test(component)) broken.push(`${address}: ${component}`)
    }
    expect(broken).toEqual([])
  },
)

/** Somebody of another company who may do all that can be done there. */
async function almighty() {
  const client = await server.signIn('sur')
  const company = (await client.visit('/dashboard')).props.auth.user.id_empresa_pertenece as number
  companies.update(company, { withheld: [] })
  for (const { id } of roles.of(company).all()) {
    roles.of(company).update(id, { all_permissions: true, withheld: [] })
  }
  return { client, company }
}

/** Every company sees the same places of the map. */
const isPlace = (name: string) =>
  /^(paises|regiones|ciudades|comunas|api\.v1\.geografia|finanzas\.configuracion\.fiscal)\./.test(name)
const ofRecords = ({ path, name }: { path: string; name: string }) =>
  /\{(?!empresa)/.test(path) && !isPlace(name)

it('stored files open to nobody without the right to their record', async () => {
  const strangers = [server.visitor(), await server.signIn('nuevo'), (await almighty()).client]
  const filesIn = (root: string) =>
    readdirSync(join(server.dataDir, root), { recursive: true, withFileTypes: true })
      .filter(entry => entry.isFile())
      .map(({ parentPath, name }) => join(parentPath, name).slice(join(server.dataDir, root).length + 1))
  const opened: string[] = []
  for (const path of filesIn('private')) {
    for (const stranger of strangers) {
      const { status } = await stranger.request('GET', `/storage/${path}`)
      if (status !== 404) opened.push(`${path}: ${status}`)
    }
  }
  expect(opened).toEqual([])
  // What companies show to everybody: their products and their own picture.
  expect(filesIn('storage').filter(path => !/^(catalogo|whatsapp)\//.test(path))).toEqual([])
})

it('doors that ask for no permission know whose a record is', async () => {
  const newcomer = await server.signIn('nuevo')
  const opened: string[] = []
  for (const { path, methods } of ofStaff.filter(route => !route.permissions.length && ofRecords(route))) {
    // He is a guest of project 1.
    for (const id of [2, 3, 101, 1001]) {
      const address = path.replace('{empresa}', '2').replace(/\{\w+\??\}/g, String(id))
      if (methods[0] !== 'GET') continue
      const { status } = await newcomer.request('GET', address, { headers: { Accept: 'application/json' } })
      if (status < 400) opened.push(`${address}: ${status}`)
    }
  }
  expect(opened).toEqual([])
})

it('a record of another company answers like one that there is not', async () => {
  const { client: sur, company } = await almighty()
  const closed = [...behindSignIn, ...ofFiles].filter(ofRecords)
  const answerTo = async (method: string, path: string, id: number) => {
    const address = path.replace('{empresa}', String(company)).replace(/\{\w+\??\}/g, String(id))
    const body = method === 'GET' ? undefined : {}
    const { status } = await sur.request(method, address, { body, headers: { Accept: 'application/json' } })
    return status
  }
  const differing: string[] = []
  for (const { methods, path } of closed) {
    const ids = [98_765_432, 1, 3, 101, 1001]
    const [missing, ...answers] = await Promise.all(ids.map(id => answerTo(methods[0]!, path, id)))
    for (const [index, status] of answers.entries()) {
      if (status !== missing)
        differing.push(`${methods[0]} ${path} with ${ids[index + 1]}: ${status}, not ${missing}`)
    }
  }
  expect(differing).toEqual([])
}, 180_000)
