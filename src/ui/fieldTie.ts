import { createContext, use } from 'react'

/** What ties a control to the words of its field, for screen readers. */
type FieldTie = {
  'aria-labelledby'?: string
  'aria-describedby'?: string
  'aria-invalid'?: true
}

export const FieldTies = createContext<FieldTie>({})

/** For controls that may stand in a `Field`; empty elsewhere. */
export const useFieldTie = () => use(FieldTies)
