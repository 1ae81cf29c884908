import { enteredAmount } from '@/lib/amounts'

/**
 * An amount as a number, or nothing where nothing was typed. What is no number goes out as it is, for the server to
 * refuse: left out, it would make an invoice for nothing or a limit without end.
 */
export const sentAmount = (typed: string) => enteredAmount(typed) ?? (typed.trim() || null)
