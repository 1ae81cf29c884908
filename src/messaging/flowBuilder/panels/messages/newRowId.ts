/** Links and answers go by it: no id is used twice, so that another caption keeps them. */
export const newRowId = (): string => crypto.randomUUID().slice(0, 8)
