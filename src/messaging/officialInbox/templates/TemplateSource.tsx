/*
 * Turns the state of the template choice into one of three views: an error with a retry button, a
 * warning that there are no numbers, or the number field with the template list. The choice itself
 * belongs to the caller.
 */
import { NumberField } from '@/shell/templates/NumberField'
import { TemplateList, type TemplateListProps } from '@/shell/templates/TemplateList'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'

type TemplateSourceProps = TemplateListProps & {
  /** Said when numbers or templates can't be loaded. */
  failed: string
}

/** From which number to write, and with which of its templates. */
export function TemplateSource({ failed, ...list }: TemplateSourceProps) {
  const { choice } = list
  // Comes before the check for numbers, because a failed load may leave that list empty and would
  // then be reported as a company without numbers.
  if (choice.failed) {
    return (
      <Alert tone="error">
        <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
          {failed}
          <Button variant="outline" size="small" onClick={choice.reload}>
            Reintentar
          </Button>
        </span>
      </Alert>
    )
  }
  // An empty list says something only once loading is over.
  if (!choice.loading && choice.numbers.length === 0)
    return <Alert tone="warning">La empresa todavía no tiene números de WhatsApp.</Alert>
  return (
    <>
      <NumberField choice={choice} label="Enviar desde" />
      <TemplateList {...list} />
    </>
  )
}
