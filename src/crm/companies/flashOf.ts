import type { FlashMessages, SharedPageProps } from '@/lib/page'
import type { WriteOutcome } from '@/shell/forms/judgedWrite'

/** What the server said beside its messages, once it has the write. */
export const flashOf = (outcome: WriteOutcome): FlashMessages =>
  (outcome.kind === 'recorded' && (outcome.page?.props as SharedPageProps | undefined)?.flash) || {}
