const visit = Math.random().toString(36).slice(2, 8)
let last = 0

/**
 * For rows of a form, given anew at each start of it. Drafts outlive a reload, so what an earlier visit left there and
 * new rows mustn't share an id.
 */
export const newRowId = () => `${visit}${++last}`
