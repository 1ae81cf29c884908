export type Permission = 'granted' | 'denied' | 'prompt'

/** Devices know finer shades: a limited grant counts as one, everything undecided may be asked. */
export function toPermission(state: string): Permission {
  if (state === 'granted' || state === 'limited') return 'granted'
  return state === 'denied' ? 'denied' : 'prompt'
}
