import { Building2, IdCardLanyard } from 'lucide-react'
import { defineMenu } from '../shell/navigation/defineMenu'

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
})
