/** When and how customers hear of invoices that fall due. */
export type OverdueInvoiceAlertConfig = {
  notificar_facturas_vencidas: boolean
  canal_facturas_vencidas: 'textmebot' | 'gmail' | 'ambos'
  dias_antes_vencimiento: number
  tipo_contacto_factura: 'comercial' | 'admin' | 'tecnico' | 'todos'
  cantidad_notificaciones: number
}
