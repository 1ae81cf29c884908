import { Badge } from '@/ui/Badge'
import { StatusBadge } from '@/ui/StatusBadge'
import { defineVocabulary } from '@/ui/vocabulary'

const validations = defineVocabulary({
  validado: { label: 'Validado', tone: 'success' },
  no_sirve: { label: 'No sirve', tone: 'error' },
})

/** Whether a contact is of use. Agents may also have written words of their own. */
export function ValidationBadge({ value }: { value: string | null | undefined }) {
  return value ? (
    <StatusBadge of={validations} value={value} className="max-w-44" />
  ) : (
    <Badge>Sin validar</Badge>
  )
}
