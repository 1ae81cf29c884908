import { answerText, type DynamicAnswer } from '@/fieldservice/model/dynamicFields'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

/** What a ticket's type asks besides the usual: whoever goes there needs it as much as whoever wrote it down. */
export function TicketAnswers({ answers }: { answers: DynamicAnswer[] }) {
  if (answers.length === 0) return null
  return (
    <Card title="Campos Adicionales">
      <Facts facts={answers.map(answer => [answer.etiqueta, answerText(answer)])} />
    </Card>
  )
}
