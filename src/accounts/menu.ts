/*
 * Describes six entries of the administration menu, each with the text and icon to show, the route
 * it opens and a pattern for the routes under the same prefix. `subgroup` parts them: areas and
 * positions stand under `empresas`, the four geographic lists under `geografia`. Lucide's `Map`
 * comes in as `MapIcon` so that it doesn't hide JavaScript's own `Map` in this module.
 */
import { Building, Building2, Globe, IdCardLanyard, Map as MapIcon, MapPin } from 'lucide-react'
import { defineMenu } from '../shell/navigation/defineMenu'

/**
 * Both route fields share a prefix, as `areas.index` and `areas.*` do, so a renamed route needs
 * both changed.
 */
export default defineMenu({
  'ver areas': {
    label: 'Áreas',
    subtitle: 'Departamentos de la empresa',
    icon: Building2,
    group: 'admin',
    subgroup: 'empresas',
    routeName: 'areas.index',
    routePattern: 'areas.*',
  },
  'ver cargos': {
    label: 'Cargos',
    subtitle: 'Puestos de trabajo',
    icon: IdCardLanyard,
    group: 'admin',
    subgroup: 'empresas',
    routeName: 'cargos.index',
    routePattern: 'cargos.*',
  },
  'ver paises': {
    label: 'Países',
    subtitle: 'Países y sus códigos',
    icon: Globe,
    group: 'admin',
    subgroup: 'geografia',
    routeName: 'paises.index',
    routePattern: 'paises.*',
  },
  'ver regiones': {
    label: 'Regiones',
    subtitle: 'Regiones, provincias y estados',
    icon: MapIcon,
    group: 'admin',
    subgroup: 'geografia',
    routeName: 'regiones.index',
    routePattern: 'regiones.*',
  },
  'ver ciudades': {
    label: 'Ciudades',
    subtitle: 'Ciudades por región',
    icon: Building,
    group: 'admin',
    subgroup: 'geografia',
    routeName: 'ciudades.index',
    routePattern: 'ciudades.*',
  },
  'ver comunas': {
    label: 'Comunas',
    subtitle: 'Comunas por región',
    icon: MapPin,
    group: 'admin',
    subgroup: 'geografia',
    routeName: 'comunas.index',
    routePattern: 'comunas.*',
  },
})
