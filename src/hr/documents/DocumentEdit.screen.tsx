/*
 * Renders the shared document form with the stored record, which puts it in its edit mode.
 */
import { DocumentForm } from '@/hr/documents/DocumentForm'
import type { HrDocumentRecord } from '@/hr/model/documents'

type DocumentEditProps = { documento: HrDocumentRecord; categorias?: { value: string; label: string }[] }

const DocumentEdit = (props: DocumentEditProps) => <DocumentForm {...props} />
export default DocumentEdit
