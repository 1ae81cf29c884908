import type { ImageDatabase } from './imageDatabase'

type HostMethod =
  | 'open'
  | 'execute'
  | 'executeTransaction'
  | 'executeSchema'
  | 'fetchRows'
  | 'writeSomeRows'
  | 'exportImage'
  | 'importImage'
  | 'clear'
  | 'save'
  | 'close'
  | 'discard'

/** The database as the page sees it, whether it runs in a worker or in the page itself. */
export type DatabaseHost = Pick<ImageDatabase, HostMethod> & { terminate?: () => void }

export type HostCall = { id: number; method: HostMethod; args: unknown[] }
export type HostAnswer =
  { id: number; result: unknown } | { id: number; failure: { name: string; message: string } }
