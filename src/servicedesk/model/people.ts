import { joined } from '@/servicedesk/model/address'

type Text = string | null | undefined

/** Somebody of the company's staff, under whichever names the server sends. */
export type StaffChoice = { id: number; name?: Text; nombre?: Text; apellido?: Text }

export const staffName = ({ name, nombre, apellido }: Omit<StaffChoice, 'id'>): string =>
  name || joined([nombre, apellido], ' ')

export const staffOptions = (staff: readonly StaffChoice[]) =>
  staff.map(person => ({ value: String(person.id), label: staffName(person) }))
