/*
 * Maps the events of the access log to the tones of their badges.
 */
import type { Tone } from '@/ui/Badge'

const EVENT_TONES: Record<string, Tone> = {
  login: 'success',
  logout: 'neutral',
  login_failed: 'error',
  login_2fa: 'primary',
  login_google: 'primary',
  password_changed: 'info',
  '2fa_enabled': 'success',
  '2fa_disabled': 'error',
  lockout: 'error',
}

/**
 * `hasOwn` keeps inherited names out: 'constructor' gives 'neutral', not a function.
 */
export const eventTone = (event: string): Tone =>
  Object.hasOwn(EVENT_TONES, event) ? EVENT_TONES[event]! : 'neutral'
