/*
 * Builds whole menus from lists of permissions and checks which entries, addresses and badges come
 * out. The table of entries is mocked and the global `route` is stubbed over a small route table,
 * so both sides of each match are in view here: what the client has an entry for and what the
 * server has a route for. `menuOf` ties them together for one user. The current entry depends on
 * the browser's address, which is set back before each test.
 */
import { Circle } from 'lucide-react'
import { beforeEach, expect, test, vi } from 'vitest'
import { route as namedRoute } from 'ziggy-js'
import type { AuthUser, PermissionRouteMap } from '@/lib/page'
import { type BadgeCounts, buildNavigation } from './buildNavigation'
import { findModule, moduleBadgeTotal, moduleItems } from './menu'
import { menuDetails } from './menuDetails'

vi.mock('./permissionMenuMeta', () => {
  // The label is the route pattern itself, since these tests tell entries apart by their address.
  const entry = (group: string, subgroup: string | undefined, routePattern: string, routeName?: string) => ({
    label: routePattern,
    icon: Circle,
    group,
    subgroup,
    routeName,
    routePattern,
  })
  return {
    PERMISSION_MENU_META: {
      'ver areas': entry('admin', 'empresas', 'areas.*'),
      'ver contactos': entry('crm', undefined, 'crm.contactos.*|crm.empresas.*'),
      'ver duplicados': entry('crm', 'herramientas_crm', 'crm.duplicados'),
      'ver crm': entry('crm', undefined, 'crm.contactos.*'),
      'ver fantasma': entry('crm', undefined, 'fantasma.*'),
      'ver chat whatsapp oficial': entry('whatsapp', 'chats', 'chat.*'),
      'ver portal': entry('fieldservice', 'portal_fs', 'fieldservice.portal.*'),
    },
  }
})

/**
 * Names missing here are routes the server doesn't have. There is no `fantasma.index`, which is
 * why 'ver fantasma' leads nowhere.
 */
const paths = {
  dashboard: 'dashboard',
  'chat.index': 'chat',
  'areas.index': 'areas',
  'areas.edit': 'areas/{area}/edit',
  'crm.contactos.index': 'crm/contactos',
  'crm.duplicados': 'crm/duplicados',
  'fieldservice.portal.index': 'fieldservice/{empresa}/portal',
  'textmebot.chat': 'textmebot/chat',
  'mi-panel.mi-credencial': 'mi-credencial',
}
const table = {
  url: location.origin,
  port: null,
  defaults: {},
  routes: Object.fromEntries(
    Object.entries(paths).map(([name, uri]) => [name, { uri, methods: ['GET' as const, 'HEAD' as const] }]),
  ),
}

beforeEach(() => {
  // With a name, `route` gives an address; without one it gives Ziggy's router, which can tell the
  // current route. The `false` asks for addresses without the host, such as `/crm/contactos`.
  vi.stubGlobal('route', (name?: string, params?: object) =>
    name
      ? namedRoute(name, params as undefined, false, table)
      : namedRoute(undefined, undefined, undefined, table),
  )
  history.replaceState(null, '', '/dashboard')
})

/**
 * The empty objects bring no route, so each entry finds its address through its pattern.
 */
const opening = (...permissions: string[]): PermissionRouteMap =>
  Object.fromEntries(permissions.map(permission => [permission, {}]))

/**
 * The permissions go in twice: the map yields the entries of the modules, while the user's own
 * list decides on the chat link and the personal entries.
 */
function menuOf(permissions: string[], user: Partial<AuthUser> = {}, badges?: BadgeCounts) {
  const person: AuthUser = { id: 1, name: 'Ana', email: 'ana@andes.cl', permissions, ...user }
  return buildNavigation(opening(...permissions), { user: person }, badges, menuDetails)
}

const names = (entries: { name: string }[]) => entries.map(({ name }) => name)

test('without permissions only the dashboard remains', () => {
  expect(menuOf([])).toMatchObject([{ name: 'Dashboard', href: '/dashboard', current: true }])
  expect(names(buildNavigation(undefined, undefined))).toEqual(['Dashboard'])
})

test('direct links come first, then the modules in their own order, whatever the order of the permissions', () => {
  // 'ver areas' is given first, yet CRM comes before Admin Panel. 'ver chat interno' gives a
  // direct link and no entry in a module.
  const menu = menuOf(['ver areas', 'ver chat interno', 'ver duplicados'], {}, { chatInterno: 3 })
  expect(names(menu)).toEqual(['Dashboard', 'Chat Interno', 'CRM', 'Admin Panel'])
  expect(menu[1]).toMatchObject({ href: '/chat', badge: 3 })
  expect(findModule(menu, 'crm')).toMatchObject({
    children: [],
    subgroups: { herramientas_crm: { name: 'Herramientas', items: [{ href: '/crm/duplicados' }] } },
  })
})

test('leaves out what grants no screen, what the client has no entry for and what the server has no route for', () => {
  // In turn: 'ver crm' is among the excluded permissions, 'ver algo' isn't in the mocked table,
  // and 'ver fantasma' has no route.
  expect(names(menuOf(['ver crm', 'ver algo', 'ver fantasma']))).toEqual(['Dashboard'])
})

test('an entry without a route of its own opens the first index of its pattern, and is current for all of it', () => {
  // This address belongs to `areas.edit`, which `areas.*` covers, although the entry itself opens
  // `areas.index`.
  history.replaceState(null, '', '/areas/7/edit')
  const menu = menuOf(['ver areas', 'ver contactos'])
  expect(menu.flatMap(entry => ('id' in entry ? moduleItems(entry) : []))).toMatchObject([
    { href: '/crm/contactos', current: false },
    { href: '/areas', current: true },
  ])
})

// A capped badge of "99+" counts as 100 in the module's total, and no badge counts as 0.
test.each([
  [0, undefined, 0],
  [42, 42, 42],
  [150, '99+', 100],
])('%s unread official chats give the badge %s', (whatsappOficial, badge, total) => {
  const module = findModule(menuOf(['ver chat whatsapp oficial'], {}, { whatsappOficial }), 'whatsapp')!
  expect(moduleItems(module)[0]?.badge).toBe(badge)
  expect(moduleBadgeTotal(module)).toBe(total)
})

test('field-service entries carry the company and bring the way to the customers’ portal', () => {
  const menu = menuOf(['ver portal'], { id_empresa_pertenece: 7 })
  expect(moduleItems(findModule(menu, 'fieldservice')!)).toMatchObject([
    { href: '/fieldservice/7/portal' },
    { name: 'Acceder al Portal', href: '/portal-fieldservice/login', external: true },
  ])
  // Without a company the entry gets no address, so the subgroup stays empty, the portal link
  // isn't added and the module drops out.
  expect(names(menuOf(['ver portal']))).toEqual(['Dashboard'])
})

test('adds what is personal to the user’s own panel', () => {
  // 'ver areas' is here because personal entries are added only once some permission has passed
  // the filter.
  const menu = menuOf(['ver areas', 'ver chat textmebot'], { tieneCredencial: true })
  expect(names(moduleItems(findModule(menu, 'mipanel')!))).toEqual(['Mi TextMeBot', 'Mi Credencial'])
})
