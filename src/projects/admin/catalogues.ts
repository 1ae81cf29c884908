/*
 * Gives each project catalogue its label and the names of the routes that store, update and
 * destroy its values; the Record type makes the compiler demand an entry for every
 * ProjectCatalogue.
 */
import type { CatalogueRoutes } from '@/projects/admin/CatalogoSelect'
import type { ProjectCatalogue } from '@/projects/model/projects'

export const CATALOGUES: Record<ProjectCatalogue, CatalogueRoutes & { label: string }> = {
  tipo: {
    label: 'Tipo de Proyecto',
    routeStore: 'proyectos.config.tipos.store',
    routeUpdate: 'proyectos.config.tipos.update',
    routeDestroy: 'proyectos.config.tipos.destroy',
  },
  categoria: {
    label: 'Categoría',
    routeStore: 'proyectos.config.categorias.store',
    routeUpdate: 'proyectos.config.categorias.update',
    routeDestroy: 'proyectos.config.categorias.destroy',
  },
}
