type Stored = { id: number }

/**
 * The newest page over what is loaded. Older pages stay where they join up with it, and so does what events brought since
 * the question went out: `asked` is what was there at that moment.
 */
export function mergePage<Message extends Stored>(
  loaded: readonly Message[],
  page: readonly Message[],
  asked: readonly Message[] = [],
): { messages: Message[]; joinsUp: boolean } {
  const before = new Set(asked)
  const heard = new Map(loaded.flatMap(one => (before.has(one) ? [] : [[one.id, one] as const])))
  const fresh = new Set(page.map(({ id }) => id))
  const start = loaded.findIndex(({ id }) => fresh.has(id))
  const newest = page.at(-1)?.id ?? 0
  const later = loaded.filter(({ id }) => !fresh.has(id) && (id > newest || heard.has(id)))
  const older = start < 0 ? [] : loaded.slice(0, start).filter(one => !later.includes(one))
  return {
    messages: [...older, ...page.map(one => heard.get(one.id) ?? one), ...later],
    joinsUp: older.length > 0,
  }
}

/** A page from before the first message. New messages may have shifted it: some of it can be there already. */
export function olderBefore<Message extends Stored>(
  loaded: readonly Message[],
  page: readonly Message[],
): Message[] {
  const known = new Set(loaded.map(({ id }) => id))
  return [...page.filter(({ id }) => !known.has(id)), ...loaded]
}

/** Events overtake each other: a message stands where the next look at the server would show it. */
export const inOrder = <Message extends Stored>(loaded: readonly Message[], message: Message): Message[] =>
  loaded.toSpliced(loaded.findLastIndex(({ id }) => id < message.id) + 1, 0, message)

/** Adds a message in its place, once. */
export const withMessage = <Message extends Stored, Loaded extends readonly Message[]>(
  loaded: Loaded,
  message: Message,
): Loaded | Message[] => (loaded.some(({ id }) => id === message.id) ? loaded : inOrder(loaded, message))
