/** "Línea 12: El campo vencimiento debe ser una fecha válida." `lineOf`: where a task stands in its text or file. */
export function batchComplaint(errors: Partial<Record<string, string>>, lineOf: (index: number) => number) {
  for (const [name, text] of Object.entries(errors)) {
    const index = /^tareas\.(\d+)\./.exec(name)?.[1]
    if (index !== undefined) return `Línea ${lineOf(Number(index))}: ${text}`
  }
  return errors.tareas
}
