/** Local or session storage as JSON. Blocked, full or foreign storage is never an error: the value counts as absent. */
export function readStored<T>(key: string, storage: () => Storage = () => localStorage): T | undefined {
  try {
    const text = storage().getItem(key)
    return text ? (JSON.parse(text) as T) : undefined
  } catch {
    return undefined
  }
}

export function writeStored(
  key: string,
  value: unknown,
  storage: () => Storage = () => localStorage,
): boolean {
  try {
    storage().setItem(key, JSON.stringify(value))
    return true
  } catch {
    return false
  }
}

/** Adds to the list under a key. */
export function appendStored(key: string, entry: unknown): boolean {
  const list = readStored<unknown[]>(key)
  return writeStored(key, [...(Array.isArray(list) ? list : []), entry])
}

export function removeStored(key: string, storage: () => Storage = () => localStorage): void {
  try {
    storage().removeItem(key)
  } catch {
    // Nothing was stored where storage is blocked.
  }
}

export const session = () => sessionStorage
