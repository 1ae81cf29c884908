type Form<Fields> = {
  setData: (change: (now: Fields) => Fields) => void
  clearErrors: (...fields: (keyof Fields & string)[]) => void
}

/** Merges into what stands now. What the server said about a field ends with its correction. */
export function changeFields<Fields extends object>(form: Form<Fields>, changes: Partial<Fields>): void {
  form.setData(now => ({ ...now, ...changes }))
  form.clearErrors(...(Object.keys(changes) as (keyof Fields & string)[]))
}
