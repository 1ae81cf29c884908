import type { UserChoice } from '@/accounts/model/users'

/** Something that happened at the door: a sign-in, a wrong password, a new second step. */
export type AccessLogRecord = {
  id: number
  created_at: string
  event: string
  user?: Pick<UserChoice, 'nombre' | 'apellido'> | null
  email?: string | null
  ip_address?: string | null
  method?: string | null
  success: boolean
}
