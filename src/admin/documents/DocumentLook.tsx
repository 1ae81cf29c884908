/*
 * Turns a document's kind and its recognition state, both plain strings, into an icon and a badge.
 * A string that the tables here lack still gets a picture.
 */
import {
  CircleAlert,
  CircleCheck,
  Clock,
  File as FileIcon,
  FileText,
  Image,
  type LucideIcon,
  Table2,
} from 'lucide-react'
import { OCR_STATE_BADGES } from '@/admin/model/documents'
import { Badge } from '@/ui/Badge'

const KIND_ICONS: Record<string, LucideIcon> = {
  imagen: Image,
  pdf: FileText,
  word: FileIcon,
  excel: Table2,
}

/**
 * A kind missing from the table, say 'video', falls back to the plain file icon that 'word' also
 * has.
 */
export function KindIcon({ tipo, className }: { tipo: string; className?: string }) {
  const Icon = KIND_ICONS[tipo] ?? FileIcon
  return <Icon className={className} strokeWidth={1.5} aria-hidden />
}

const STATE_ICONS: Record<string, React.ReactNode> = {
  procesando: <Clock className="animate-spin" />,
  completado: <CircleCheck />,
  listo: <CircleCheck />,
  error: <CircleAlert />,
}

/**
 * An unlisted state gets a clock that stands still.
 */
export function OcrBadge({ state }: { state: string }) {
  const { label, tone } = OCR_STATE_BADGES.term(state)
  return (
    <Badge
      tone={tone}
      icon={STATE_ICONS[state] ?? <Clock />}
      className={state === 'procesando' ? 'animate-pulse' : ''}
    >
      {label}
    </Badge>
  )
}
