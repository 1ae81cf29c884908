/** The local key of a record made on a screen. */
export function createOfflineId(): string {
  return `offline_${Date.now().toString(36)}_${Math.random().toString(36).slice(2, 10)}`
}
