/*
 * Renders the shared approval flow form with the page's props unchanged.
 */
import { ApprovalFlowForm, type ApprovalFlowFormProps } from '@/finance/approvals/ApprovalFlowForm'

export default function ApprovalFlowCreate(props: ApprovalFlowFormProps) {
  return <ApprovalFlowForm {...props} />
}
