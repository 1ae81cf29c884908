/*
 * Draws one ghost icon button for each entry of `KINDS` and hands the kind of the pressed one to
 * `onCall`, whose result is dropped.
 */
import { Phone, Video } from 'lucide-react'
import type { CallKind } from '@/messaging/model/chatCalls'
import { Button } from '@/ui/Button'

/**
 * `as const` keeps each `kind` a literal, which `onCall` needs.
 */
const KINDS = [
  { kind: 'audio', label: 'Llamada de audio', Icon: Phone },
  { kind: 'video', label: 'Videollamada', Icon: Video },
] as const

/** The ways to call those of the open conversation. */
export const CallButtons = ({ onCall }: { onCall: (kind: CallKind) => unknown }) =>
  KINDS.map(({ kind, label, Icon }) => (
    <Button
      key={kind}
      variant="ghost"
      size="icon"
      aria-label={label}
      title={label}
      onClick={() => void onCall(kind)}
    >
      <Icon />
    </Button>
  ))
