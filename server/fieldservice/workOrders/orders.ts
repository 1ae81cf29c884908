import { generarHtmlOt } from '@/fieldservice/workOrders/document/generarHtmlOt'
import { printedParts } from '@/fieldservice/workOrders/document/printedParts'
import { rowsOf } from '@/fieldservice/workOrders/template'
import { notFound } from '../../core/refusals'
import { get } from '../../core/routes'
import { ownCompany } from '../ownCompany'
import { MAY } from '../permissions'
import { fieldTickets } from '../records'
import { orderData } from './orderData'
import { otTemplates, templateInUse } from './templates'

/** The page holds what many people wrote: it runs nothing, and loads only this company's pictures. */
const POLICY = "default-src 'none'; img-src 'self' data:; style-src 'unsafe-inline'"

/** A ticket's work order, ready to be printed: by the template that is asked for, else by the service's own. */
export default get(
  'fieldservice.coordinador.orden-trabajo',
  { path: '/fieldservice/{empresa}/coordinador/tickets/{ticket}/orden-trabajo', permission: MAY.seeTickets },
  async visit => {
    ownCompany(visit)
    const ticket = fieldTickets.findOrFail(visit.params.ticket)
    const { servicio_id } = ticket
    const template =
      otTemplates.first({ servicio_id, id: Number(visit.query.plantilla) }) ?? templateInUse(servicio_id)
    if (!template) throw notFound()
    const { bloques, branding, papel } = template.configuracion ?? {}
    const html = generarHtmlOt(
      rowsOf(bloques),
      { ...branding, _localPreview: false },
      papel,
      null,
      await orderData(ticket),
      printedParts,
    )
    return new Response(html, {
      headers: { 'Content-Type': 'text/html; charset=utf-8', 'Content-Security-Policy': POLICY },
    })
  },
)
