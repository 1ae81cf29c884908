/*
 * Shows one document as a proforma through the shared view, passing the props on.
 */
import { DocumentShow, type DocumentShowProps } from '@/finance/budgets/DocumentShow'
import { PROFORMA } from '@/finance/budgets/documentKinds'

export default function QuoteLikeDocumentShow(props: DocumentShowProps) {
  return <DocumentShow kind={PROFORMA} {...props} />
}
