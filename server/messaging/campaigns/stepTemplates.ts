import type { CampaignStep } from '@/messaging/model/campaigns'
import { variableNames } from '@/shell/templates/templates'
import { templates } from '../templates'

/** Steps store no values and no files, so their templates need none. */
export const stepTemplates = () =>
  templates
    .where(() => true)
    .filter(
      template =>
        !variableNames(template).length &&
        !['IMAGE', 'VIDEO', 'DOCUMENT'].includes(template.header?.type ?? ''),
    )

/** Tells of a step whether it can't go out for now: WhatsApp looks at its template again, or somebody deleted it. */
export function whichLackTemplate(): (step: CampaignStep) => boolean {
  const ids = new Set(stepTemplates().map(({ id }) => id))
  return ({ canal, whatsapp_template_id }) => canal === 'whatsapp' && !ids.has(whatsapp_template_id ?? 0)
}
