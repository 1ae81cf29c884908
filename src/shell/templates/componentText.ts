type Component = string | { text?: string | null; body?: string | null } | null | undefined

/** The words of a template's header, body or footer, in any of the forms in which servers send them. */
export function componentText(component: Component, absent = ''): string {
  if (typeof component === 'string') return component
  return component?.text || component?.body || absent
}
