/*
 * Fixes the kind to budget and leaves everything else to the shared form.
 */
import { DocumentForm, type DocumentFormProps } from '@/finance/budgets/DocumentForm'
import { BUDGET } from '@/finance/budgets/documentKinds'

export default function BudgetEdit(props: DocumentFormProps) {
  return <DocumentForm kind={BUDGET} {...props} />
}
