/*
 * Turns the stored text of a custom field into what suits the field's type: a badge, a formatted
 * day or number, a link or plain text. An unknown type shows the text as it is.
 */
import { formatDay, formatNumber } from '@/lib/format'
import { MailLink } from '@/messaging/inbox/KnownFacts'
import { Badge } from '@/ui/Badge'
import { OutsideLink } from '@/ui/OutsideLink'

/** A value of a field that the company added to its contacts. */
export function CustomValue({ tipo, valor }: { tipo: string; valor: string | null | undefined }) {
  // Stops null, undefined and empty text. The text '0' passes, so a boolean '0' shows No and not a
  // dash.
  if (!valor) return '—'
  switch (tipo) {
    case 'boolean': {
      const isYes = valor === '1' || valor === 'true'
      return <Badge tone={isYes ? 'success' : 'error'}>{isYes ? 'Sí' : 'No'}</Badge>
    }
    case 'date':
      return formatDay(valor, valor)
    case 'number':
      return formatNumber(valor, valor)
    case 'url':
      return <OutsideLink address={valor} />
    case 'email':
      return <MailLink address={valor} />
    case 'textarea':
      return <span className="whitespace-pre-line text-xs">{valor}</span>
    default:
      return valor
  }
}
