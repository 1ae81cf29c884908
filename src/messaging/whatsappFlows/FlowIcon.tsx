/** The mark of WhatsApp's forms on all of their pages. */
export { ClipboardList as FlowIcon } from 'lucide-react'
