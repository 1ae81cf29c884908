import { judgedCall } from '@/shell/forms/judgedCall'
import { whyNot } from '@/shell/forms/write'

/** The service behind the server is slow at times. Nobody can close a dialog or search again while it is awaited. */
const PATIENCE_MS = 60_000

/**
 * Asks the server for something that it asks the search service for; a second try after a lost answer costs no credits
 * again. What the service refuses comes back as it said it; when nothing of use came, this fails with the words to show.
 */
export async function apolloPost<Reply>(
  url: string,
  body: object = {},
  signal?: AbortSignal,
): Promise<Partial<Reply>> {
  const outcome = await judgedCall<Reply>('POST', url, { body, signal, timeout: PATIENCE_MS })
  if (outcome.kind === 'recorded' || (outcome.kind === 'refused' && 'success' in outcome.data))
    return outcome.data
  throw new Error(whyNot(outcome))
}

export const messageOf = (error: unknown, otherwise: string) =>
  (error instanceof Error && error.message) || otherwise
