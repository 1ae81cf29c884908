/*
 * Draws one contact as a checkbox row with badges for its state and the templates already sent. It
 * holds no state: the caller says whether the box is ticked and makes the change in onToggle. The
 * counters in whatsapp_stats decide the rest, and at the limit the box is disabled, the row faded
 * and the reason written out.
 */
import clsx from 'clsx'
import type { TemplateContact } from '@/servicedesk/incidents/sending/templateContacts'
import { isAtLimit, TEMPLATE_LIMIT } from '@/servicedesk/model/templateSends'
import { Badge } from '@/ui/Badge'
import { Checkbox } from '@/ui/Checkbox'

type ContactChoiceProps = {
  contacto: TemplateContact
  isChosen: boolean
  /**
   * Carries no new value, so the caller works out the flip from the isChosen it passed.
   */
  onToggle: () => void
}

/** Someone to write to, with what was already sent. At the limit nobody gets more. */
export function ContactChoice({ contacto: contact, isChosen, onToggle }: ContactChoiceProps) {
  // The record has a field called contacto too, holding the name to show, which is why the prop is
  // renamed to contact.
  const { contacto, telefono, email, cargo, validacion, whatsapp_stats } = contact
  const { templates_enviados, fallidos } = whatsapp_stats
  // Outranks the other tones of the counter: error at the limit, otherwise a warning from the
  // first template on and neutral at 0.
  const isFull = isAtLimit(whatsapp_stats)
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the box is an input
    <label
      title={isFull ? `Este contacto ha alcanzado el límite de ${TEMPLATE_LIMIT} templates` : undefined}
      className={clsx('flex items-start gap-2.5 px-3 py-2', isFull ? 'opacity-60' : 'hover:bg-muted/50')}
    >
      <Checkbox className="mt-0.5" checked={isChosen} disabled={isFull} onCheckedChange={onToggle} />
      <span className="min-w-0">
        <span className="flex flex-wrap items-center gap-1.5">
          <span className="font-medium">{contacto}</span>
          {validacion === 'no_sirve' && (
            <Badge icon={false} tone="error">
              No válido
            </Badge>
          )}
          <Badge icon={false} tone={isFull ? 'error' : templates_enviados ? 'warning' : 'neutral'}>
            {`✉️ ${templates_enviados}/${TEMPLATE_LIMIT}${isFull ? ' ⚠️ Límite' : ''}`}
          </Badge>
          {fallidos > 0 && (
            <Badge icon={false} tone="error">
              {`❌ ${fallidos} fallido${fallidos > 1 ? 's' : ''}`}
            </Badge>
          )}
        </span>
        <span className="block break-words text-muted-foreground text-xs">
          {[telefono, email, cargo].filter(Boolean).join(' • ')}
        </span>
        {isFull && (
          <span className="block text-error-ink text-xs">
            No se pueden enviar más templates a este contacto
          </span>
        )}
      </span>
    </label>
  )
}
