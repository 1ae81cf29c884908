/*
 * Page for a new cost centre, handing its props unchanged to CostCentreForm.
 */
import { CostCentreForm, type CostCentreFormProps } from '@/finance/costCentres/CostCentreForm'

export default function CostCentreCreate(props: CostCentreFormProps) {
  return <CostCentreForm {...props} />
}
