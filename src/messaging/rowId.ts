/**
 * For rows of a form, given anew at each start of it, and for what links and answers go by. Drafts outlive a reload: no id
 * is used twice.
 */
export const newRowId = (): string => crypto.randomUUID().slice(0, 8)
