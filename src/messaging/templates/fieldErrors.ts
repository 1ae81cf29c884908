/** The server's complaints by the path of their field, such as `buttons.0.text`. */
export type PathErrors = Partial<Record<string, string>>

/** What is wrong with anything below a path. */
export const errorsBelow = (errors: PathErrors, path: string): string[] =>
  Object.entries(errors).flatMap(([name, text]) => (text && name.startsWith(`${path}.`) ? [text] : []))

/** What is wrong with a list itself, while none of its rows says more. */
export const errorOf = (errors: PathErrors, path: string) =>
  errorsBelow(errors, path).length ? undefined : errors[path]
