/*
 * Mails statements for a period, to one technician or to a list, and tells the result in toasts.
 * Both ways share one call and one test for an address, so nobody without an address is written
 * to.
 */
import type { BillingPeriod, TechnicianBillingRecord } from '@/hr/model/billing'
import { counted } from '@/lib/format'
import { judgedCall } from '@/shell/forms/judgedCall'
import { whyNot } from '@/shell/forms/write'
import type { LeftOut } from '@/shell/lists/useLeftOut'
import { toast } from '@/ui/toast'

/**
 * Either address is enough, and an empty string counts as none.
 */
const hasMail = ({ email_personal, email }: TechnicianBillingRecord) => Boolean(email_personal || email)

const send = ({ tecnico_id }: TechnicianBillingRecord, { fecha_desde, fecha_hasta }: BillingPeriod) =>
  judgedCall<{ message?: string }>('POST', route('rrhh.facturacion-tecnicos.enviar-mail', tecnico_id), {
    body: { fecha_desde, fecha_hasta },
  })

export async function sendStatement(billing: TechnicianBillingRecord, period: BillingPeriod): Promise<void> {
  if (!hasMail(billing)) {
    toast.error('Este técnico no tiene email registrado')
    return
  }
  const outcome = await send(billing, period)
  if (outcome.kind === 'recorded') toast.success(outcome.data.message || 'Correo enviado')
  else toast.error(outcome.kind === 'refused' ? whyNot(outcome) : 'Error al enviar el correo')
}

/**
 * To everybody with an address, one after the other, until `isLeft`. Gives those who got none, with the reasons; nothing
 * when nobody was written to.
 */
export async function sendAllStatements(
  list: readonly TechnicianBillingRecord[],
  period: BillingPeriod,
  isLeft: () => boolean,
): Promise<LeftOut[] | undefined> {
  const recipients = list.filter(hasMail)
  if (recipients.length === 0) {
    toast.error('Ningún técnico tiene email registrado')
    return undefined
  }
  if (!window.confirm(`¿Enviar facturación por correo a ${counted(recipients.length, 'técnico')}?`))
    return undefined
  const missed: LeftOut[] = []
  const miss = ({ tecnico_id: id, nombre }: TechnicianBillingRecord, motivo: string) =>
    missed.push({ id, nombre, motivo })
  for (const billing of recipients) {
    // Leaving ends the calls but not the loop, so that each remaining recipient is recorded with a
    // reason. A call already under way is still awaited.
    if (isLeft()) {
      miss(billing, 'Saliste de la página antes de su turno.')
      continue
    }
    const outcome = await send(billing, period)
    if (outcome.kind !== 'recorded') miss(billing, whyNot(outcome))
  }
  // Counted before those without an address join `missed` below. With 10 listed, 8 of them with an
  // address and 1 failure, the toast says 7 sent and 1 error, while 3 rows are returned.
  const sent = recipients.length - missed.length
  if (missed.length > 0) toast.warning(`Enviados: ${sent}, Errores: ${missed.length}`)
  else toast.success(`Facturación enviada correctamente a ${counted(sent, 'técnico')}`)
  for (const billing of list) if (!hasMail(billing)) miss(billing, 'No tiene un correo registrado.')
  return missed
}
