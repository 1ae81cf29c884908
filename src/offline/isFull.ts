/** Whether a device that keeps nothing lacks room: private windows refuse for reasons of their own. */
export const isFull = (failure: unknown): boolean => /quota|full/i.test(String(failure))
