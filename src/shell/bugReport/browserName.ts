/** The first that fits: most browsers also name those they descend from. */
const NAMES = ['Firefox', 'Chrome', 'Safari', 'Edge']

export const browserName = (userAgent: string): string =>
  NAMES.find(name => userAgent.includes(name)) ?? 'Otro'
