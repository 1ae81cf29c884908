/*
 * Maps the icon names a guide section can carry to lucide components and renders the chosen one,
 * hidden from screen readers.
 */
import {
  BookOpen,
  CircleQuestionMark,
  type LucideIcon,
  MessageSquareText,
  Settings,
  ShieldCheck,
  Ticket,
} from 'lucide-react'
import type { SECTION_ICON_NAMES } from '@/admin/model/guide'

export const DOC_SECTION_ICONS: Record<(typeof SECTION_ICON_NAMES)[number], LucideIcon> = {
  BookOpenIcon: BookOpen,
  Cog6ToothIcon: Settings,
  ChatBubbleBottomCenterTextIcon: MessageSquareText,
  TicketIcon: Ticket,
  ShieldCheckIcon: ShieldCheck,
  QuestionMarkCircleIcon: CircleQuestionMark,
}

export function SectionIcon({ name, className }: { name: string | null | undefined; className?: string }) {
  // Null, an empty string or an unknown name ends up as BookOpenIcon; hasOwn keeps inherited keys
  // such as "toString" from passing as icons.
  const known = name && Object.hasOwn(DOC_SECTION_ICONS, name) ? name : 'BookOpenIcon'
  const Icon = DOC_SECTION_ICONS[known as keyof typeof DOC_SECTION_ICONS]
  return <Icon className={className} aria-hidden />
}
