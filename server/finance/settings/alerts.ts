import type { OverdueInvoiceAlertConfig } from '@/finance/model/alerts'
import { collection } from '../../core/records'
import { page } from '../../core/replies'
import { get, put } from '../../core/routes'
import { flag, integer, max, min, oneOf, required, validate } from '../../core/validation'
import { MAY } from '../permissions'

const settings = collection<OverdueInvoiceAlertConfig & { id: number }>('alertas_facturas')
const permission = MAY.configureAlerts

const USUAL: OverdueInvoiceAlertConfig = {
  notificar_facturas_vencidas: false,
  canal_facturas_vencidas: 'gmail',
  dias_antes_vencimiento: 0,
  tipo_contacto_factura: 'comercial',
  cantidad_notificaciones: 10,
}

const stored = () => ({ ...USUAL, ...settings.all()[0] })

export default [
  get('finanzas.configuracion.notificaciones.index', { permission }, () =>
    page('finance/settings/NotificacionesIndex'),
  ),
  get(
    'finanzas.configuracion.notificaciones.show',
    { path: '/finanzas/configuracion/notificaciones/actual', permission },
    () => ({ success: true, configuracion: stored() }),
  ),
  put(
    'finanzas.configuracion.notificaciones.update',
    { path: '/finanzas/configuracion/notificaciones', permission },
    () => {
      const values = validate(
        {
          notificar_facturas_vencidas: [required, flag],
          canal_facturas_vencidas: [required, oneOf('textmebot', 'gmail', 'ambos')],
          dias_antes_vencimiento: [required, integer, min(0), max(365)],
          tipo_contacto_factura: [required, oneOf('comercial', 'admin', 'tecnico', 'todos')],
          cantidad_notificaciones: [required, integer, min(1), max(50)],
        },
        {
          labels: {
            dias_antes_vencimiento: 'días de anticipación',
            cantidad_notificaciones: 'cantidad de notificaciones',
          },
        },
      )
      const known = settings.all()[0]
      if (known) settings.update(known.id, values)
      else settings.create(values)
      return { success: true, configuracion: stored() }
    },
  ),
]
