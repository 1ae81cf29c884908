import { NumberField } from '@/shell/templates/NumberField'
import { TemplateField } from '@/shell/templates/TemplateField'
import type { WhatsAppTemplate } from '@/shell/templates/templates'
import { variableNames } from '@/shell/templates/templates'
import type { TemplateChoice } from '@/shell/templates/useTemplateChoice'

/** What to send, and from where. These dialogs send no values: a template that needs some can't be chosen. */
export function TemplateStep({ choice }: { choice: TemplateChoice }) {
  return (
    <div className="flex min-w-0 flex-col gap-4">
      <NumberField choice={choice} />
      <TemplateField choice={choice} obstacle={needsValues} />
    </div>
  )
}

const needsValues = (template: WhatsAppTemplate) =>
  variableNames(template).length ? 'Necesita datos que aquí no se pueden indicar' : undefined
