import { onDemand } from '@/ui/onDemand'

/** Hardly ever there: composers don't wait for it. */
export const LeftVoiceNote = onDemand(() =>
  import('@/shell/voice/LeftVoiceNote').then(file => file.LeftVoiceNote),
)
