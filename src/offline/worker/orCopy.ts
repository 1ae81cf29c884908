const PATIENCE_MS = 10_000

/**
 * What the network says. When it fails, or keeps silent as it does in basements, the copy takes its place
 * if there is one.
 */
export async function orCopy<Answer>(
  network: Promise<Answer>,
  copy: () => Promise<Answer | undefined>,
  isLost: (error: unknown) => boolean = () => true,
): Promise<Answer> {
  const answer = network.catch(error => {
    if (!isLost(error)) throw error
    return undefined
  })
  const inTime = await Promise.race([
    answer,
    new Promise<undefined>(resolve => setTimeout(resolve, PATIENCE_MS)),
  ])
  return inTime ?? (await copy()) ?? network
}
