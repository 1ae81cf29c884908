/*
 * Opens the shared document form as a proforma and passes the page's props on.
 */
import { DocumentForm, type DocumentFormProps } from '@/finance/budgets/DocumentForm'
import { PROFORMA } from '@/finance/budgets/documentKinds'

export default function QuoteLikeDocumentCreate(props: DocumentFormProps) {
  return <DocumentForm kind={PROFORMA} {...props} />
}
