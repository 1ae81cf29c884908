/*
 * Shows the agreement form without a record, which makes it create one.
 */
import { AgreementForm } from '@/hr/agreements/AgreementForm'

const AgreementCreate = ({ categorias }: { categorias?: string[] }) => (
  <AgreementForm categorias={categorias} />
)
export default AgreementCreate
