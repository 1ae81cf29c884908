/** The files of the build, and the page shell that goes with them. */
export const BUILD = 'velora-build'

/** Style sheets and fonts from elsewhere. */
export const FONTS = 'velora-fonts'

/** What belongs to a person. It goes with the sign-out, or when somebody else signs in. */
const OWN = 'velora-own-'
export const IMAGES = `${OWN}images`
export const ANSWERS = `${OWN}answers`
export const PAGES = `${OWN}pages `

export async function forgetPerson(): Promise<void> {
  const names = await caches.keys()
  await Promise.all(names.filter(name => name.startsWith(OWN)).map(name => caches.delete(name)))
}

/** What was written longest ago goes first. */
export async function trim(cache: Cache, most: number): Promise<void> {
  const keys = await cache.keys()
  await Promise.all(keys.slice(0, Math.max(0, keys.length - most)).map(key => cache.delete(key)))
}
