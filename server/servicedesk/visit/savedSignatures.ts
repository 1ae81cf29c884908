import { collection } from '../../core/records'

/** The signature in a user's profile, under the user's own id. */
export const savedSignatures = collection<{ id: number; url: string }>('firmas')
