/*
 * Puts the screens of the field-service portal into the shared portal frame, with this portal's
 * menu and the signed-in person's details. The person comes from the Inertia page props and the
 * menu is built at each render; both go to `PortalFrame`, which gets the screen as its children.
 */
import { usePage } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { fullName } from '@/lib/people'
import {
  PortalCalendarIcon,
  PortalChatIcon,
  PortalHomeIcon,
  PortalProjectsIcon,
  PortalStorefrontIcon,
  PortalTicketIcon,
} from '@/shell/portal/icons'
import { menuItem, PortalFrame, type PortalPageProps, type PortalUser } from '@/shell/portal/PortalFrame'
import type { PortalMenuGroup } from '@/shell/portal/portalMenu'
import { useToastsAtTop } from '@/ui/toastPlace'

/** Somebody of a service point, as every signed-in page of the portal knows him. */
export type FieldPortalCurrentUser = PortalUser & {
  id_empresa?: number | null
  apellido?: string | null
  telefono?: string | null
  cargo?: string | null
  rol?: string | null
  /**
   * Stands as the subtitle in the frame.
   */
  punto_servicio?: string | null
  /** As people read it. */
  ultimo_login_at?: string | null
}
export type FieldPortalPageProps = PortalPageProps & { usuario?: FieldPortalCurrentUser | null }

/**
 * The start of all the paths that menu entries are matched against.
 */
const PATH = '/portal-fieldservice'

/** Routes are called like their sections. */
const section = (label: string, item: string, path: string, icon: typeof PortalHomeIcon) =>
  menuItem({ label, item, route: `fieldservice.portal.${item}`, match: `${PATH}/${path}`, icon })

/**
 * The path of "Inicio" is the beginning of every other section's path, so that entry alone asks
 * for an exact match.
 */
const menu = (): PortalMenuGroup[] => [
  {
    items: menuItem({
      label: 'Inicio',
      item: 'dashboard',
      route: 'fieldservice.portal.dashboard',
      match: PATH,
      exact: true,
      icon: PortalHomeIcon,
    }),
  },
  {
    label: 'Servicio',
    items: [
      ...section('Mis Tickets', 'tickets', 'mis-tickets', PortalTicketIcon),
      ...section('Mis Proyectos', 'proyectos', 'mis-proyectos', PortalProjectsIcon),
      ...section('Actividades', 'actividades', 'actividades', PortalCalendarIcon),
    ],
  },
  { label: 'Mi Local', items: section('Mi Local', 'local', 'mi-local', PortalStorefrontIcon) },
  { label: 'Comunicación', items: section('Mi Chat', 'chat', 'mi-chat', PortalChatIcon) },
]

/** The layout of every signed-in screen of the field-service portal: `Home.layout = FieldServicePortalLayout` */
export function FieldServicePortalLayout({ children }: { children: ReactNode }) {
  // The person may be missing from the props, so what is read from him below has to allow for
  // nothing.
  const { usuario } = usePage<FieldPortalPageProps>().props
  // Below, they would lie on the chat's composer.
  useToastsAtTop()
  return (
    <PortalFrame
      base="fieldservice.portal"
      title="Portal Field Service"
      letters="FS"
      groups={menu()}
      subtitle={usuario?.punto_servicio}
      name={fullName(usuario)}
      role={usuario?.rol}
    >
      {children}
    </PortalFrame>
  )
}
