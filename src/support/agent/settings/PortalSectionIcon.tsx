/*
 * Turns the icon name of a portal section into a drawn icon, hidden from screen readers.
 */
import { FileText, LayoutDashboard, type LucideIcon, MessageSquare, Shield, Ticket } from 'lucide-react'

const PORTAL_SECTION_ICONS: Record<string, LucideIcon> = {
  'layout-dashboard': LayoutDashboard,
  ticket: Ticket,
  'message-square': MessageSquare,
  'file-text': FileText,
  shield: Shield,
}

export function PortalSectionIcon({ name, size = 16 }: { name?: string | null; size?: number }) {
  // Missing and unknown names fall back to the shield. The own-key check keeps a name such as
  // "constructor" from finding something inherited from Object.
  const Icon = (name && Object.hasOwn(PORTAL_SECTION_ICONS, name) && PORTAL_SECTION_ICONS[name]) || Shield
  return <Icon width={size} height={size} aria-hidden />
}
