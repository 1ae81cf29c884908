/*
 * Passes the page's props on to the agreement form; `convenio` is required here, so the form
 * updates.
 */
import { AgreementForm } from '@/hr/agreements/AgreementForm'
import type { BenefitAgreementRecord } from '@/hr/model/agreements'

type AgreementEditProps = { convenio: BenefitAgreementRecord; categorias?: string[] }

const AgreementEdit = (props: AgreementEditProps) => <AgreementForm {...props} />
export default AgreementEdit
