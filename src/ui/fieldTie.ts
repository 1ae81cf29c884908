import { createContext, use } from 'react'

/** What ties a control to the words of its field, for screen readers. */
type FieldTie = {
  'aria-labelledby'?: string
  'aria-describedby'?: string
  'aria-invalid'?: true
}

export const FieldTies = createContext<FieldTie>({})

/** For controls that may stand in a `Field`; empty elsewhere. One of several in a field brings a name of its own. */
export function useFieldTie(ownName?: string): FieldTie {
  const tie = use(FieldTies)
  return ownName === undefined ? tie : { ...tie, 'aria-labelledby': undefined }
}
