/*
 * Passes the page's props, flujo included, straight to the shared form.
 */
import { ApprovalFlowForm, type ApprovalFlowFormProps } from '@/finance/approvals/ApprovalFlowForm'

export default function ApprovalFlowEdit(props: ApprovalFlowFormProps) {
  return <ApprovalFlowForm {...props} />
}
