/*
 * Adds nothing to FlujoForm: the props pass through as received.
 */
import { FlujoForm, type FlujoFormProps } from '@/finance/approvals/FlujoForm'

export default function FlujoEdit(props: FlujoFormProps) {
  return <FlujoForm {...props} />
}
