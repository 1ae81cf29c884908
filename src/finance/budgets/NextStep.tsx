/*
 * Shows a card with the next action for a budget, chosen by its `estado` alone. A table maps the
 * state to a text and buttons; the buttons either write a new state through `mark` or lead to the
 * form for a proforma. A state outside the table, such as 'rechazado', shows nothing.
 */
import { FileText } from 'lucide-react'
import type { ReactNode } from 'react'
import type { CommercialDocument } from '@/finance/budgets/documentKinds'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { Button, ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Settling } from '@/ui/Settling'

/** What comes after a budget's approval, until there is an invoice: it's sent, accepted, and becomes a proforma. */
export function NextStep({ budget: { id, estado, crm_empresa } }: { budget: CommercialDocument }) {
  const { busy, run } = useBusy()
  // Buttons made here share one `busy` flag, so while an answer is being written its alternative
  // is disabled too.
  const mark = (state: string, label: string, variant?: 'outline') => (
    <Button
      variant={variant}
      disabled={busy}
      onClick={() =>
        void run(() => write('PUT', route('finanzas.presupuestos.estado', id), { estado: state }))
      }
    >
      {label}
    </Button>
  )
  // The 'borrador' texts say the budget is approved, but `estado_aprobacion` isn't read here:
  // whoever renders the card has to decide that.
  const steps: Record<string, [text: string, buttons: ReactNode]> = {
    borrador: [
      crm_empresa
        ? 'Está aprobado, y el cliente lo ve en su portal. Envíaselo o avísale.'
        : 'Está aprobado. Envíaselo al cliente.',
      mark('enviado', 'Ya lo envié'),
    ],
    enviado: ['El cliente lo tiene. ¿Qué respondió?', <Answers key="answers" mark={mark} />],
    vencido: ['Venció sin respuesta anotada. ¿Qué dijo el cliente?', <Answers key="answers" mark={mark} />],
    aceptado: [
      'El cliente lo aceptó. La proforma toma sus ítems y se convierte en factura.',
      <ButtonLink key="proforma" href={route('finanzas.proformas.create', { presupuesto: id })}>
        <FileText /> Crear proforma
      </ButtonLink>,
    ],
  }
  const step = steps[estado]
  // The `Record<string, …>` type hides that a lookup can give undefined; destructuring it below
  // would throw.
  if (!step) return null
  const [text, buttons] = step
  return (
    <Card title="Siguiente paso" className="flex flex-col items-start gap-3">
      <p>{text}</p>
      <Settling key={estado}>
        <div className="flex flex-wrap gap-2">{buttons}</div>
      </Settling>
    </Card>
  )
}

type AnswersProps = { mark: (state: string, label: string, variant?: 'outline') => ReactNode }

/**
 * Takes `mark` as a prop to keep the budget's id and the busy flag of the card.
 */
const Answers = ({ mark }: AnswersProps) => (
  <>
    {mark('aceptado', 'Lo aceptó')}
    {mark('rechazado', 'Lo rechazó', 'outline')}
  </>
)
