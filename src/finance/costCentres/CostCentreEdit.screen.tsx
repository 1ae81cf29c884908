/*
 * Page for editing a cost centre, handing its props unchanged to CostCentreForm.
 */
import { CostCentreForm, type CostCentreFormProps } from '@/finance/costCentres/CostCentreForm'

export default function CostCentreEdit(props: CostCentreFormProps) {
  return <CostCentreForm {...props} />
}
