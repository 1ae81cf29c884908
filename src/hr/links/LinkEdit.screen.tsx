/*
 * Opens the shared link form filled with an existing link.
 */
import { LinkForm } from '@/hr/links/LinkForm'
import type { UsefulLinkRecord } from '@/hr/model/links'

const LinkEdit = (props: { link: UsefulLinkRecord; categorias?: string[] }) => <LinkForm {...props} />
export default LinkEdit
