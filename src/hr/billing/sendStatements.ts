import type { BillingPeriod, TechnicianBillingRecord } from '@/hr/model/billing'
import { request } from '@/lib/http'
import { toast } from '@/ui/toast'

type Sent = { success?: boolean; message?: string }

const hasMail = ({ email_personal, email }: TechnicianBillingRecord) => Boolean(email_personal || email)

const send = ({ tecnico_id }: TechnicianBillingRecord, { fecha_desde, fecha_hasta }: BillingPeriod) =>
  request<Sent | null>('POST', route('rrhh.facturacion-tecnicos.enviar-mail', tecnico_id), {
    body: { fecha_desde, fecha_hasta },
  })

export async function sendStatement(billing: TechnicianBillingRecord, period: BillingPeriod): Promise<void> {
  if (!hasMail(billing)) {
    toast.error('Este técnico no tiene email registrado')
    return
  }
  try {
    const { data } = await send(billing, period)
    if (data?.success) toast.success(data.message || 'Correo enviado')
    else toast.error(data?.message || 'Error al enviar el correo')
  } catch {
    toast.error('Error al enviar el correo')
  }
}

/**
 * To everybody with an address, one after the other, until `isLeft`. Gives the names of those who got none; nothing when
 * nobody was written to.
 */
export async function sendAllStatements(
  list: readonly TechnicianBillingRecord[],
  period: BillingPeriod,
  isLeft: () => boolean,
): Promise<string[] | undefined> {
  const recipients = list.filter(hasMail)
  if (recipients.length === 0) {
    toast.error('Ningún técnico tiene email registrado')
    return undefined
  }
  if (!window.confirm(`¿Enviar facturación por correo a ${recipients.length} técnico(s)?`)) return undefined
  const missed: string[] = []
  let sent = 0
  for (const billing of recipients) {
    if (isLeft()) break
    const isSent = await send(billing, period).then(
      ({ data }) => data?.success === true,
      () => false,
    )
    if (isSent) sent += 1
    else missed.push(billing.nombre)
  }
  if (missed.length > 0) toast.warning(`Enviados: ${sent}, Errores: ${missed.length}`)
  else toast.success(`Facturación enviada correctamente a ${sent} técnico(s)`)
  return missed
}
