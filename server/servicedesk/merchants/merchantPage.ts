/*
 * Shows one merchant, found by the code in the address, with its contacts, terminals and
 * incidents.
 */
import { linked } from '../../core/lists'
import { notFound } from '../../core/refusals'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { incidents } from '../incidents/records'
import { MAY } from '../permissions'
import { terminalSerials } from '../serials/serials'
import { contactsOf, merchantOf } from './records'

export default get('qpl.comercios.show', { permission: MAY.seeMerchants }, ({ params }) => {
  const merchant = merchantOf({ codigo_comercio: params.comercio })
  // An unknown code ends here, before anything is looked up by it.
  if (!merchant) throw notFound()
  const { codigo_comercio } = merchant
  // Newest first; comparing as text works as long as created_at is written in a form that sorts by
  // time.
  const latest = incidents.where({ codigo_comercio }).sort((a, b) => b.created_at.localeCompare(a.created_at))
  // The incidents have a page parameter of their own, and what linked() returns besides the rows
  // goes to the page unchanged.
  const { data, ...place } = linked(latest, { key: 'pagina_incidentes', size: 10 })
  return page('servicedesk/merchants/ComercioShow', {
    comercio: { ...merchant, contactos: contactsOf(merchant) },
    series: terminalSerials.where({ codigo_comercio }),
    incidentes: {
      ...place,
      data: data.map(({ id, incidente, estado, resultado_cierre, prioridad, created_at }) => ({
        ...{ id, incidente, estado, resultado_cierre, prioridad, created_at },
      })),
    },
  })
})
