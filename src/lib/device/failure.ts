/** What a failure says about itself, or the given text where it says nothing. */
export function messageOf(failure: unknown, fallback: string): string {
  if (typeof failure === 'string') return failure || fallback
  const { message } = (failure ?? {}) as { message?: unknown }
  return typeof message === 'string' && message ? message : fallback
}

export const nameOf = (failure: unknown) => (failure as { name?: string } | null)?.name ?? ''
