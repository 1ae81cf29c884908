/*
 * Fixes the kind to budget and leaves everything else to the shared page.
 */
import { DocumentShow, type DocumentShowProps } from '@/finance/budgets/DocumentShow'
import { BUDGET } from '@/finance/budgets/documentKinds'

export default function BudgetShow(props: DocumentShowProps) {
  return <DocumentShow kind={BUDGET} {...props} />
}
