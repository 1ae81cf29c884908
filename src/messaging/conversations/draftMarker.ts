/** Whether somebody left a text unsent in this conversation. The composer keeps it as it was typed. */
export function hasDraft(conversationId: number): boolean {
  try {
    return Boolean(localStorage.getItem(`chat_draft_${conversationId}`))
  } catch {
    return false
  }
}
