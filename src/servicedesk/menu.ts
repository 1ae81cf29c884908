/*
 * Declares the menu entries of the service desk: a personal panel in a group of its own, and the
 * `qpl` group split into `tickets` and `basedatos`. Some keys, such as `ver comercios`, are also
 * the permission names that screens pass to `can`, so renaming one affects both.
 */
import { ClipboardList, Contact, Headset, MapPinned, Receipt, Store } from 'lucide-react'
import { defineMenu } from '../shell/navigation/defineMenu'

/**
 * `routeName` names one route, while `routePattern` holds alternatives parted by `|`, with `*` as
 * wildcard: `qpl.incidentes.show` falls under `qpl.incidentes.*`. A renamed route has to be
 * changed in both.
 */
export default defineMenu({
  'ver mi panel': {
    label: 'Mis Incidentes',
    subtitle: 'Tu trabajo en terreno',
    icon: ClipboardList,
    group: 'mipanel',
    routeName: 'qpl.mi-panel.mis-incidentes',
    routePattern: 'qpl.mi-panel.mis-incidentes|qpl.mi-panel.ver-*|qpl.mi-panel.mis-tareas.*',
  },
  'ver incidentes': {
    label: 'Incidentes',
    subtitle: 'Retiros y atenciones en comercios',
    icon: Headset,
    group: 'qpl',
    subgroup: 'tickets',
    routeName: 'qpl.incidentes.index',
    routePattern: 'qpl.incidentes.*',
  },
  'qpl.tareas.ver': {
    label: 'Tareas de Terreno',
    subtitle: 'Visitas que nacen de un incidente',
    icon: MapPinned,
    group: 'qpl',
    subgroup: 'tickets',
    routeName: 'qpl.tareas.index',
    routePattern: 'qpl.tareas.*|qpl.terreno.tickets.*',
  },
  'ver rendiciones': {
    label: 'Rendiciones',
    subtitle: 'Gastos de viaje por aprobar y pagar',
    icon: Receipt,
    group: 'qpl',
    subgroup: 'tickets',
    routeName: 'qpl.rendiciones.index',
    routePattern: 'qpl.rendiciones.*',
  },
  'ver comercios': {
    label: 'Comercios',
    subtitle: 'Locales con terminales de Pavrel',
    icon: Store,
    group: 'qpl',
    subgroup: 'basedatos',
    routeName: 'qpl.comercios.index',
    routePattern: 'qpl.comercios.*',
  },
  'ver contactos de comercios': {
    label: 'Contactos',
    subtitle: 'Personas de cada comercio',
    icon: Contact,
    group: 'qpl',
    subgroup: 'basedatos',
    routeName: 'qpl.contactos.index',
    routePattern: 'qpl.contactos.*',
  },
})
