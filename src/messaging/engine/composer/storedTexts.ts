import { currentUser } from '@/offline/queue/currentUser'

/** Whose texts they are. */
const OWNER = 'chat_drafts_of'
const PREFIX = 'chat_draft_'

/** Storage can be blocked or full: then texts last as long as the page. */
function inStorage<Value>(use: (storage: Storage) => Value): Value | undefined {
  try {
    return use(localStorage)
  } catch {
    return undefined
  }
}

export const storedText = (conversation: number): string =>
  inStorage(storage => storage.getItem(`${PREFIX}${conversation}`)) ?? ''

/** As it was typed: whoever looks for unsent texts takes any value for one. */
export function storeText(conversation: number, text: string): void {
  inStorage(storage => {
    if (!text) return storage.removeItem(`${PREFIX}${conversation}`)
    storage.setItem(`${PREFIX}${conversation}`, text)
    storage.setItem(OWNER, currentUser().user ?? '')
  })
}

/** Somebody else signed in at this browser. */
export function forgetOthersTexts(): void {
  const { user } = currentUser()
  inStorage(storage => {
    if (!user || !storage.getItem(OWNER) || storage.getItem(OWNER) === user) return
    for (const key of Object.keys(storage)) if (key.startsWith(PREFIX)) storage.removeItem(key)
    storage.removeItem(OWNER)
  })
}
