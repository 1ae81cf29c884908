let idle: Promise<void> | undefined

/** Resolves once the first screen stands and the browser has time: for what nobody waits to see. */
export function whenIdle(): Promise<void> {
  idle ??= new Promise(resolve => {
    // Some browsers don't tell.
    if (typeof requestIdleCallback === 'function') requestIdleCallback(() => resolve(), { timeout: 1000 })
    else setTimeout(resolve, 50)
  })
  return idle
}
