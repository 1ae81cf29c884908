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

function storedKeys(): string[] {
  try {
    return Object.keys(localStorage)
  } catch {
    return []
  }
}

export function removeStored(key: string, storage: () => Storage = () => localStorage): void {
  try {
    storage().removeItem(key)
  } catch {
    // Nothing was stored where storage is blocked.
  }
}

export const session = () => sessionStorage

type Owner = {
  /** "staff/7@2": site, user and company; nobody on public pages. */
  name: string | null
  /** The page on screen may leave nothing on the device. */
  isConfidential: boolean
}

let owner = (): Owner => ({ name: null, isConfidential: false })

/** Called once: how to find out to whom the page on screen belongs. */
export function storeInTheNameOf(present: () => Owner): void {
  owner = present
}

type Owned = { isPrivate: boolean; value: unknown }

const ownKey = (key: string, name: string) => `${key} ${name}`

/** A value of the present user in the present company. Nobody else at this browser sees it. */
export function readOwn<T>(key: string): T | undefined {
  const { name } = owner()
  return name === null ? undefined : (readStored<Owned>(ownKey(key, name))?.value as T | undefined)
}

/** It goes when its user signs out, unless `outlivesSignOut`: for widths and orders, not for what customers said. */
export function writeOwn(key: string, value: unknown, { outlivesSignOut = false } = {}): boolean {
  const { name, isConfidential } = owner()
  if (name === null || (isConfidential && !outlivesSignOut)) return false
  return writeStored(ownKey(key, name), { isPrivate: !outlivesSignOut, value } satisfies Owned)
}

export function removeOwn(key: string): void {
  const { name } = owner()
  if (name !== null) removeStored(ownKey(key, name))
}

/** Once its user has signed out. */
export function forgetPrivate(name: string): void {
  const isTheirs = (key: string) => key.endsWith(` ${name}`) && readStored<Owned>(key)?.isPrivate
  for (const key of storedKeys().filter(isTheirs)) removeStored(key)
}
