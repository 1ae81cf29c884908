export const OFFLINE_DB_NAME = 'velora_offline'
export const OFFLINE_DB_VERSION = 1

export const SYNC_STATUS = {
  SYNCED: 'synced',
  PENDING: 'pending',
  CONFLICT: 'conflict',
  ERROR: 'error',
} as const

export type SyncStatus = (typeof SYNC_STATUS)[keyof typeof SYNC_STATUS]

/** In milliseconds. */
export const SYNC_INTERVALS = {
  FOREGROUND: 300_000,
  BACKGROUND: 900_000,
  /** Connections come and go at the edge of their reach: one has to stand before all is compared. */
  ON_RECONNECT: 3000,
  RETRY_DELAY: 30_000,
  /** After a try that got no answer; each further one waits twice as long. */
  FIRST_RETRY: 5000,
} as const
