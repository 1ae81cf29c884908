import { get } from '../../core/routes'
import { merchants } from './records'

/** All merchants at once: whoever chooses one searches on the spot. */
export default get(
  'qpl.incidentes.search-comercios',
  {
    path: '/qpl/incidentes/search-comercios',
    permission: ['ver incidentes', 'ver contactos de comercios', 'ver mi panel', 'ver chat whatsapp oficial'],
  },
  () => merchants.all(),
)
