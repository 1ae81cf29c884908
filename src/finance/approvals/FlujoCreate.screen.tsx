/*
 * Hands the page's props unchanged to FlujoForm, which renders everything.
 */
import { FlujoForm, type FlujoFormProps } from '@/finance/approvals/FlujoForm'

export default function FlujoCreate(props: FlujoFormProps) {
  return <FlujoForm {...props} />
}
