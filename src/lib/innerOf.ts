/**
 * What a package keeps to itself, for a mend that leans on it: `innerOf<Inner>(session, '_dialog')`. It throws when a name
 * is gone. Otherwise the mend would be gone too after an update, and nobody would know.
 */
export function innerOf<Inner extends object>(holder: object, ...names: (keyof Inner & string)[]): Inner {
  const missing = names.find(name => !(name in holder))
  if (missing) throw new Error(`An updated package has no "${missing}" any more, on which a mend relies.`)
  return holder as Inner
}
