/** For keys whose value is bare text instead of JSON. Blocked storage counts as empty. */
export function readText(key: string): string | null {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

export function writeText(key: string, text: string): void {
  try {
    localStorage.setItem(key, text)
  } catch {
    // Nothing can be remembered where storage is blocked.
  }
}
