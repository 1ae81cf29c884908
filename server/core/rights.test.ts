import { expect, it } from 'vitest'
import type { Assets } from './assets'
import { coreRoutes } from './coreRoutes'
import { staff } from './guards'
import { loadParts } from './parts'
import { urlOf } from './routes'
import { companies, roles } from './staff'
import { startTestServer } from './testing'

const server = await startTestServer()
const ofStaff = (await loadParts(coreRoutes({} as Assets))).filter(({ guard }) => guard === staff)

/** What belongs to each person's own account and device, the lists behind many fields, and what decides by itself. */
const FOR_ALL_STAFF = [
  /^(dashboard|app-version|csrf\.refresh|bug-reports\.store|roles\.debug|offline\.conflicts|broadcasting\.auth)$/,
  /^(profile|password|two-factor|verification|biometric|users\.(sessions|update-photo|update-signature))/,
  /^(notificaciones|push|offline-sync)\.|^mi-panel\.mi-credencial$/,
  /^(api\.(geocoding|routes|v1\.geografia)|regiones\.by-pais|ciudades\.by-region|comunas\.por-region)/,
  /^(api\.v1\.crm\.|crm\.monedas\.for-select)/,
  /^(fieldservice\.gps\.track|qpl\..+\.api\.(scan-barcode|ocr-feedback)|qpl\.central\.webbar\.sip-password)$/,
  // A project's members and guests need no permission for it: `server/projects/access.ts` asks who they are.
  /^proyectos\.(?!index|create|dashboard|config\.|calculadora\.|pizarron\.index)/,
  /^(whatsapp\.chat|chat\.api\.(textmebot-|todos-no-leidos).*|qpl\.terreno\.tickets\.(index|show))$/,
]

it('no route of the staff forgets to ask for a permission', () => {
  const forgetful = ofStaff
    .filter(({ permissions, name }) => !permissions.length && !FOR_ALL_STAFF.some(known => known.test(name)))
    .map(({ name }) => name)
  expect(forgetful).toEqual([])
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

it('a record of another company answers like one that there is not', async () => {
  const sur = await server.signIn('sur')
  const company = (await sur.visit('/dashboard')).props.auth.user.id_empresa_pertenece as number
  companies.update(company, { withheld: [] })
  for (const { id } of roles.of(company).all()) {
    roles.of(company).update(id, { all_permissions: true, withheld: [] })
  }
  // Every company sees the same places of the map.
  const closed = ofStaff.filter(
    ({ path, name }) =>
      /\{(?!empresa)/.test(path) && !/^(paises|regiones|ciudades|comunas|api\.v1\.geografia)\./.test(name),
  )
  const answerTo = async (method: string, path: string, id: number) => {
    const address = path.replace('{empresa}', String(company)).replace(/\{\w+\??\}/g, String(id))
    const body = method === 'GET' ? undefined : {}
    const { status } = await sur.request(method, address, { body, headers: { Accept: 'application/json' } })
    return status
  }
  const open: string[] = []
  for (const { methods, path } of closed) {
    const missing = await answerTo(methods[0]!, path, 98_765_432)
    for (const id of [1, 3, 101, 1001]) {
      const status = await answerTo(methods[0]!, path, id)
      if (status !== missing) open.push(`${methods[0]} ${path} with ${id}: ${status}, not ${missing}`)
    }
  }
  expect(open).toEqual([])
}, 60_000)
