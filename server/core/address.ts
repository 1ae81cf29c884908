let address = ''

/** Told at the start: where people reach this server, which no request can change by what it says. */
export function knowAddress(url: string) {
  address = process.env.APP_URL || url
}

/** For links in messages: `${ownAddress()}${urlOf('login')}`. */
export const ownAddress = () => address.replace(/\/$/, '')
