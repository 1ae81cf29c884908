import type { Identity } from '@/offline/queue/currentUser'

const NAME = 'X-Writer'

/**
 * Names whoever made a write. A tab may still show one person's work after somebody else signed in beside it, and
 * the browser sends that person's session with it.
 */
export const writerHeader = ({ user, tenant }: Identity): Record<string, string> =>
  user ? { [NAME]: `${user}@${tenant ?? ''}` } : {}

/** The server's answer when the session is not the writer's. */
export const OF_ANOTHER_SESSION = 412
