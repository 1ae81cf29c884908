/** What a figure says about the channel. */
export type Semantic = 'info' | 'success' | 'warning' | 'error'

export const INK: Record<Semantic, string> = {
  info: 'text-info-ink',
  success: 'text-success-ink',
  warning: 'text-warning-ink',
  error: 'text-error-ink',
}
