const PREFIX = 'chat_draft_'

/** Storage can be blocked or full: then the list says nothing of drafts. */
function inStorage<Value>(use: (storage: Storage) => Value): Value | undefined {
  try {
    return use(localStorage)
  } catch {
    return undefined
  }
}

/** Whether somebody left a text unsent in this conversation. */
export const hasDraft = (conversation: number): boolean =>
  Boolean(inStorage(storage => storage.getItem(`${PREFIX}${conversation}`)))

/** Says so, and nothing of the text: whoever signs in next may read what stands here. */
export function markDraft(conversation: number, isThere: boolean): void {
  const key = `${PREFIX}${conversation}`
  inStorage(storage => (isThere ? storage.setItem(key, '1') : storage.removeItem(key)))
}

export const markedDrafts = (): number[] =>
  inStorage(storage =>
    Object.keys(storage).flatMap(key => (key.startsWith(PREFIX) ? Number(key.slice(PREFIX.length)) : [])),
  ) ?? []
