/*
 * Fills the shared portal frame with what belongs to the customers' support portal: its route
 * prefix, its menu and the customer's details from the page props. Each menu entry passes two
 * filters: menuItem leaves out routes that the server doesn't have, and the frame leaves out
 * sections that the customer's list doesn't allow. The shortcut for a new ticket stands outside
 * the menu's groups, so it applies both checks itself.
 */
import { Link, usePage } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { routeIfKnown } from '@/lib/routes'
import {
  PortalBriefcaseIcon,
  PortalBuildingIcon,
  PortalChatIcon,
  PortalDocumentIcon,
  PortalHomeIcon,
  PortalInvoiceIcon,
  PortalPlusIcon,
  PortalProjectsIcon,
  PortalShieldIcon,
  PortalTicketIcon,
  PortalUsersIcon,
} from '@/shell/portal/icons'
import { menuItem, PortalFrame, type PortalPageProps } from '@/shell/portal/PortalFrame'
import { isAllowed, type PortalMenuGroup } from '@/shell/portal/portalMenu'

/** What every page of the portal knows of the customer who reads it. */
export type SupportPortalCurrentUser = {
  id?: number
  id_empresa?: number | null
  nombre?: string | null
  apellido?: string | null
  /**
   * Preferred as the name in the menu; nombre stands in when it is missing or empty.
   */
  nombre_completo?: string | null
  email?: string | null
  telefono?: string | null
  cargo?: string | null
  empresa?: string | null
  /**
   * Shown under the portal's title, and used as the text for the company's logo.
   */
  empresa_nombre?: string | null
  empresa_logo?: string | null
  rol_portal?: string | null
  /** Missing: everything. */
  items_permitidos?: string[] | null
}
/**
 * usuario has to fit both types, so what the frame reads of a user stays available here.
 */
export type SupportPortalPageProps = PortalPageProps & { usuario?: SupportPortalCurrentUser | null }

/**
 * The start of the paths that mark items as current. The links themselves come from route names,
 * so a change of the address on the server has to be repeated here.
 */
const PATH = '/portal-soporte'

/**
 * A function, called on render: section is a constant declared further down and couldn't be used
 * yet while the module loads. Inicio is exact because its path begins those of all the other
 * sections, and it would otherwise be marked on their pages too.
 */
const menu = (): PortalMenuGroup[] => [
  {
    items: menuItem({
      label: 'Inicio',
      item: 'dashboard',
      route: 'soporte.cliente.dashboard',
      match: PATH,
      exact: true,
      icon: PortalHomeIcon,
    }),
  },
  {
    label: 'Soporte',
    items: [
      ...section('Mis Tickets', 'tickets', 'tickets.index', 'tickets', PortalTicketIcon),
      ...section('Chat', 'chat', 'chat', 'chat', PortalChatIcon),
    ],
  },
  {
    label: 'Documentos',
    items: [
      ...section('Mis Facturas', 'mis-facturas', 'facturas.index', 'facturas', PortalInvoiceIcon),
      ...section(
        'Cotizaciones',
        'mis-cotizaciones',
        'cotizaciones.index',
        'cotizaciones',
        PortalDocumentIcon,
      ),
      ...section('Propuestas', 'mis-propuestas', 'propuestas.index', 'propuestas', PortalBriefcaseIcon),
    ],
  },
  {
    label: 'Cuenta',
    items: [
      ...section('Mi Empresa', 'mi-empresa', 'empresa.index', 'empresa', PortalBuildingIcon),
      ...section('Mis Proyectos', 'mis-proyectos', 'proyectos.index', 'proyectos', PortalProjectsIcon),
    ],
  },
  {
    label: 'Administración',
    items: [
      ...section('Usuarios', 'admin-usuarios', 'admin.usuarios.index', 'admin/usuarios', PortalUsersIcon),
      ...section('Roles', 'admin-roles', 'admin.roles.index', 'admin/roles', PortalShieldIcon),
    ],
  },
]

/**
 * The name and the path are relative to the portal: "tickets.index" becomes the route
 * "soporte.cliente.tickets.index", and "tickets" the match "/portal-soporte/tickets".
 */
const section = (label: string, item: string, name: string, path: string, icon: typeof PortalHomeIcon) =>
  menuItem({ label, item, route: `soporte.cliente.${name}`, match: `${PATH}/${path}`, icon })

/** The layout of every signed-in screen of the support portal: `Home.layout = SoporteClienteLayout` */
export function SoporteClienteLayout({ children }: { children: ReactNode }) {
  const { usuario } = usePage<SupportPortalPageProps>().props
  return (
    <PortalFrame
      base="soporte.cliente"
      title="Portal de Clientes"
      letters="P"
      groups={menu()}
      subtitle={usuario?.empresa_nombre}
      name={usuario?.nombre_completo || usuario?.nombre}
      role={usuario?.rol_portal}
      shortcut={onFollow => {
        // The key "tickets" must be allowed and the route must exist. Otherwise create is false or
        // empty and nothing is drawn. onFollow closes the phone's sheet when the shortcut is
        // pressed there.
        const create =
          isAllowed(usuario?.items_permitidos, 'tickets') && routeIfKnown('soporte.cliente.tickets.create')
        return (
          create && (
            <Link href={create} onClick={onFollow} className="button button-default shrink-0 max-phone:h-11">
              <PortalPlusIcon strokeWidth={2.5} aria-hidden />
              Nuevo Ticket
            </Link>
          )
        )
      }}
    >
      {children}
    </PortalFrame>
  )
}
