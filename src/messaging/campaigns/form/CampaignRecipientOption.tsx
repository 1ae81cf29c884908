/*
 * Draws one row of the recipients' list: a checkbox, the name, a line of details and, for a
 * merchant's contact, the merchant with its latest state. It holds no state of its own: `checked`
 * comes from the caller, and a press goes back through `onToggle`.
 */
import clsx from 'clsx'
import { Store } from 'lucide-react'
import type { ContactOption } from '@/messaging/model/campaigns'
import { estadosIncidente } from '@/servicedesk/model/QPLEstados'
import { Badge } from '@/ui/Badge'
import { Checkbox } from '@/ui/Checkbox'

type CampaignRecipientOptionProps = { contacto: ContactOption; checked: boolean; onToggle: () => void }

/** Somebody to choose; of a merchant's contact, with how things stand there. */
export function CampaignRecipientOption({ contacto, checked, onToggle }: CampaignRecipientOptionProps) {
  const { comercio, cargo, empresa, email, telefono } = contacto
  // `Partial` makes the types admit that a lookup may find nothing, so `state` has to be checked
  // before use.
  const states: Partial<typeof estadosIncidente> = estadosIncidente
  // Gives `undefined` both without a merchant and for a state that the table lacks. In the second
  // case the merchant's badge still shows, just without a state beside it.
  const state = states[comercio?.ultimo_estado as keyof typeof estadosIncidente]
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the box stands inside
    <label
      className={clsx(
        'flex items-center gap-3 px-4 py-2.5 max-phone:flex-wrap',
        checked ? 'bg-primary-soft' : 'hover:bg-muted',
      )}
    >
      <Checkbox checked={checked} onCheckedChange={onToggle} />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{contacto.contacto}</span>
        <span className="block truncate text-muted-foreground text-xs">
          {[cargo, empresa, email, telefono].filter(Boolean).join(' · ') || 'Sin datos de contacto'}
        </span>
      </span>
      {comercio && (
        <span className="flex min-w-0 flex-wrap items-center gap-1.5 max-phone:w-full max-phone:pl-7">
          <Badge icon={<Store />}>{comercio.nombre_fantasia || comercio.codigo_comercio}</Badge>
          {state && (
            <span className={clsx('badge', state.badgeNoTheme)}>
              {state.icon} {state.label}
            </span>
          )}
        </span>
      )}
    </label>
  )
}
