import { Blocks, MapPinned, Palette } from 'lucide-react'

/** What else there is to decide about a company, each on a page of its own. */
export const DESTINATIONS = [
  { route: 'empresas.modulos.index', label: 'Módulos', icon: Blocks },
  { route: 'empresas.cobertura.edit', label: 'Cobertura', icon: MapPinned },
  { route: 'empresas.branding.edit', label: 'Apariencia', icon: Palette },
]
