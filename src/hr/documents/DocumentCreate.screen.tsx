/*
 * Renders the shared document form without a record, which puts it in its create mode.
 */
import { DocumentForm } from '@/hr/documents/DocumentForm'

type DocumentCreateProps = { categorias?: { value: string; label: string }[] }

const DocumentCreate = ({ categorias }: DocumentCreateProps) => <DocumentForm categorias={categorias} />
export default DocumentCreate
