/*
 * Picks by kind how the stored text of a custom field is displayed, through the same helpers as
 * the input, so that both read a value alike.
 */
import { formatDay, formatNumber } from '@/lib/format'
import { type CustomField, isYes, kindOf, readChoices } from '@/shell/customFields/customField'
import { Badge } from '@/ui/Badge'
import { OutsideLink } from '@/ui/OutsideLink'

type CustomValueProps = { tipo: CustomField['tipo']; value?: string | null }

/** What a record holds in a custom field, to read. */
export function CustomValue({ tipo, value }: CustomValueProps) {
  // '0' is a text that isn't empty, so a box answered with no still gets its badge.
  if (!value) return '-'
  switch (kindOf({ tipo })) {
    case 'boolean':
      return isYes(value) ? <Badge tone="success">Sí</Badge> : <Badge>No</Badge>
    case 'number':
      return formatNumber(value, value, [0, 10])
    case 'date':
      return formatDay(value, value)
    case 'multiselect':
      return readChoices(value).join(', ')
    case 'url':
      return <OutsideLink address={value} />
    case 'email':
      return (
        <a href={`mailto:${value}`} className="break-words text-primary-ink hover:underline">
          {value}
        </a>
      )
    // Plain texts, long texts and single choices are shown as stored.
    default:
      return value
  }
}
