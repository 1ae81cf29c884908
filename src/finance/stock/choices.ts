type Choice = { value: string; label: string }

/** What a record holds stays a choice, even if its list has lost it since. */
export const withHeld = (choices: Choice[], value: string, label = value): Choice[] =>
  value === '' || choices.some(one => one.value === value) ? choices : [...choices, { value, label }]
