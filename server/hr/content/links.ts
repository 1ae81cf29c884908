/*
 * Serves the useful links as a resource, sorted by orden and filtered by categoria. Links with
 * activo false are left out of the list, and their page answers as not found, unless the reader
 * may write links.
 */
import { notFound } from '../../core/refusals'
import { resource } from '../../core/resource'
import { personOf } from '../../core/staff'
import { flag, integer, max, min, optional, required } from '../../core/validation'
import { webLink } from '../input'
import { MAY } from '../permissions'
import { mayNow, writingRights } from '../rights'
import { type StoredLink, usefulLinks } from './records'

/**
 * A link may lack a category; the empty array makes flatMap skip it, so no blank option appears.
 */
const categories = () => ({
  categorias: [...new Set(usefulLinks.all().flatMap(({ categoria }) => categoria || []))].sort((a, b) =>
    a.localeCompare(b, 'es'),
  ),
})

const isOpen = ({ activo }: StoredLink) => activo !== false || mayNow(MAY.writeLinks)

export default resource('rrhh.links', {
  records: usefulLinks,
  also: ['show'],
  permission: MAY.writeLinks,
  permissions: { index: MAY.seeLinks, show: MAY.seeLinks },
  screens: 'hr/links/Link',
  filters: ['categoria'],
  sort: 'orden',
  // The list isn't paged: all open links go out together under data.
  shape: rows => ({ data: rows.filter(isOpen) }),
  // Takes the author's user id out of the link and sends what personOf gives for it as autor.
  show: ({ creado_por, ...link }) => ({ ...link, autor: personOf(creado_por) }),
  listProps: ({ query: { categoria = '' } }) => ({
    ...categories(),
    filtros: { categoria },
    ...writingRights(MAY.writeLinks),
  }),
  formProps: categories,
  showProps: (_, link) => {
    if (!isOpen(link)) throw notFound()
    return writingRights(MAY.writeLinks)
  },
  rules: {
    titulo: [required, max(255)],
    descripcion: [optional, max(1000)],
    url: [required, ...webLink],
    // The list puts those without one under "Otros".
    categoria: [optional, max(100)],
    icono: [optional, max(100)],
    orden: [integer, min(0), max(100_000)],
    activo: [flag],
  },
  labels: { titulo: 'título', url: 'URL', categoria: 'categoría', descripcion: 'descripción' },
  // Without an orden, the link is saved with 0, among the first. The author is set only on
  // creation, so a later edit by somebody else doesn't change it.
  saving: (values, record, { user }) => ({
    ...values,
    orden: values.orden ?? 0,
    ...(!record && { creado_por: user.id }),
  }),
  texts: {
    stored: 'Link creado exitosamente.',
    updated: 'Link actualizado exitosamente.',
    destroyed: 'Link eliminado exitosamente.',
  },
})
