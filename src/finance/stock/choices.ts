/** Nothing but a colour reaches the page's styles. */
export const safeColor = (color: string | null | undefined, usual = '#6B7280'): string =>
  /^#[0-9a-f]{6}$/i.test(color ?? '') ? color! : usual

type Choice = { value: string; label: string }

/** What a record holds stays a choice, even if its list has lost it since. */
export const withHeld = (choices: Choice[], value: string, label = value): Choice[] =>
  value === '' || choices.some(one => one.value === value) ? choices : [...choices, { value, label }]
