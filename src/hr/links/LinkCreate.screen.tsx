/*
 * Opens the shared link form without a link, for creating one.
 */
import { LinkForm } from '@/hr/links/LinkForm'

const LinkCreate = ({ categorias }: { categorias?: string[] }) => <LinkForm categorias={categorias} />
export default LinkCreate
