/** What a figure says about the channel. */
export type Semantic = 'info' | 'success' | 'warning' | 'error'

export const SOFT: Record<Semantic, string> = {
  info: 'bg-info-soft text-info-ink',
  success: 'bg-success-soft text-success-ink',
  warning: 'bg-warning-soft text-warning-ink',
  error: 'bg-error-soft text-error-ink',
}

export const INK: Record<Semantic, string> = {
  info: 'text-info-ink',
  success: 'text-success-ink',
  warning: 'text-warning-ink',
  error: 'text-error-ink',
}
