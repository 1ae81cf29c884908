/*
 * Puts together the props that staff pages share: a fixed set about the user and the frame, plus
 * whatever areas register. `knowSharedProps` fills a module-wide map, and `staffProps` wraps its
 * entries in functions bound to one user. A registration has to come before the props of a page
 * are built, while its `compute` runs only when that function is called.
 */
import { fullName } from '@/lib/people'
import { currentVisit } from './context'
import { permissionRouteMap } from './menu'
import { collection } from './records'
import { urlOf } from './routes'
import { companies, permissionsOf, type StaffUser } from './staff'

type Compute = (user: StaffUser | null) => unknown

export type SharedProp = { kind: 'prop'; name: string; compute: Compute }

/** A prop that every staff page receives, for the areas that the frame asks something of. */
export const shared = (name: string, compute: Compute): SharedProp => ({ kind: 'prop', name, compute })

const props = new Map<string, Compute>()

export function knowSharedProps(added: SharedProp[]) {
  // A call replaces the former set instead of adding to it; of two props with one name, the later
  // wins.
  props.clear()
  for (const { name, compute } of added) props.set(name, compute)
}

const positions = collection<{ id: number; nombre_cargo: string }>('cargos')
const countries = collection<{ id: number; abreviatura: string; nombre_pais: string }>('paises', {
  shared: true,
})

/** Each is computed only for pages that send it. */
export function staffProps(user: StaffUser | null): Record<string, unknown> {
  // These are spread in last below, so a registered prop named `auth` would take the place of the
  // built-in one.
  const added = [...props].map(([name, compute]) => [name, () => compute(user)])
  return {
    auth: () => ({ user: user && sentUser(user) }),
    permissionRouteMap: () => (user ? permissionRouteMap(user) : {}),
    branding: null,
    googleMapsApiKey: process.env.GOOGLE_MAPS_API_KEY ?? null,
    // Null without a signed-in user, and then the current visit is not read.
    broadcastConfig: () => user && broadcastConfig(),
    softphone: null,
    gpsTracking: false,
    textmebotUrl: null,
    iceServers: [],
    ...Object.fromEntries(added),
  }
}

/** Pages and the websocket share one address. Portals name the route of their own `channelAccess`. */
export function broadcastConfig(accessRoute = 'broadcasting.auth') {
  // The client is sent back to the host it came by: a visit to `localhost:8000` gives `localhost`
  // and the number 8000.
  const { hostname, port } = currentVisit().url
  return {
    key: 'velora',
    wsHost: hostname,
    wsPort: Number(port),
    forceTLS: false,
    authEndpoint: urlOf(accessRoute),
  }
}

/** The signed-in user as the client knows him. */
function sentUser(user: StaffUser) {
  // The company may be missing, and `empresa` is then null. A company id of 0 is likewise sent as
  // null, under both of its names.
  const company = companies.find(user.id_empresa_pertenece)
  const position = positions.everywhere.find(user.id_cargo)
  const country = countries.find(company?.id_pais)
  const name = fullName(user)
  return {
    id: user.id,
    name,
    full_name: name,
    nombre: user.nombre,
    apellido: user.apellido,
    email: user.email,
    email_verified_at: user.email_verified_at,
    id_empresa_pertenece: user.id_empresa_pertenece || null,
    empresa_id: user.id_empresa_pertenece || null,
    empresa: company
      ? {
          id: company.id,
          nombre_empresa: company.nombre_empresa,
          pais: country?.nombre_pais ?? null,
          codigo_pais: country?.abreviatura ?? null,
        }
      : null,
    roles: user.roles,
    permissions: permissionsOf(user),
    cargo: position ? { nombre_cargo: position.nombre_cargo } : null,
    tieneCredencial: user.tieneCredencial ?? false,
    foto_perfil_url: user.foto_perfil_url ?? null,
    google_linked: user.google_linked ?? false,
  }
}
